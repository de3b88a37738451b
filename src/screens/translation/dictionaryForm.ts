import { createForm } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import type { Id } from '@/core/http/endpoints';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import type { Language } from '@/store/languages/service';
import { DictionaryApi, type Translation, type Word } from './dictionaryApi';

export type Fields = {
  language?: Language;
  text: string;
  /** The text of the last search. `wordId` and `words` are its results. */
  query: string;
  wordId?: Id;
  words: Word[];
  translation?: Translation;
  error?: string;
  isLoading: boolean;
};

/** Suggestions are loaded from this length: shorter texts match too many words. */
const MIN_LENGTH = 3;

const isWord = (text: string) => {
  const lowerCase = text.toLowerCase();
  return ({ word }: Word) => word.toLowerCase() === lowerCase;
};

export const missingIn = ({ language, query, text }: Fields) => [
  ...(language ? [] : ['language']),
  ...(text && (query || text.length >= MIN_LENGTH) ? [] : ['text']),
];

const errorText = (failure: unknown, { language }: Fields) => {
  const { message } = parsedError(failure);
  return message.includes('try another words')
    ? get('NO_WORD_FOUND', { language: language?.name })
    : message;
};

/**
 * Creates the state and the functions of the dictionary screen. Ignores the responses to all but
 * the latest request.
 */
export function openDictionary() {
  const form = createForm<Fields>(
    { text: '', query: '', words: [], isLoading: false },
    { missingIn },
  );
  const cleared = { translation: undefined, error: undefined, isLoading: false };
  let latestRequest = 0;
  const startRequest = () => (latestRequest += 1);

  /** Loads the suggestions for a text. Returns false if a newer request has started meanwhile. */
  const findWords = async (text: string, request: number) => {
    const words = await DictionaryApi.getWords(text);
    if (request !== latestRequest) return false;
    form.set({ words, query: text, wordId: words.find(isWord(text))?.id });
    return true;
  };

  const translate = async () => {
    if (missingIn(form.get()).length) return form.setShowsMissing(true);
    const request = startRequest();
    form.set({ ...cleared, isLoading: true });
    try {
      const { text, query } = form.get();
      // Load the suggestions if they are missing for this text: they contain the id of the word.
      if (text !== query && !(await findWords(text, request))) return;
      form.set({ words: [] });
      CrashReporter.logScreenWithAction('Submit word for translation');
      const { language, wordId } = form.get();
      const translation = await DictionaryApi.getTranslation(language!.id, wordId);
      if (request === latestRequest) form.set({ ...cleared, translation });
    } catch (failure) {
      if (request === latestRequest)
        form.set({ ...cleared, error: errorText(failure, form.get()) });
    }
  };

  return {
    form,
    translate: () => void translate(),

    setLanguage(language: Language) {
      startRequest();
      form.set({ ...cleared, language });
    },

    /** Loads suggestions for a typed text, or translates a suggestion that was pressed. */
    setText({ word, wordId }: { word: string; wordId?: Id }) {
      const request = startRequest();
      const text = word.trim();
      form.set({ ...cleared, text });
      if (wordId !== undefined) {
        form.set({ query: text, wordId, words: [] });
        if (form.get().language) void translate();
      } else if (text.length < MIN_LENGTH) form.set({ words: [] });
      // Ignore a failure: the button "Translate" repeats the request, and shows its error.
      else findWords(text, request).catch(() => {});
    },
  };
}
