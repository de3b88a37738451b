/*
 * Finds a language in the store by strict comparison, and returns a placeholder record if no id
 * matches.
 */
import { AppStore } from './appStore';

type Language = { id?: number | string; language: string; [field: string]: any };

export const languageById = (id: unknown): Language => {
  const { allLanguages = [] } = AppStore.getState().languages as { allLanguages?: Language[] };
  return allLanguages.find((language) => language.id === id) ?? { language: 'Language Missing' };
};
