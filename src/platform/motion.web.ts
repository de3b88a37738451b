/** Used instead of `react-native-reanimated`, which would make the web app much larger. */
export const useReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;
