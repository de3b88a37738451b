import { act, screen } from '@testing-library/react-native';
import { waitFor } from '@/store/testing/until';

const textsIn = (part: any): string[] =>
  typeof part === 'string' ? [part] : [part?.children ?? part ?? []].flat().flatMap(textsIn);

/** Lists the visible texts. Leaves out icons, which are texts without letters or digits. */
const describeScreen = () => {
  const texts = textsIn(screen.toJSON()).filter((text) => /[\p{L}\p{N}]/u.test(text));
  return `\nOn the screen: ${texts.join(' | ') || 'nothing'}`;
};

/** Waits until a condition is true, and lists the visible texts if it times out. */
export const waitUntil = async (condition: () => unknown) => {
  await waitFor(condition, `${condition}`, waitUntil, describeScreen);
  // Render the last state changes as well.
  await act(async () => {});
};
