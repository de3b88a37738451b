import { Config } from '@/core/config';
import { AccountStore, KeyValueStore, orFailure, StorageKeys, fireAndForget } from '@/core/storage';
import { getCurrentLanguage } from '@/i18n';

const store = new KeyValueStore();

/** What the device keeps of a language code, and what dates are written in. */
export const coarseLanguage = (code: string) => {
  const language = code.split('-')[0];
  return ['sv', 'en', 'da'].includes(language) ? language : 'sv';
};

export const storeLanguage = (code: string) => {
  fireAndForget(AccountStore.setUserLanguage(coarseLanguage(code)));
  fireAndForget(store.set(StorageKeys.USER_LANGUAGE_CHOICE, code));
};

/** The language that the user chose on this device, if any. */
export const storedLanguage = async (): Promise<string | undefined> => {
  const coarse = await AccountStore.getUserLanguage();
  if (typeof coarse !== 'string' || !coarse) return undefined;
  const choice = await orFailure(() => store.get<string>(StorageKeys.USER_LANGUAGE_CHOICE));
  return typeof choice === 'string' && coarseLanguage(choice) === coarse ? choice : coarse;
};

/** Whether the app is to speak more than Swedish before anybody has signed in. */
export const hasLanguages = () =>
  Config.MULTI_TENANCY === 'true' || ['PELMARAPP', 'ZEBAPP'].includes(Config.ENV!);

/** The chosen language, or the one that the edition begins in. */
export const preferredLanguage = async () =>
  (await storedLanguage()) ?? (Config.ENV === 'PELMARAPP' ? 'en' : getCurrentLanguage());
