import { Config } from '@/core/config';
import { client } from '@/core/http/client';
import { ApiEndpoints, hostOf } from '@/core/http/endpoints';
import { matchesSearch } from '@/core/matchesSearch';
import { persistedList, StorageKeys } from '@/core/storage';
import { authorised, parsed, recordsIn, retryWrite } from '../kit';
import { LanguageNameTable } from './languageNameTable';

export type Language = {
  id: number | string;
  name: string;
  /** The same as `name`. */
  language: string;
  [field: string]: any;
};

export type CustomerTypeOfLanguage = {
  customer_type_id: number | string;
  /** Null if the interpreter declines this customer type for all languages. */
  language_id: number | string | null;
};

type Named = { id: number | string; name: string };

/** The brand PELMARAPP shows English names of languages, but the server only sends Swedish ones. */
const hasEnglishNames = () => Config.ENV === 'PELMARAPP';

/**
 * Returns the name to show for a language, from its Swedish name. Use this if its id is unknown.
 */
export const shownLanguage = (name?: string | null): string => {
  const row = hasEnglishNames() && LanguageNameTable.find((each) => each.name === name);
  return row ? row.english : (name ?? '');
};

const matchesSwedishName = (shown: string, text: string) =>
  hasEnglishNames() &&
  LanguageNameTable.some(({ name, english }) => english === shown && matchesSearch(name, text));

/**
 * Ids that mean the same language on every server. Languages with other ids are translated by their
 * Swedish name: a wrong name would lead to the wrong interpreter.
 */
const certainIds = ['1', '15', '26', '40', '72', '293'];

const englishName = ({ id, name }: Named) => {
  const row = LanguageNameTable.find((each) => Number(each.id) === Number.parseInt(`${id}`, 10));
  if (!row) return name;
  return certainIds.includes(row.id) ? row.english : shownLanguage(name);
};

export const withDisplayNames = (languages: Named[]): Language[] =>
  languages.map((record) => {
    const name = hasEnglishNames() ? englishName(record) : record.name;
    return { ...record, name, language: name };
  });

const languages = persistedList<Language>(StorageKeys.LANGUAGES_KEY);

export const LanguageStorage = { setLanguages: languages.set, getLanguages: languages.get };

export const LanguageService = {
  /** The tenant's languages. This request needs no token. */
  async getLanguages(): Promise<Language[]> {
    const tenant = `${hostOf('LANGUAGES_BASE_URL')}/api/v3/languages-app/${Config.TENANT_ID}`;
    const { data: response } = await client.get(`${tenant}/languages?all=true`);
    const languages = withDisplayNames(recordsIn<Named>(response.data.languages, 'name'));
    if (languages.length) LanguageStorage.setLanguages(languages);
    return languages;
  },

  async languagesFromDictionary(): Promise<Language[]> {
    const url = `${hostOf('API_DICTIONARY_PATH')}/get-languages`;
    const { data } = await client.get<(Language & { active: number })[]>(url);
    return recordsIn(data, 'name')
      .filter(({ active }) => active === 1)
      .map((record) => ({ ...record, language: record.name }));
  },

  searchLanguage: ({ data, language: text }: { data: Language[]; language: string }) =>
    data.filter(
      ({ language }) => matchesSearch(language, text) || matchesSwedishName(language, text),
    ),

  disallowedCustomerTypes: parsed(
    async (changes: { disallowed_customer_types: CustomerTypeOfLanguage[] }) =>
      (await retryWrite(() => authorised.put(ApiEndpoints.profile, changes))).data,
  ),
};
