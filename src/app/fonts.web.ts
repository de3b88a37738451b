import { fonts } from '@/components/basics/fonts';
import * as icons from '@/components/basics/iconSets';
import { loadWithRetry } from '@/platform/loadWithRetry.web';

/**
 * Loads a font with retries. After a failure, browsers only request the file again for a new
 * `FontFace`.
 */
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

/**
 * Milliseconds for which browsers show nothing while a font loads. After that, they show icons as
 * boxes.
 */
const BLANK_FOR = 2500;

const loadIcons = async ({ font, file }: icons.IconSet) => {
  const veil = document.createElement('style');
  veil.textContent = `[style*="font-family: ${font};"] { visibility: hidden }`;
  const timer = setTimeout(() => document.head.append(veil), BLANK_FOR);
  await load(font, file, font === icons.Ionicons.font);
  clearTimeout(timer);
  veil.remove();
};

/** Loads the fonts of the first screen. Browsers load the others when a text uses them. */
export const loadFonts = () =>
  Promise.all([
    ...Object.entries(fonts).map(([name, file]) => load(name, file, true)),
    ...Object.values(icons).map(loadIcons),
  ]);

/** Preloads the remaining fonts while the user is online. */
export const loadOtherFonts = () => document.fonts.forEach((font) => void font.load());
