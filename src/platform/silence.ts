/** How long anybody is waited for. Gateways give up sooner, so that no change that still succeeds is called a failure. */
export const LONGEST_SILENCE = 60_000;

/** Ends a transfer once nothing has been heard of it for a minute: no browser does, nor does Android. */
export function endInSilence(end: () => void) {
  let timer = setTimeout(end, LONGEST_SILENCE);
  const stop = () => clearTimeout(timer);
  const hear = () => {
    stop();
    timer = setTimeout(end, LONGEST_SILENCE);
  };
  return { hear, stop };
}
