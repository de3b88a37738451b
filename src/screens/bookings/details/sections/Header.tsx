import type { Section } from './props';

/** When, which number, and for an immediate booking what comes next. */
export const Header: Section = () => null;
