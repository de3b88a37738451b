/**
 * Longer than the timeouts of gateways: otherwise, a request that still succeeds would be reported
 * as failed.
 */
export const IDLE_TIMEOUT_MS = 60_000;

/**
 * Calls `abort` after a minute without data. Browsers and Android have no such timeout. Call
 * `reset` when data arrives, and `stop` at the end.
 */
export function startIdleTimeout(abort: () => void) {
  let timer = setTimeout(abort, IDLE_TIMEOUT_MS);
  const stop = () => clearTimeout(timer);
  const reset = () => {
    stop();
    timer = setTimeout(abort, IDLE_TIMEOUT_MS);
  };
  return { reset, stop };
}
