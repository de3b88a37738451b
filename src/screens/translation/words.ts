import { get } from '@/i18n';

export type CountedText = { name?: string; words_count?: number };

export const totalTextWords = (text: string): number => text.match(/\S+/g)?.length ?? 0;

/** Characters of scripts without spaces between words, such as Chinese, Japanese and Thai. */
const scriptsWithoutSpaces = /[\u0e00-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff]/g;

/**
 * Whether the words of a text can be counted by its spaces. A few words in a script without spaces,
 * such as a name, don't matter.
 */
export const hasWordSpaces = (text: string) =>
  (text.match(scriptsWithoutSpaces)?.length ?? 0) <= totalTextWords(text);

/** The number of words as a label. */
export const wordsText = (text: string) =>
  `${hasWordSpaces(text) ? totalTextWords(text) : '~'} ${get('WORDS')}`;

export const totalWordCount = (texts: CountedText[]): number =>
  texts.reduce((sum, { words_count }) => sum + (words_count ?? 0), 0);

const MIN_WORDS = 5;

/**
 * Whether the words of a document were counted. With too few words, it is probably scanned, and the
 * agency sets the price.
 */
export const isCounted = ({ words_count = 0 }: CountedText) => words_count >= MIN_WORDS;

/**
 * Whether the words of all documents were counted. Otherwise, the agency sets the price of the
 * whole order.
 */
export const areCounted = (documents: CountedText[]): boolean =>
  documents.every(isCounted) && documents.some(({ words_count = 0 }) => words_count > MIN_WORDS);
