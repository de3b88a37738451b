import { lazyPart } from '@/app/lazyPart';

// Lazy-loaded, so that the login form doesn't wait for the language picker.
export const SinglePicker = lazyPart('SinglePicker') as typeof import('./lazyParts').SinglePicker;
