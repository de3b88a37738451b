/*
 * Offers a short Swedish word list with public access: the languages, a search for words and the
 * translation of one word. The id of a word is its position in `words` plus one. The search hands
 * out this id and the translation turns it back into an index, so reordering `words` changes which
 * word an id means.
 */
import type { Api } from '../api.ts';
import { HttpError } from '../errors.ts';
import { ARABIC, ENGLISH, POLISH, SOMALI } from '../seed/languages.ts';
import { languages } from '../seed/reference.ts';

/**
 * Words with their translations by language id. Some translations are missing on purpose, because
 * the app must handle that.
 */
const words: [word: string, translations: Record<number, string>][] = [
  ['läkare', { [ARABIC]: 'طبيب', [ENGLISH]: 'doctor', [POLISH]: 'lekarz', [SOMALI]: 'dhakhtar' }],
  ['läkemedel', { [ARABIC]: 'دواء', [ENGLISH]: 'medicine', [POLISH]: 'lek', [SOMALI]: 'daawo' }],
  [
    'sjukhus',
    { [ARABIC]: 'مستشفى', [ENGLISH]: 'hospital', [POLISH]: 'szpital', [SOMALI]: 'isbitaal' },
  ],
  ['sjuksköterska', { [ARABIC]: 'ممرضة', [ENGLISH]: 'nurse', [POLISH]: 'pielęgniarka' }],
  ['skola', { [ARABIC]: 'مدرسة', [ENGLISH]: 'school', [POLISH]: 'szkoła', [SOMALI]: 'iskuul' }],
  ['domstol', { [ARABIC]: 'محكمة', [ENGLISH]: 'court', [POLISH]: 'sąd', [SOMALI]: 'maxkamad' }],
  ['tolk', { [ARABIC]: 'مترجم', [ENGLISH]: 'interpreter', [POLISH]: 'tłumacz' }],
  ['hjärta', { [ARABIC]: 'قلب', [ENGLISH]: 'heart', [POLISH]: 'serce', [SOMALI]: 'wadne' }],
];

/**
 * The dictionary service. It responds with the data itself, while other services wrap it in an
 * object with a `status` (see `ok`).
 */
export function addDictionaryRoutes(api: Api) {
  api.on('GET', '/dictionary/get-languages', { access: 'public' }, () => languages);

  api.on('GET', '/dictionary/get-words', { access: 'public', query: ['q'] }, ({ query }) => {
    // The words in the list are in lower case, so converting the query is enough for "Tolk" to
    // find "tolk".
    const wanted = (query.plain.q ?? '').toLowerCase();
    // Number the words before filtering, or the ids would count the matches: "tolk" must have id 7
    // even if it is the only result.
    return words
      .map(([word], index) => ({ id: index + 1, word }))
      .filter(({ word }) => word.includes(wanted));
  });

  api.on(
    'POST',
    '/dictionary/translate',
    { access: 'public', body: ['language_id', 'word_id'], required: ['language_id'] },
    ({ body: { language_id, word_id } }) => {
      // Id 7 reads index 6, "tolk". An id outside the list leaves both variables undefined, so the
      // 404 below covers it as well as a missing translation, such as "tolk" in Somali.
      const [word, translations] = words[word_id - 1] ?? [];
      const translation = translations?.[language_id];
      if (!translation) throw new HttpError(404, 'No translation was found, try another words');
      return {
        value: `<p>${word}: <b>${translation}</b></p>`,
        source: 'Vantorels ordlista',
        isFromExternalDb: true,
      };
    },
  );
}
