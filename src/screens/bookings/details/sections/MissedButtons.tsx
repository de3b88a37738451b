import type { Section } from './props';

/** An interpreter still wants a booking that went to nobody yet, or no longer. */
export const MissedButtons: Section = () => null;
