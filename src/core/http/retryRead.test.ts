/*
 * Checks that `retryRead` repeats a quick failure once, but not a slow one.
 */
import { retryRead } from './retryRead';
import { userError } from './serviceError';
import '../testing/app';

test.each([
  ['retries a read that has failed quickly', 100, 2],
  ["doesn't retry a read after a timeout", 60_000, 1],
])('%s', async (_, duration, count) => {
  jest.useFakeTimers();
  const read = jest.fn(async () => {
    // Moves the faked `Date.now()` forward, which `retryRead` uses to measure the attempt.
    jest.advanceTimersByTime(duration);
    throw userError('No connection');
  });
  await expect(retryRead(read)).rejects.toMatchObject({ message: 'No connection' });
  expect(read).toHaveBeenCalledTimes(count);
  jest.useRealTimers();
});
