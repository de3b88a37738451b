import type { Section } from './props';

/** How the interpreter came. */
export const TravelCard: Section = () => null;
