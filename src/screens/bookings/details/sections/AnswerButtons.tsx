import type { Section } from './props';

/** An interpreter's answer to an offer. */
export const AnswerButtons: Section = () => null;
