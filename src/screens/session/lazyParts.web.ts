import { lazyPart } from '@/app/lazyPart';

// The form stands before this has come, and with it the lists and animations that it needs.
export const SinglePicker = lazyPart('SinglePicker') as typeof import('./lazyParts').SinglePicker;
