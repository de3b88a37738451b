import { loadAsync } from 'expo-font';
import { useEffect, useState, type ComponentType } from 'react';
import { Spinner } from '@/components/overlays/Spinner';
import { AppStore } from '@/core/appStore';
import { fetchTexts, hasTexts } from '@/i18n/tables';
import { besideDrawing } from '@/platform/drawing';

type Rest = typeof import('./rest');

/** How long a page that has lost its connection waits before it asks again. */
const RETRY_DELAY = 2000;

let rest: Rest | undefined;

const texts = async () => {
  while (!hasTexts(AppStore.getState().user.language))
    await fetchTexts(AppStore.getState().user.language);
};

async function fetchRest(): Promise<Rest> {
  try {
    const [all] = await Promise.all([import('./rest'), texts()]);
    besideDrawing(() => void loadAsync(all.icons));
    // Another language may have been chosen while they came.
    await texts();
    rest = all;
    return all;
  } catch (error) {
    console.warn('The rest of the app could not be fetched yet', error);
    await new Promise((next) => setTimeout(next, RETRY_DELAY));
    return fetchRest();
  }
}

let start: () => void;

/** Fetched right after the first screen: from then on the app needs its server no more. */
const arrival = new Promise<void>((begin) => {
  start = () => besideDrawing(begin);
}).then(fetchRest);

const useRest = () => {
  const [all, setAll] = useState(rest);
  useEffect(() => {
    start();
    if (!all) void arrival.then(setAll);
  }, [all]);
  return all;
};

export const later: typeof import('./later').later =
  (name, meanwhile = <Spinner visible />) =>
  (props) => {
    const all = useRest();
    if (!all) return meanwhile;
    const Part: ComponentType<any> = all[name];
    return <Part {...props} />;
  };

export const withRest: typeof import('./later').withRest = (act) => {
  let end: void | (() => void);
  let isOver = false;
  void arrival.then((all) => {
    if (!isOver) end = act(all);
  });
  return () => {
    isOver = true;
    end?.();
  };
};
