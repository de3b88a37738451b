import { lazyPart } from '@/app/lazyPart';

// Lazy-load this form: the lists of bookings don't need it until the customer cancels a booking.
export const ConveyCancelForm = lazyPart(
  'ConveyCancelForm',
) as typeof import('./lazyParts').ConveyCancelForm;
