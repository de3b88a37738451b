/** A page draws only while nothing else is done in it: all that can wait comes after. */
export const besideDrawing = (act: () => void): void => {
  // One in the background isn't drawn at all.
  if (document.hidden) setTimeout(act);
  else requestAnimationFrame(() => setTimeout(act));
};
