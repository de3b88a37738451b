import { Config } from '@/core/config';
import { getInfo, getLanguages, type LanguageOption } from '@/core/appHelpers';
import { getCurrentLanguage } from '@/i18n';
import type { StoredUser } from '@/store/user/records';

type Field = 'email' | 'password';

/** The first field that keeps the form from being sent. */
export const missingField = (email: string, password: string): Field | undefined => {
  if (!email.trim()) return 'email';
  return password ? undefined : 'password';
};

/** The language that the form offers; none where the edition has only one tenant. */
export const offeredLanguage = (language: string): LanguageOption | undefined => {
  if (!getInfo('MULTI_TENANCY')) return undefined;
  const options = getLanguages();
  const option = (code: string) => options.find(({ value }) => value === code);
  return option(language || 'en') ?? option(getCurrentLanguage());
};

/** What an account signs in with. */
export const signInName = ({ username, email }: Pick<StoredUser, 'username' | 'email'>) =>
  username || email;

export const roleKey = ({ type }: Pick<StoredUser, 'type'>) =>
  String(type) === Config.CUSTOMER_ROLE_ID ? 'CUSTOMER' : 'INTERPRETER';
