import { keptList, StorageKeys } from '@/core/storage';
import type { Language } from './records';

const languages = keptList<Language>(StorageKeys.LANGUAGES_KEY);

/** The tenant's languages as last loaded, so that pickers also work offline. */
export const LanguageStorage = { setLanguages: languages.set, getLanguages: languages.get };
