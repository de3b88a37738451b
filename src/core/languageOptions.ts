/*
 * Provides the languages to choose from, with three more if `MULTI_TENANCY` is on. The setting is
 * read at each call, and callers share the returned array, so they must not change it.
 */
import { getInfo } from './config';

export type LanguageOption = { value: string; label: string };

const defaultLanguages: LanguageOption[] = [
  { value: 'en', label: 'English' },
  { value: 'sv', label: 'Svenska' },
];

const featuredLanguages: LanguageOption[] = [
  ...defaultLanguages,
  { value: 'da', label: 'Dansk' },
  { value: 'nor', label: 'Norsk' },
  { value: 'ger', label: 'Deutsche' },
];

/** The languages that the app can be used in. */
export const getLanguages = () => (getInfo('MULTI_TENANCY') ? featuredLanguages : defaultLanguages);
