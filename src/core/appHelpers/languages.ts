import { getInfo } from './edition';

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

/** The languages that the user can choose from. */
export const getLanguages = () => (getInfo('MULTI_TENANCY') ? featuredLanguages : defaultLanguages);
