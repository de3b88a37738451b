import type { Section } from './props';

/** What is special about the booking: one card each. */
export const Notices: Section = () => null;
