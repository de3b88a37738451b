import { useEffect, useState, type ComponentType } from 'react';
import { Spinner } from '@/components/overlays/Spinner';
import { AppStore } from '@/core/appStore';
import { fetchTexts, hasTexts } from '@/i18n/tables';
import { afterPaint } from '@/platform/paint';
import { loadWithRetry } from '@/platform/loadWithRetry.web';
import { loadOtherFonts } from './fonts.web';

type MainScreens = typeof import('./mainScreens');

/**
 * The delay between loading the main and the other screens, so that the others don't slow down the
 * first screen.
 */
const OTHER_SCREENS_DELAY_MS = 2000;

const loadTexts = async () => {
  while (!hasTexts(AppStore.getState().user.language))
    await fetchTexts(AppStore.getState().user.language);
};

const loadedChunks: object[] = [];
const findPart = (name: string): ComponentType<any> | undefined =>
  (loadedChunks.find((chunk) => name in chunk) as any)?.[name];

let startLoading: () => void;

/**
 * The chunk with the main screens. Loads after the first screen is painted, or at once if a user is
 * signed in.
 */
const mainScreens = new Promise<void>((resolve) => {
  startLoading = resolve;
}).then(() =>
  loadWithRetry(async () => {
    const [chunk] = await Promise.all([import('./mainScreens'), loadTexts()]);
    // Load the texts again if the user has chosen another language meanwhile.
    await loadTexts();
    loadedChunks.push(chunk);
    return chunk;
  }),
);

let otherScreens: Promise<unknown> | undefined;

/** Loads all other screens. From then on, the app works without its web server. */
const loadOtherScreens = () =>
  (otherScreens ??= mainScreens
    .then((main) => {
      loadOtherFonts();
      return loadWithRetry(main.fetchOtherScreens);
    })
    .then((chunk) => loadedChunks.push(chunk)));
void mainScreens.then(() => setTimeout(loadOtherScreens, OTHER_SCREENS_DELAY_MS));

const usePart = (name: string) => {
  const [part, setPart] = useState(() => findPart(name));
  useEffect(() => {
    afterPaint(startLoading);
    if (part) return;
    void mainScreens
      .then(() => findPart(name) || loadOtherScreens())
      .then(() => setPart(() => findPart(name)));
  }, [name, part]);
  return part;
};

export const loadMain: typeof import('./lazyPart').loadMain = () => startLoading();

export const lazyPart: typeof import('./lazyPart').lazyPart =
  (name, fallback = <Spinner visible />) =>
  (props) => {
    const Part = usePart(name);
    return Part ? <Part {...props} /> : fallback;
  };

export const whenMainLoaded: typeof import('./lazyPart').whenMainLoaded = (callback) => {
  let cleanUp: void | (() => void);
  let isCancelled = false;
  void mainScreens.then((main: MainScreens) => {
    if (!isCancelled) cleanUp = callback(main);
  });
  return () => {
    isCancelled = true;
    cleanUp?.();
  };
};
