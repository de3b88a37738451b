import { loadAsync } from 'expo-font';
import { useEffect, useState, type ComponentType } from 'react';
import { Spinner } from '@/components/Spinner';
import { besideDrawing } from '@/platform/drawing';

type Rest = typeof import('./rest');

/** How long a page that has lost its connection waits before it asks again. */
const RETRY_DELAY = 2000;

let rest: Rest | undefined;
let arrival: Promise<Rest> | undefined;

async function fetchRest(): Promise<Rest> {
  try {
    rest = await import('./rest');
    void loadAsync(rest.icons);
    return rest;
  } catch (error) {
    console.warn('The rest of the app could not be fetched yet', error);
    await new Promise((next) => setTimeout(next, RETRY_DELAY));
    return fetchRest();
  }
}

const useRest = () => {
  const [all, setAll] = useState(rest);
  useEffect(() => {
    if (!all) void arrival!.then(setAll);
  }, [all]);
  return all;
};

/** A part of the rest, by its name there. */
export const later: typeof import('./later').later = (name) => {
  // Fetched right after the first screen: from then on the app needs its server no more.
  arrival ??= new Promise<void>(besideDrawing).then(fetchRest);
  return (props) => {
    const all = useRest();
    if (!all) return <Spinner visible />;
    const Part = (all as Partial<Record<string, ComponentType<any>>>)[name] ?? all.Placeholder;
    return <Part {...props} />;
  };
};
