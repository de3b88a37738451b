export type CountedText = { name?: string; words_count?: number };

export const totalTextWords = (text: string): number => text.match(/\S+/g)?.length ?? 0;

export const wordsIn = (texts: CountedText[]): number =>
  texts.reduce((sum, { words_count }) => sum + (words_count ?? 0), 0);

const FEWEST = 5;

/** A document whose words couldn't be counted leaves the price of them all to the agency. */
export const areCounted = (documents: CountedText[]): boolean =>
  documents.every(({ words_count = 0 }) => words_count >= FEWEST) &&
  documents.some(({ words_count = 0 }) => words_count > FEWEST);
