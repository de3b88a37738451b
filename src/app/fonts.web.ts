import Ionicons from '@expo/vector-icons/Ionicons';
import { loadAsync, unloadAsync, type FontSource } from 'expo-font';
import { fonts } from '@/components/basics/fonts';
import { patiently } from '@/platform/patiently.web';

type Fonts = Record<string, FontSource>;

/** A browser asks once for the file of a font; for one that was lost it has to hear of the font anew. */
const load = (all: Fonts) =>
  Promise.all(
    Object.entries(all).map(([name, file]) =>
      patiently(async () => {
        // That gives up earlier than the browser does.
        await loadAsync(name, file).catch(() => {});
        try {
          await document.fonts.load(`1em "${name}"`);
        } catch (error) {
          await unloadAsync(name);
          throw error;
        }
      }),
    ),
  );

/** While the font of an icon is on its way, a browser soon shows a box in its place. */
export const loadIcons = (all: Fonts) =>
  Promise.all(
    Object.entries(all).map(async ([name, file]) => {
      const veil = document.createElement('style');
      veil.textContent = `[style*="font-family: ${name};"] { visibility: hidden }`;
      document.head.append(veil);
      await load({ [name]: file });
      veil.remove();
    }),
  );

/** Those of the first screen; the others come with the rest of the app. */
export const loadFonts = () => Promise.all([load(fonts), loadIcons(Ionicons.font)]);
