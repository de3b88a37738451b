import type { Booking, JudgedSlot, TimeSlot } from '@/store/bookings/records';

/** Before the back-end has said how it fits the interpreter, only the customer's word is known. */
export type OfferedSlot = TimeSlot & Partial<JudgedSlot>;

/**
 * The times that the customer offers, as they fit the interpreter as soon as the back-end has said how.
 * A booking that a notification opens comes without the customer's own list of them.
 */
export function slotsOf(booking: Booking): OfferedSlot[] {
  const { booking_time_slots, acceptable_booking_dates: judged, is_flexible_booking } = booking;
  const offered = booking_time_slots ?? [];
  // Once one of them is taken, the list that somebody opened it from still holds them all.
  if (!(is_flexible_booking ?? offered.length)) return [];
  return judged?.length ? judged : offered;
}

/** Whether it is the time at which the booking stands anyway. */
export const isOwnTime = ({ due_date, due_time }: Booking, { date, start_time }: TimeSlot) =>
  date === due_date && start_time === due_time;
