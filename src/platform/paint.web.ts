/** How long to wait for a paint, in ms. Pages that aren't visible are never painted. */
const MAX_DELAY = 1000;

/** Browsers can't paint while a script runs, so start long work after the next paint. */
export const afterPaint = (callback: () => void): void => {
  // Pages in the background are never painted.
  if (document.hidden) return void setTimeout(callback);
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    setTimeout(callback);
  });
  const timer = setTimeout(() => {
    cancelAnimationFrame(frame);
    callback();
  }, MAX_DELAY);
};

export const nextPaint: typeof import('./paint').nextPaint = () => new Promise(afterPaint);
