import { lazyPart } from '@/app/lazyPart';

// Lazy-loaded, so that the form renders without waiting for lists and animations.
export const SinglePicker = lazyPart('SinglePicker') as typeof import('./lazyParts').SinglePicker;
