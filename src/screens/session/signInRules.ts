/*
 * Works out what a login needs without drawing anything: the first missing field, the preselected
 * language, and a stored user's name and role label.
 */
import { Config, getInfo } from '@/core/config';
import { getLanguages, type LanguageOption } from '@/core/languageOptions';
import { getCurrentLanguage } from '@/i18n';
import type { StoredUser } from '@/store/user/records';

type Field = 'email' | 'password';

export const missingField = (email: string, password: string): Field | undefined => {
  // An email of spaces counts as missing, whereas a password of spaces is accepted. If both are
  // empty, 'email' is reported.
  if (!email.trim()) return 'email';
  return password ? undefined : 'password';
};

/** The preselected language. Undefined for brands with a single tenant, which offer no choice. */
export const offeredLanguage = (language: string): LanguageOption | undefined => {
  if (!getInfo('MULTI_TENANCY')) return undefined;
  const options = getLanguages();
  const option = (code: string) => options.find(({ value }) => value === code);
  // An empty choice becomes 'en'. A code that isn't offered, such as 'xx', falls back to the
  // current language, and the result is undefined if that isn't offered either.
  return option(language || 'en') ?? option(getCurrentLanguage());
};

export const signInName = ({ username, email }: Pick<StoredUser, 'username' | 'email'>) =>
  username || email;

export const roleKey = ({ type }: Pick<StoredUser, 'type'>) =>
  String(type) === Config.CUSTOMER_ROLE_ID ? 'CUSTOMER' : 'INTERPRETER';
