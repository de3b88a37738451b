import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

/**
 * Loads the whole booking when a form opens. Records from lists lack some fields, which the form
 * would otherwise overwrite.
 */
export function useFullBooking(
  listed: Booking | undefined,
  /**
   * Loads further data that the form needs, such as the late-cancellation rule. It is merged into
   * the booking.
   */
  loadMore?: (booking: Booking) => Promise<Partial<Booking> | null>,
) {
  const load = async () => {
    if (!listed) return undefined;
    const booking: Booking = { ...listed, ...(await BookingApi.getBookingById(listed.id)) };
    return { ...booking, ...(await loadMore?.(booking)) };
  };
  const { data: booking, failure, reload } = useLoaded(load, listed?.id);
  return { booking, failure: failure?.message, reload };
}
