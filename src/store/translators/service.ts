import { client } from '@/core/http/backend';
import { ApiEndpoints, hostOf } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { parsed } from '../kit/parsed';
import type { CandidateField, Person, TranslatorLevel } from './records';
import { TranslatorLevelStorage } from './storage';

/** The third and the fourth change places. */
const inOrder = ([first, second, third, fourth, ...rest]: TranslatorLevel[]) =>
  fourth ? [first, second, fourth, third, ...rest] : [first, second, third].filter(Boolean);

export const TranslatorService = {
  searchTranslator: parsed(async (name: string = ''): Promise<{ translators: Person[] }> => {
    const query = `all=true&filter[name]=${encodeURIComponent(name)}`;
    return (await authorised.get(`${ApiEndpoints.translators}?${query}`)).data.data;
  }),

  searchCustomer: parsed(
    async (name: string = ''): Promise<Person[]> =>
      (await authorised.get(`${ApiEndpoints.searchCustomer}${encodeURIComponent(name)}`)).data.data
        .customers,
  ),

  translatorLevels: parsed(async (): Promise<TranslatorLevel[]> => {
    const { data } = await authorised.get(`${ApiEndpoints.translatorLevels}?filter[visible]=true`);
    const levels = inOrder(data.data.translator_levels);
    TranslatorLevelStorage.setTranslatorLevels(levels);
    return levels;
  }),

  /** The names that belong to ids, which come as one text with commas between them. */
  getTranslatorsByIds: parsed(async (ids: string): Promise<Person[]> => {
    const query = `all=true&fields[users]=id,name&filter[id]=${ids}`;
    return (await authorised.get(`${ApiEndpoints.translatorsAll}?${query}`)).data.data.translators;
  }),

  /** What the recruitment application asks for; anybody may apply. */
  async dynamicFields(): Promise<{ candidate_fields: CandidateField[] }> {
    const query = 'append=field&filter[show_in_application_form]=1';
    const address = `${hostOf('API_RECRUITMENT_BASE_PATH')}/candidate-fields?${query}`;
    return (await client.get(address)).data.data;
  },
};
