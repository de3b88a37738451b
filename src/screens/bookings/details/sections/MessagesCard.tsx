import type { Section } from './props';

/** What the customer wrote to the interpreter, with its files. */
export const MessagesCard: Section = () => null;
