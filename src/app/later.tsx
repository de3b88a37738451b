// Holds the splash screen until there is something to see.
import '@/platform/splash';
import type { ComponentType, ReactNode } from 'react';
import * as rest from './rest';

const parts = rest as object as Partial<Record<string, ComponentType<any>>>;

/** A part of the rest, by its name there, and what a page shows in its place until it has come. */
export const later = (name: string, _meanwhile?: ReactNode): ComponentType<any> =>
  // Screens that are still to come say their title, and nothing else pretends.
  parts[name] ?? rest.Placeholder;

/** Does what needs the rest as soon as that is there; gives what ends it. */
export const withRest = (act: (all: typeof rest) => void | (() => void)): (() => void) =>
  act(rest) ?? (() => {});
