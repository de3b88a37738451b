import type { Section } from './props';

/** What is to be passed on, to whom. */
export const ConveyedMessageCard: Section = () => null;
