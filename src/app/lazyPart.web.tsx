import { useEffect, useState, type ComponentType } from 'react';
import { Spinner } from '@/components/overlays/Spinner';
import { AppStore } from '@/core/appStore';
import { fetchTexts, hasTexts } from '@/i18n/tables';
import { afterPaint } from '@/platform/paint';
import { loadWithRetry } from '@/platform/loadWithRetry.web';
import { loadOtherFonts } from './fonts.web';

type Home = typeof import('./mainScreens');

/** How long the first scene has the connection and the processor for itself, unless another is opened. */
const HEAD_START = 2000;

const texts = async () => {
  while (!hasTexts(AppStore.getState().user.language))
    await fetchTexts(AppStore.getState().user.language);
};

/** What has come, by the names of its parts. */
const come: object[] = [];
const partOf = (name: string): ComponentType<any> | undefined =>
  (come.find((all) => name in all) as any)?.[name];

let begin: () => void;

/** Fetched right after the first screen, or at once for who has nothing to see there. */
const home = new Promise<void>((resolve) => {
  begin = resolve;
}).then(() =>
  loadWithRetry(async () => {
    const [all] = await Promise.all([import('./mainScreens'), texts()]);
    // Another language may have been chosen while they came.
    await texts();
    come.push(all);
    return all;
  }),
);

let rest: Promise<unknown> | undefined;

/** From then on the app needs its server no more. */
const fetchRest = () =>
  (rest ??= home
    .then((all) => {
      loadOtherFonts();
      return loadWithRetry(all.fetchOtherScreens);
    })
    .then((all) => come.push(all)));
void home.then(() => setTimeout(fetchRest, HEAD_START));

const usePart = (name: string) => {
  const [part, setPart] = useState(() => partOf(name));
  useEffect(() => {
    afterPaint(begin);
    if (part) return;
    void home.then(() => partOf(name) || fetchRest()).then(() => setPart(() => partOf(name)));
  }, [name, part]);
  return part;
};

export const loadMain: typeof import('./lazyPart').loadMain = () => begin();

export const lazyPart: typeof import('./lazyPart').lazyPart =
  (name, meanwhile = <Spinner visible />) =>
  (props) => {
    const Part = usePart(name);
    return Part ? <Part {...props} /> : meanwhile;
  };

export const whenMainLoaded: typeof import('./lazyPart').whenMainLoaded = (act) => {
  let end: void | (() => void);
  let isOver = false;
  void home.then((all: Home) => {
    if (!isOver) end = act(all);
  });
  return () => {
    isOver = true;
    end?.();
  };
};
