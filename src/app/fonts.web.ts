import { fonts } from '@/components/basics/fonts';
import * as icons from '@/components/basics/iconSets';
import { loadWithRetry } from '@/platform/loadWithRetry.web';

/** A browser asks once for the file of a font; for one that was lost it has to hear of the font anew. */
const load = (name: string, file: unknown, isAsked: boolean) =>
  loadWithRetry(async () => {
    const font = new FontFace(name, `url("${file}")`);
    document.fonts.add(font);
    if (isAsked) void font.load();
    isAsked = true;
    await font.loaded.catch((error) => {
      document.fonts.delete(font);
      throw error;
    });
  });

/** How long a browser shows nothing for letters whose font is on its way: then come boxes. */
const BLANK_FOR = 2500;

const loadIcons = async ({ font, file }: icons.IconSet) => {
  const veil = document.createElement('style');
  veil.textContent = `[style*="font-family: ${font};"] { visibility: hidden }`;
  const timer = setTimeout(() => document.head.append(veil), BLANK_FOR);
  await load(font, file, font === icons.Ionicons.font);
  clearTimeout(timer);
  veil.remove();
};

/** Asks for those of the first screen; a browser fetches the others when it draws a letter of them. */
export const loadFonts = () =>
  Promise.all([
    ...Object.entries(fonts).map(([name, file]) => load(name, file, true)),
    ...Object.values(icons).map(loadIcons),
  ]);

/** Fetches those, too, while there is a connection. */
export const loadOtherFonts = () => document.fonts.forEach((font) => void font.load());
