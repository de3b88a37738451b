import { useSyncExternalStore } from 'react';

type CurrentScene = { key: string; hidesTabBar: boolean; locksDrawer: boolean };

let current: CurrentScene = { key: '', hidesTabBar: false, locksDrawer: false };
const listeners = new Set<() => void>();

export const setCurrentScene = (next: Partial<CurrentScene>) => {
  current = { ...current, ...next };
  for (const listener of listeners) listener();
};

const subscribe = (listener: () => void) => {
  listeners.add(listener);
  return () => listeners.delete(listener);
};

export const useCurrentScene = () => useSyncExternalStore(subscribe, () => current);

export const isDrawerLocked = () => current.locksDrawer;
export const useDrawerLock = () => useSyncExternalStore(subscribe, isDrawerLocked);
