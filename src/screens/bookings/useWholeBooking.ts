import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

/**
 * The booking with all that belongs to it, as it is at this opening; nothing until that has come. A list's
 * record lacks some of it, which a form made of that would wipe; what only the list knows stays.
 */
export function useWholeBooking(listed: Booking) {
  const load = async () => ({ ...listed, ...(await BookingApi.getBookingById(listed.id)) });
  const { answer: booking, failure, askAgain } = useLoaded<Booking>(load, listed.id);
  return { booking, failure: failure?.message, askAgain };
}
