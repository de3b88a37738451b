import type { Section } from './props';

/** The files that belong to the message to be passed on. */
export const ConveyFilesCard: Section = () => null;
