/** How long anybody is waited for. Gateways give up sooner, so that no change that still succeeds is called a failure. */
export const IDLE_TIMEOUT_MS = 60_000;

/** Ends a transfer once nothing has been heard of it for a minute: no browser does, nor does Android. */
export function startIdleTimeout(end: () => void) {
  let timer = setTimeout(end, IDLE_TIMEOUT_MS);
  const stop = () => clearTimeout(timer);
  const hear = () => {
    stop();
    timer = setTimeout(end, IDLE_TIMEOUT_MS);
  };
  return { hear, stop };
}
