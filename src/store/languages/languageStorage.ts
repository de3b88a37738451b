import { KeyValueStore, StorageKeys, unwatched } from '@/core/storage';
import type { Language } from './records';

const store = new KeyValueStore();

/** The tenant's languages as last loaded, so that pickers also work offline. */
export const LanguageStorage = {
  setLanguages: (languages: Language[]) =>
    unwatched(store.set(StorageKeys.LANGUAGES_KEY, languages)),
  getLanguages: () => store.getList<Language>(StorageKeys.LANGUAGES_KEY),
};
