import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { useLoaded } from '@/store/kit/useLoaded';

/**
 * The booking with all that belongs to it, as it is at this opening; nothing until that has come. A list's
 * record lacks some of it, which a form made of that would wipe; what only the list knows stays. `askMore`
 * asks for what else the form can't be shown without.
 */
export function useFullBooking(
  listed: Booking | undefined,
  askMore?: (booking: Booking) => Promise<Partial<Booking> | null>,
) {
  const load = async () => {
    if (!listed) return undefined;
    const booking: Booking = { ...listed, ...(await BookingApi.getBookingById(listed.id)) };
    return { ...booking, ...(await askMore?.(booking)) };
  };
  const { answer: booking, failure, askAgain } = useLoaded(load, listed?.id);
  return { booking, failure: failure?.message, askAgain };
}
