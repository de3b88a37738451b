import { get } from '@/i18n';

export type CountedText = { name?: string; words_count?: number };

export const totalTextWords = (text: string): number => text.match(/\S+/g)?.length ?? 0;

/** Scripts without spaces between words, such as Chinese, Japanese and Thai. */
const scriptsWithoutSpaces = /[\u0e00-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff]/g;

/**
 * Whether the words can be counted by their spaces. A name in one of the other scripts does no
 * harm.
 */
export const hasWordSpaces = (text: string) =>
  (text.match(scriptsWithoutSpaces)?.length ?? 0) <= totalTextWords(text);

/** The number of words as a label. */
export const wordsText = (text: string) =>
  `${hasWordSpaces(text) ? totalTextWords(text) : '~'} ${get('WORDS')}`;

export const totalWordCount = (texts: CountedText[]): number =>
  texts.reduce((sum, { words_count }) => sum + (words_count ?? 0), 0);

const MIN_WORDS = 5;

/** With fewer words, the agency sets the price. 0 can mean that they couldn't be counted. */
export const isCounted = ({ words_count = 0 }: CountedText) => words_count >= MIN_WORDS;

/** If the words of one document can't be counted, the agency sets the price of all of them. */
export const areCounted = (documents: CountedText[]): boolean =>
  documents.every(isCounted) && documents.some(({ words_count = 0 }) => words_count > MIN_WORDS);
