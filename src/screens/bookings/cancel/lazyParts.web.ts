import { lazyPart } from '@/app/lazyPart';

// Keeps this form out of the first chunks: it is only needed when a customer cancels a booking.
export const ConveyCancelForm = lazyPart(
  'ConveyCancelForm',
) as typeof import('./lazyParts').ConveyCancelForm;
