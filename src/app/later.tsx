// Holds the splash screen until there is something to see.
import '@/platform/splash';
import type { ComponentType, ReactNode } from 'react';
import * as rest from './rest';

/** What the rest draws, first of all the screen of every scene: one without doesn't compile. */
export type Part = Exclude<keyof typeof rest, 'icons' | 'startUp'>;

const parts: Record<Part, ComponentType<any>> = rest;

/** A part of the rest, by its name there, and what a page shows in its place until it has come. */
export const later = (name: Part, _meanwhile?: ReactNode): ComponentType<any> => parts[name];

/** Does what needs the rest as soon as that is there; gives what ends it. */
export const withRest = (act: (all: typeof rest) => void | (() => void)): (() => void) =>
  act(rest) ?? (() => {});
