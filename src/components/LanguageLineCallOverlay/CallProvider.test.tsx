/*
 * Checks the two flags of the call view's context, and that the hook refuses to work outside its
 * provider.
 */
import { act, renderHook } from '@testing-library/react-native';
import { CallProvider, useCallContext } from './CallProvider';

test('the content of a frame has a call view of its own, and only there', async () => {
  const { result } = await renderHook(useCallContext, { wrapper: CallProvider });
  // Reads `result.current` at each call, since an older value would miss the changes.
  const flags = () => [result.current.isOpen, result.current.isMinimized];
  expect(flags()).toEqual([true, false]);
  await act(() => result.current.onMinimize());
  await act(() => result.current.setOpen(false));
  expect(flags()).toEqual([false, true]);
  await act(() => result.current.onFullView());
  await act(() => result.current.openCall());
  expect(flags()).toEqual([true, false]);

  const failure = jest.spyOn(console, 'error').mockImplementation(() => {});
  await expect(renderHook(useCallContext)).rejects.toThrow(
    'useCallContext must be used within a CallProvider',
  );
  // The expected error was kept off the console; later ones shall appear again.
  failure.mockRestore();
});
