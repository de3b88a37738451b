/**
 * Calls the handler once a period until the answer is called. Systems hold timers back while the
 * app is in the background: the calls that are due by then follow as soon as it may run again.
 */
export function startTimer(period: number, onTick: () => void): () => void {
  const start = Date.now();
  let ticks = 0;
  let running = true;
  const timer = setInterval(() => {
    const due = Math.max(ticks + 1, Math.round((Date.now() - start) / period));
    while (running && ticks < due) {
      ticks += 1;
      onTick();
    }
  }, period);
  return () => {
    running = false;
    clearInterval(timer);
  };
}
