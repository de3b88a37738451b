/** Replaces `react-native-reanimated`, which is larger than the rest of the web app. */
export const useReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches;
