import { keptList, StorageKeys } from '@/core/storage';
import type { Person, TranslatorLevel } from './records';

const found = keptList<Person>(StorageKeys.TRANSLATORS_KEY);
const levels = keptList<TranslatorLevel>(StorageKeys.TRANSLATOR_LEVELS_KEY);

/** The interpreters found last. */
export const TranslatorStorage = { setTranslators: found.set, getTranslators: found.get };

/** All qualification levels, also those that are not offered. */
export const TranslatorLevelStorage = {
  setTranslatorLevels: levels.set,
  getTranslatorLevels: levels.get,
};
