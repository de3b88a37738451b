import type { Section } from './props';

/** How and where it takes place: by phone, on site, in which meeting. */
export const TypeCard: Section = () => null;
