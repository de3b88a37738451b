import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

/**
 * Loads the whole booking when a form opens: the form would overwrite fields that a list's record
 * lacks.
 */
export function useFullBooking(
  listed: Booking | undefined,
  /** Loads whatever else the form needs. */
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
