import { dayjs } from '@/core/dates';
import type { Booking } from '@/store/bookings/records';

/** An assigned booking with the given changes, as the server's lists return it. */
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
