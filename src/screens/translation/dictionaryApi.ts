import { client } from '@/core/http/client';
import { hostOf, type Id } from '@/core/http/endpoints';
import { bodyOf, recordsIn } from '@/store/kit';

export type Word = { id: Id; word: string };

export type Translation = {
  /** The translation as HTML. */
  value?: string;
  source?: string;
  isFromExternalDb?: boolean;
};

/** The dictionary is an external service: requests to it carry no access token. */
export const DictionaryApi = {
  async getWords(text: string): Promise<Word[]> {
    const url = `${hostOf('API_DICTIONARY_PATH')}/get-words?q=${encodeURIComponent(text)}`;
    const { data } = await client.get<Word[]>(url);
    return recordsIn(data).filter(({ word }) => word);
  },

  async getTranslation(language_id: Id, word_id?: Id): Promise<Translation> {
    const url = `${hostOf('API_DICTIONARY_PATH')}/translate`;
    return bodyOf(client.post(url, { language_id, word_id }));
  },
};
