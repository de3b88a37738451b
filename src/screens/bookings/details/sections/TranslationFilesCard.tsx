import type { Section } from './props';

/** What is to be translated, and what was. */
export const TranslationFilesCard: Section = () => null;
