import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import { parsedError } from './serviceError';

/**
 * Retries a read once. For reads that a change depends on, so that a single failure doesn't block
 * the change.
 */
export const retryRead = async <Result>(read: () => Promise<Result>): Promise<Result> => {
  const start = Date.now();
  try {
    return await read();
  } catch (failure) {
    const { status } = parsedError(failure);
    const isRejected = status >= 400 && status < 500;
    // After a timeout, don't retry: the user would have to wait for a second one.
    const isTimeout = Date.now() - start > IDLE_TIMEOUT_MS / 2;
    if (isRejected || isTimeout) throw failure;
    return read();
  }
};
