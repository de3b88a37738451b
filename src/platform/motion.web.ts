/** The phones' library for this weighs more than the rest of a page. */
export const useReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;
