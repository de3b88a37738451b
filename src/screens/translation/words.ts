import { get } from '@/i18n';

export type CountedText = { name?: string; words_count?: number };

export const totalTextWords = (text: string): number => text.match(/\S+/g)?.length ?? 0;

/** Chinese, Japanese, Thai and their neighbours leave no blanks between words. */
const unspaced = /[\u0e00-\u109f\u1780-\u17ff\u3040-\u30ff\u3400-\u9fff]/g;

/** Whether its words can be told by its blanks; a name here and there in such a script does no harm. */
export const isSpaced = (text: string) =>
  (text.match(unspaced)?.length ?? 0) <= totalTextWords(text);

/** How many words a typed text has, as people read it. */
export const wordsText = (text: string) =>
  `${isSpaced(text) ? totalTextWords(text) : '~'} ${get('WORDS')}`;

export const totalWordCount = (texts: CountedText[]): number =>
  texts.reduce((sum, { words_count }) => sum + (words_count ?? 0), 0);

const FEWEST = 5;

/** With fewer words, or none that could be counted, the agency sets the price. */
export const isCounted = ({ words_count = 0 }: CountedText) => words_count >= FEWEST;

/** A document whose words couldn't be counted leaves the price of them all to the agency. */
export const areCounted = (documents: CountedText[]): boolean =>
  documents.every(isCounted) && documents.some(({ words_count = 0 }) => words_count > FEWEST);
