import type { ComponentType } from 'react';
import * as rest from './rest';

const parts = rest as Partial<Record<string, ComponentType<any>>>;

/** A part of the rest, by its name there. */
export const later = (name: string): ComponentType<any> =>
  // Screens that are still to come say their title, and nothing else pretends.
  parts[name] ?? rest.Placeholder;
