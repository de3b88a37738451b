import type { Settings } from './buildTable.ts';
import { createLookup } from './createLookup.ts';
import { tables } from './tables.ts';

/** What the login says, also of a sign-in that fails, and all that opens from it before the rest has come. */
const keys = [
  'APP_NAME',
  'LOGIN',
  'USERNAME_OR_EMAIL',
  'PASSWORD',
  'FORGOT_PASSWORD',
  'OR_CAPITAL',
  'REGISTER_AS_INTERPRETER',
  'SELECT_LANGUAGE',
  'LANGUAGE',
  'CHOOSE',
  'DONE',
  'CANCEL',
  'CLOSE',
  'LOADING',
  'ADD_ACCOUNT',
  'REMOVE_ACCOUNT',
  'CUSTOMER',
  'INTERPRETER',
  'YES',
  'NO',
  'OK',
  'INVALID_CREDENTIALS',
  'NETWORK_ERROR',
  'SOMETHING_WENT_WRONG',
];

/** These texts of an edition in all languages, for the first bundle of a page. */
export const loginTexts = (settings: Settings) => {
  const lookUp = createLookup(settings, tables);
  const inLanguage = (language: string) =>
    Object.fromEntries(keys.map((key) => [key, lookUp(key, language)]));
  return Object.fromEntries(
    ['en', 'sv', 'da', 'nor', 'ger'].map((language) => [language, inLanguage(language)]),
  );
};
