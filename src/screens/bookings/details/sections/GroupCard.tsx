import type { Section } from './props';

/** The bookings that have to be accepted with this one. */
export const GroupCard: Section = () => null;
