import type { Settings } from './buildTable.ts';
import { createLookup } from './createLookup.ts';
import { tables } from './tables.ts';

/** The texts of the login screen, including its errors and its lists of languages and accounts. */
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
  'CHANGE_USER',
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

/** The login texts of a brand in all languages, for the first chunk of the web app. */
export const loginTexts = (settings: Settings) => {
  const lookUp = createLookup(settings, tables);
  const inLanguage = (language: string) =>
    Object.fromEntries(keys.map((key) => [key, lookUp(key, language)]));
  return Object.fromEntries(
    ['en', 'sv', 'da', 'nor', 'ger'].map((language) => [language, inLanguage(language)]),
  );
};
