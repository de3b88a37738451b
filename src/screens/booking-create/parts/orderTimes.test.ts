import { durationUntil, withStart } from './orderTimes';

test.each([
  ['22:00:00', '02:00', 4 * 60],
  ['22:00', '00:00', 2 * 60],
  ['20:00', '08:00', 12 * 60],
  ['20:00', '08:01', 1 - 12 * 60],
  ['10:00', '09:00', -60],
  ['00:30', '23:30', 23 * 60],
  ['10:00', '10:00', 0],
])(
  'counts the minutes from %s to %s, negative for a mistaken end: %i',
  (startTime, end, minutes) => {
    expect(durationUntil(end, { startTime, duration: 60 })).toBe(minutes);
  },
);

test('keeps a duration of more than a day if the end time is unchanged', () => {
  const order = { startTime: '10:00', duration: 26 * 60 };
  expect(durationUntil('12:00', order)).toBe(26 * 60);
  expect(durationUntil('12:30', order)).toBe(150);
});

test('keeps the duration of an order when its start time changes', () => {
  const times = withStart('07:00', { startTime: '10:00:00', duration: 90 });
  expect(times).toEqual({ startTime: '07:00', duration: 90 });
});

test('keeps the chosen end time when the user corrects a start after it', () => {
  const times = withStart('07:00', { startTime: '10:00:00', duration: -60 });
  expect(times).toEqual({ startTime: '07:00', duration: 120 });
});
