// Holds the splash screen until there is something to see.
import '@/platform/splash';
import type { ComponentType, ReactNode } from 'react';
import * as home from './mainScreens';
import * as rest from './otherScreens';

/** What both draw, first of all the screen of every scene: one without doesn't compile. */
export type Part = Exclude<keyof typeof home | keyof typeof rest, 'fetchOtherScreens' | 'startUp'>;

const parts: Partial<Record<Part, ComponentType<any>>>[] = [home, rest];

/** Something of them, by its name there, and what a page shows in its place until it has come. */
export const lazyPart =
  (name: Part, _meanwhile?: ReactNode): ComponentType<any> =>
  (props) => {
    // Looked up only now: a screen's modules run when it is first opened.
    const Part = parts.find((all) => name in all)![name]!;
    return <Part {...props} />;
  };

/** A phone has all of it at hand. */
export const loadMain = () => {};

/** Does what needs the workers as soon as those are there; gives what ends it. */
export const whenMainLoaded = (act: (all: typeof home) => void | (() => void)): (() => void) =>
  act(home) ?? (() => {});
