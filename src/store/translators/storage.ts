import { KeyValueStore, StorageKeys, unwatched } from '@/core/storage';
import type { Person, TranslatorLevel } from './records';

const store = new KeyValueStore();

/** The interpreters found last. */
export const TranslatorStorage = {
  setTranslators: (translators: Person[]) =>
    unwatched(store.set(StorageKeys.TRANSLATORS_KEY, translators)),
  getTranslators: () => store.getList<Person>(StorageKeys.TRANSLATORS_KEY),
};

/** All qualification levels, also those that are not offered. */
export const TranslatorLevelStorage = {
  setTranslatorLevels: (levels: TranslatorLevel[]) =>
    unwatched(store.set(StorageKeys.TRANSLATOR_LEVELS_KEY, levels)),
  getTranslatorLevels: () => store.getList<TranslatorLevel>(StorageKeys.TRANSLATOR_LEVELS_KEY),
};
