// Import this first: it keeps the splash screen visible until the first screen is rendered.
import '@/platform/splash';
import type { ComponentType, ReactNode } from 'react';
import * as mainScreens from './mainScreens';
import * as otherScreens from './otherScreens';

/** The names of all lazy-loaded components. A scene whose key isn't one of them doesn't compile. */
export type PartName = Exclude<
  keyof typeof mainScreens | keyof typeof otherScreens,
  'fetchOtherScreens' | 'startUp'
>;

const chunks: Partial<Record<PartName, ComponentType<any>>>[] = [mainScreens, otherScreens];

/**
 * Returns the component with this name. On the web it is lazy-loaded, and `fallback` is shown
 * meanwhile.
 */
export const lazyPart =
  (name: PartName, _fallback?: ReactNode): ComponentType<any> =>
  (props) => {
    // Find the component during rendering: this runs the modules of a screen only when it is
    // opened.
    const Part = chunks.find((chunk) => name in chunk)![name]!;
    return <Part {...props} />;
  };

/** Only needed on the web: native apps include all screens. */
export const loadMain = () => {};

/**
 * Runs a function once the main screens and the sagas are loaded. Returns a function that cancels
 * it, or runs its clean-up.
 */
export const whenMainLoaded = (
  callback: (main: typeof mainScreens) => void | (() => void),
): (() => void) => callback(mainScreens) ?? (() => {});
