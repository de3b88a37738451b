import { act, screen } from '@testing-library/react-native';
import { waitFor } from '@/store/testing/until';

const textsIn = (part: any): string[] =>
  typeof part === 'string' ? [part] : [part?.children ?? part ?? []].flat().flatMap(textsIn);

/** Icons are texts without letters or digits: leave them out. */
const describeScreen = () => {
  const texts = textsIn(screen.toJSON()).filter((text) => /[\p{L}\p{N}]/u.test(text));
  return `\nOn the screen: ${texts.join(' | ') || 'nothing'}`;
};

/** If the condition doesn't become true in time, the error lists the visible texts. */
export const waitUntil = async (condition: () => unknown) => {
  await waitFor(condition, `${condition}`, waitUntil, describeScreen);
  await act(async () => {});
};
