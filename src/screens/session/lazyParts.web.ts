import { lazyPart } from '@/app/lazyPart';

// The form renders without waiting for this chunk.
export const SinglePicker = lazyPart('SinglePicker') as typeof import('./lazyParts').SinglePicker;
