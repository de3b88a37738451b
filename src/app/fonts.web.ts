import { fonts } from '@/components/basics/fonts';
import * as iconSets from '@/components/basics/iconSets';
import { loadWithRetry } from '@/platform/loadWithRetry.web';

/**
 * Loads a font, with retries. Each retry needs a new `FontFace`: browsers don't request the file of
 * a failed one again.
 */
const loadFont = (name: string, file: unknown, isNeededNow: boolean) =>
  loadWithRetry(async () => {
    const font = new FontFace(name, `url("${file}")`);
    document.fonts.add(font);
    if (isNeededNow) void font.load();
    // Without `load`, the browser requests the file when a text first uses the font. If that
    // request fails, the text still needs the font: call `load` in each retry.
    isNeededNow = true;
    await font.loaded.catch((error) => {
      document.fonts.delete(font);
      throw error;
    });
  });

/**
 * The delay in ms after which icons are hidden if their font is still loading. Browsers hide them
 * only for about three seconds, and then show boxes in their place.
 */
const HIDDEN_MS = 2500;

const loadIcons = async ({ font, file }: iconSets.IconSet) => {
  const hidingStyle = document.createElement('style');
  hidingStyle.textContent = `[style*="font-family: ${font};"] { visibility: hidden }`;
  const timer = setTimeout(() => document.head.append(hidingStyle), HIDDEN_MS);
  await loadFont(font, file, font === iconSets.Ionicons.font);
  clearTimeout(timer);
  hidingStyle.remove();
};

/** Loads the fonts of the first screen. Browsers load the others as soon as a text uses them. */
export const loadFonts = () =>
  Promise.all([
    ...Object.entries(fonts).map(([name, file]) => loadFont(name, file, true)),
    ...Object.values(iconSets).map(loadIcons),
  ]);

/** Preloads the remaining fonts while the user is online. */
export const loadOtherFonts = () => document.fonts.forEach((font) => void font.load());
