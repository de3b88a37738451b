import { durationUntil } from './order';

test.each([
  ['22:00:00', '02:00', 4 * 60],
  ['22:00', '00:00', 2 * 60],
  ['20:00', '08:00', 12 * 60],
  ['20:00', '08:01', 1 - 12 * 60],
  ['10:00', '09:00', -60],
  ['00:30', '23:30', 23 * 60],
  ['10:00', '10:00', 0],
])('from %s to %s are %i minutes', (startTime, end, minutes) => {
  expect(durationUntil(end, { startTime, duration: 60 })).toBe(minutes);
});

test('an end that is more than a day away stays there until another is chosen', () => {
  const order = { startTime: '10:00', duration: 26 * 60 };
  expect(durationUntil('12:00', order)).toBe(26 * 60);
  expect(durationUntil('12:30', order)).toBe(150);
});
