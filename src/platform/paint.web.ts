/**
 * How long to wait for a paint, in ms. It may never happen, because pages that aren't visible
 * aren't painted.
 */
const MAX_DELAY_MS = 1000;

/**
 * Runs the function after the next paint. Use it for long work: browsers can't paint while a script
 * runs.
 */
export const afterPaint = (callback: () => void): void => {
  if (document.hidden) return void setTimeout(callback);
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    setTimeout(callback);
  });
  const timer = setTimeout(() => {
    cancelAnimationFrame(frame);
    callback();
  }, MAX_DELAY_MS);
};

export const nextPaint: typeof import('./paint').nextPaint = () => new Promise(afterPaint);
