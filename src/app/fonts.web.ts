import { fonts } from '@/components/basics/fonts';
import * as icons from '@/components/basics/iconSets';
import { loadWithRetry } from '@/platform/loadWithRetry.web';

/**
 * Loads a font, with retries. Each retry needs a new `FontFace`: browsers don't request the file of
 * a failed one again.
 */
const load = (name: string, file: unknown, isNeeded: boolean) =>
  loadWithRetry(async () => {
    const font = new FontFace(name, `url("${file}")`);
    document.fonts.add(font);
    if (isNeeded) void font.load();
    isNeeded = true;
    await font.loaded.catch((error) => {
      document.fonts.delete(font);
      throw error;
    });
  });

/**
 * While the font of icons loads, browsers hide them for about three seconds, and then show boxes.
 * After this delay in ms, the icons are hidden until the font has loaded.
 */
const HIDDEN_MS = 2500;

const loadIcons = async ({ font, file }: icons.IconSet) => {
  const hidingStyle = document.createElement('style');
  hidingStyle.textContent = `[style*="font-family: ${font};"] { visibility: hidden }`;
  const timer = setTimeout(() => document.head.append(hidingStyle), HIDDEN_MS);
  await load(font, file, font === icons.Ionicons.font);
  clearTimeout(timer);
  hidingStyle.remove();
};

/** Loads the fonts of the first screen. Browsers load the others as soon as a text uses them. */
export const loadFonts = () =>
  Promise.all([
    ...Object.entries(fonts).map(([name, file]) => load(name, file, true)),
    ...Object.values(icons).map(loadIcons),
  ]);

/** Preloads the remaining fonts while the user is online. */
export const loadOtherFonts = () => document.fonts.forEach((font) => void font.load());
