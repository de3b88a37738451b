import type { Section } from './props';

/** Begins and ends the passing on of a message. */
export const ConveyButtons: Section = () => null;
