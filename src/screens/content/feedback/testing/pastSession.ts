import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import type { setUpSession } from '@/store/testing/session';

export const [KARIN, SAMIRA] = [101, 201];

/** Adds a past session between Karin and Samira. Returns the booking as the app loads it. */
export const addPastSession = ({
  addBooking,
}: Pick<ReturnType<typeof setUpSession>, 'addBooking'>): Promise<Booking> => {
  const { id } = addBooking({
    status_id: 4,
    customer_id: KARIN,
    translator_id: SAMIRA,
    due: '2026-05-04 10:00:00',
  });
  return BookingApi.getBookingById(id);
};
