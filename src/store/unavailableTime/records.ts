import type { Id } from '@/core/http/endpoints';

/** A time in which an interpreter takes no bookings, or none of some types. */
export type UnavailablePeriod = {
  id: number;
  translator_id: number;
  address: string;
  /** "YYYY-MM-DD HH:mm:ss", as is the end. */
  unavailable_from: string;
  unavailable_until: string;
  description: string;
  translator_unavailable_booking_types: { booking_type: string; [field: string]: any }[];
};

/** What the editor of such a period sends. */
export type PeriodBody = Pick<
  UnavailablePeriod,
  'address' | 'unavailable_from' | 'unavailable_until' | 'description'
> & {
  translator_id: Id;
  /** Ids of booking types, or "all" alone. */
  booking_types: Id[];
};
