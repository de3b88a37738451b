/**
 * Calls the handler once per period. Systems pause timers while the app is in the background: the
 * missed calls follow as soon as it runs again. Returns a function to stop the timer.
 */
export function startTimer(period: number, onTick: () => void): () => void {
  const start = Date.now();
  let ticks = 0;
  let isRunning = true;
  const timer = setInterval(() => {
    const dueTicks = Math.max(ticks + 1, Math.round((Date.now() - start) / period));
    while (isRunning && ticks < dueTicks) {
      ticks += 1;
      onTick();
    }
  }, period);
  return () => {
    isRunning = false;
    clearInterval(timer);
  };
}
