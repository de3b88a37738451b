import { Config } from '@/core/config';
import { client } from '@/core/http/client';
import { ApiEndpoints, hostOf } from '@/core/http/endpoints';
import { matchesSearch } from '@/core/matchesSearch';
import { keptList, StorageKeys } from '@/core/storage';
import { authorised, parsed, recordsIn, retryWrite } from '../kit';
import { LanguageNameTable } from './languageNameTable';

export type Language = {
  id: number | string;
  name: string;
  /** The name that screens show and search. */
  language: string;
  [field: string]: any;
};

export type CustomerTypeOfLanguage = {
  customer_type_id: number | string;
  /** Null for all that the interpreter speaks. */
  language_id: number | string | null;
};

type Named = { id: number | string; name: string };

/** The back-end names languages in Swedish, which one edition doesn't speak. */
const hasEnglishNames = () => Config.ENV === 'PELMARAPP';

/** The name to show of a language that a record names without its number. */
export const shownLanguage = (name?: string | null): string => {
  const row = hasEnglishNames() && LanguageNameTable.find((each) => each.name === name);
  return row ? row.english : (name ?? '');
};

/**
 * Numbers that are known to mean the same in every back-end. Another one counts only together with
 * its Swedish name: a customer who reads the wrong language books the wrong interpreter.
 */
const certain = ['1', '15', '26', '40', '72', '293'];

const englishName = ({ id, name }: Named) => {
  const row = LanguageNameTable.find((each) => Number(each.id) === Number.parseInt(`${id}`, 10));
  if (!row) return name;
  return certain.includes(row.id) ? row.english : shownLanguage(name);
};

/** Gives each language of the tenant the name to show. */
export const withDisplayNames = (languages: Named[]): Language[] =>
  languages.map((record) => {
    const name = hasEnglishNames() ? englishName(record) : record.name;
    return { ...record, name, language: name };
  });

const languages = keptList<Language>(StorageKeys.LANGUAGES_KEY);

/** The tenant's languages as last loaded, so that pickers also work offline. */
export const LanguageStorage = { setLanguages: languages.set, getLanguages: languages.get };

export const LanguageService = {
  /** The tenant's languages, which anybody may ask for. */
  async getLanguages(): Promise<Language[]> {
    const tenant = `${hostOf('LANGUAGES_BASE_URL')}/api/v3/languages-app/${Config.TENANT_ID}`;
    const { data: answer } = await client.get(`${tenant}/languages?all=true`);
    const languages = withDisplayNames(recordsIn<Named>(answer.data.languages, 'name'));
    if (languages.length) LanguageStorage.setLanguages(languages);
    return languages;
  },

  async languagesFromDictionary(): Promise<Language[]> {
    const address = `${hostOf('API_DICTIONARY_PATH')}/get-languages`;
    const { data } = await client.get<(Language & { active: number })[]>(address);
    return recordsIn(data, 'name')
      .filter(({ active }) => active === 1)
      .map((record) => ({ ...record, language: record.name }));
  },

  searchLanguage: ({ data, language: text }: { data: Language[]; language: string }) =>
    data.filter(({ language }) => matchesSearch(language, text)),

  disallowedCustomerTypes: parsed(
    async (changes: { disallowed_customer_types: CustomerTypeOfLanguage[] }) =>
      (await retryWrite(() => authorised.put(ApiEndpoints.profile, changes))).data.data,
  ),
};
