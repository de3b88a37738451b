/** Longer than a drawing takes; what is hidden meanwhile isn't drawn. */
const LATEST = 1000;

/** A page draws only while nothing else is done in it: all that can wait comes after. */
export const afterPaint = (act: () => void): void => {
  // One in the background isn't drawn at all.
  if (document.hidden) return void setTimeout(act);
  const frame = requestAnimationFrame(() => {
    clearTimeout(timer);
    setTimeout(act);
  });
  const timer = setTimeout(() => {
    cancelAnimationFrame(frame);
    act();
  }, LATEST);
};

export const nextPaint: typeof import('./paint').nextPaint = () => new Promise(afterPaint);
