import { act, screen } from '@testing-library/react-native';
import { waitFor } from '@/store/testing/until';

const textsIn = (part: any): string[] =>
  typeof part === 'string' ? [part] : [part?.children ?? part ?? []].flat().flatMap(textsIn);

/** Icons are texts as well, but of no letters. */
const shown = () => {
  const texts = textsIn(screen.toJSON()).filter((text) => /[\p{L}\p{N}]/u.test(text));
  return `\nOn the screen: ${texts.join(' | ') || 'nothing'}`;
};

/** Waits until the screen, or what it asked for, has come so far. */
export const waitUntil = async (condition: () => unknown) => {
  await waitFor(condition, `${condition}`, waitUntil, shown);
  // Whatever the last of it has set is drawn, too.
  await act(async () => {});
};
