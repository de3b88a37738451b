import { makeBooking } from '../bookings/card/testing/bookings';
import { suggestedBreak } from './fields';

test.each([
  [241, null, 30],
  [240, null, 0],
  [300, 60, 60],
])('after %i minutes with a saved break of %s, suggests %i', (duration, break_minutes, minutes) => {
  expect(suggestedBreak(makeBooking({ duration, break_minutes })).value).toBe(minutes);
});
