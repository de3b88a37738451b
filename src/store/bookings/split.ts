import type { Booking, OfferedBookings } from './records';

/** Immediate bookings and the others. What says neither is damaged, and in neither list. */
export const split = (bookings: Booking[]): OfferedBookings => ({
  emergency: bookings.filter(({ is_immediate }) => is_immediate === true),
  normal: bookings.filter(({ is_immediate }) => is_immediate === false),
});
