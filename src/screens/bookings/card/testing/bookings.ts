import { dayjs } from '@/core/dates';
import type { Booking } from '@/store/bookings/records';

/** A booking of today with a few fields changed, as a list of the back-end holds it. */
export const makeBooking = (changes: Partial<Booking> = {}): Booking => ({
  id: 5001,
  type: 'physical',
  status_id: 2,
  status: { code: 'assigned', name: 'Assigned' },
  due: `${dayjs().year()}-03-05 14:00:00`,
  duration: 90,
  language_name: 'Arabiska',
  municipality_name: 'Göteborg',
  customer_type: { id: 1, name: 'Sjukvård' },
  ...changes,
});
