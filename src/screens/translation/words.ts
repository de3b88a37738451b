import { get } from '@/i18n';

export type CountedText = { name?: string; words_count?: number };

export const totalTextWords = (text: string): number => text.match(/\S+/g)?.length ?? 0;

/** Scripts without spaces between words, such as Chinese, Japanese and Thai. */
const scriptsWithoutSpaces = /[\u0e00-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff]/g;

/**
 * Whether spaces separate the words, so that they can be counted. A few words in another script,
 * such as a Chinese name, make no difference.
 */
export const hasWordSpaces = (text: string) =>
  (text.match(scriptsWithoutSpaces)?.length ?? 0) <= totalTextWords(text);

export const wordsText = (text: string) =>
  `${hasWordSpaces(text) ? totalTextWords(text) : '~'} ${get('WORDS')}`;

export const totalWordCount = (texts: CountedText[]): number =>
  texts.reduce((sum, { words_count }) => sum + (words_count ?? 0), 0);

const MIN_WORDS = 5;

/**
 * Whether the words of a document could be counted. Otherwise, for example for a scanned document,
 * the agency sets the price.
 */
export const isCounted = ({ words_count = 0 }: CountedText) => words_count >= MIN_WORDS;

/**
 * Whether the app can show a price: the words of all documents were counted, and at least one has
 * more than the minimum. Otherwise, the agency sets the price of the whole order.
 */
export const areCounted = (documents: CountedText[]): boolean =>
  documents.every(isCounted) && documents.some(({ words_count = 0 }) => words_count > MIN_WORDS);
