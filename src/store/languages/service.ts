import { client } from '@/core/http/backend';
import { Config } from '@/core/config';
import { ApiEndpoints, hostOf } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { parsed } from '../kit/parsed';
import { withDisplayNames } from './displayName';
import { LanguageStorage } from './languageStorage';
import type { CustomerTypeOfLanguage, Language } from './records';

export const LanguageService = {
  /** The tenant's languages, which anybody may ask for. */
  async getLanguages(): Promise<Language[]> {
    const tenant = `${hostOf('LANGUAGES_BASE_URL')}/api/v3/languages-app/${Config.TENANT_ID}`;
    const { data: answer } = await client.get(`${tenant}/languages?all=true`);
    const languages = withDisplayNames(answer.data.languages);
    if (languages.length) LanguageStorage.setLanguages(languages);
    return languages;
  },

  async languagesFromDictionary(): Promise<Language[]> {
    const address = `${hostOf('API_DICTIONARY_PATH')}/get-languages`;
    const { data } = await client.get<(Language & { active: number })[]>(address);
    return data
      .filter(({ active }) => active === 1)
      .map((record) => ({ ...record, language: record.name }));
  },

  searchLanguage({ data, language: text }: { data: Language[]; language: string }) {
    const wanted = text.toLowerCase();
    return data.filter(({ language }) => language.toLowerCase().includes(wanted));
  },

  disallowedCustomerTypes: parsed(
    async (changes: { disallowed_customer_types: CustomerTypeOfLanguage[] }) =>
      (await authorised.put(ApiEndpoints.profile, changes)).data.data,
  ),
};
