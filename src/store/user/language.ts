import { Config } from '@/core/config';
import {
  AccountStore,
  errorAsValue,
  fireAndForget,
  KeyValueStore,
  StorageKeys,
} from '@/core/storage';
import { getCurrentLanguage } from '@/i18n';

const store = new KeyValueStore();

/** Earlier versions of the app read the stored language, and only know "sv", "en" and "da". */
const baseLanguage = (code: string) => {
  const language = code.split('-')[0];
  return ['sv', 'en', 'da'].includes(language) ? language : 'sv';
};

export const storeLanguage = (code: string) => {
  fireAndForget(AccountStore.setUserLanguage(baseLanguage(code)));
  fireAndForget(store.set(StorageKeys.USER_LANGUAGE_CHOICE, code));
};

/** The language that the app last used on this device, if any. The user may not have chosen it. */
export const storedLanguage = async (): Promise<string | undefined> => {
  const language = await AccountStore.getUserLanguage();
  if (typeof language !== 'string' || !language) return undefined;
  const choice = await errorAsValue(() => store.get<string>(StorageKeys.USER_LANGUAGE_CHOICE));
  return typeof choice === 'string' && baseLanguage(choice) === language ? choice : language;
};

export const hasLanguages = () =>
  Config.MULTI_TENANCY === 'true' || ['PELMARAPP', 'ZEBAPP'].includes(Config.ENV!);

export const preferredLanguage = async () =>
  (await storedLanguage()) ?? (Config.ENV === 'PELMARAPP' ? 'en' : getCurrentLanguage());
