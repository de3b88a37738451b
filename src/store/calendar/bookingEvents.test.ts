import { BookingStatus } from '@/core/constants';
import type { Booking } from '../bookings/records';
import { buildEvent, reminderTime } from './bookingEvents';

test.each([
  ['06-02 09:00:00', '05-20 10:00:00', '06-01 19:30:00'],
  ['06-02 12:30:00', '05-20 10:00:00', '06-02 07:20:00'],
  ['06-02 13:00:59', '05-20 10:00:00', '06-02 07:20:00'],
  ['06-02 23:59:00', '05-20 10:00:00', '06-02 09:00:00'],
  ['06-02 09:30:00', '06-02 08:00:00', '06-02 08:30:00'],
  ['06-02 15:00:00', '06-02 06:00:00', '06-02 13:00:00'],
])('reminds the interpreter of a booking (start: %s, created: %s) at %s', (due, created, time) => {
  const booking = { due: `2025-${due}`, created_at: `2025-${created}` } as Booking;
  expect(reminderTime(booking).format('MM-DD HH:mm:ss')).toBe(time);
});

test.each([
  ['2027-03-27', 870],
  ['2027-03-28', 810],
  ['2027-10-31', 930],
])(
  'sets the reminder for 10:00 on %s to 19:30 on the evening before, %i minutes earlier',
  (day, offset) => {
    const booking = { id: 1, due: `${day} 10:00:00`, status_id: BookingStatus.assigned } as Booking;
    expect(buildEvent(booking, undefined).details.alarms).toEqual([{ date: offset }]);
  },
);

test('ends an event in time if daylight saving time begins during the booking', () => {
  const booking = { id: 1, due: '2028-03-26 01:00:00', duration: 120 } as Booking;
  expect(buildEvent(booking, undefined).details).toMatchObject({
    startDate: '2028-03-26T00:00:00.000Z',
    endDate: '2028-03-26T02:00:00.000Z',
  });
});
