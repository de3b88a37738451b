import type { Section } from './props';

/** Language, times, references, customer and interpreter; what is reported stands under them. */
export const FactsCard: Section = () => null;
