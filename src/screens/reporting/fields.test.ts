/*
 * A saved break is kept; without one, a session gets 30 minutes only if it exceeds 240.
 */
import { makeBooking } from '../bookings/card/testing/bookings';
import { suggestedBreak } from './fields';

test.each([
  [30, 241, null],
  [0, 240, null],
  [60, 300, 60],
])(
  'suggests a break of %i minutes for a session of %i minutes (saved break: %s)',
  (minutes, duration, break_minutes) => {
    expect(suggestedBreak(makeBooking({ duration, break_minutes })).value).toBe(minutes);
  },
);
