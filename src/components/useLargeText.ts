import { useFontSizes } from './useFontSizes';

/** With the largest letters, what otherwise stands side by side stands one under the other. */
export const useLargeText = () => useFontSizes().h4 > 16;
