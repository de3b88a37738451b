import { parseSessionTime } from './clockTimes';

test.each([
  ['1:5:0', '01:05:00'],
  ['01:30', '01:30:00'],
  ['', '00:00:00'],
  [null, '00:00:00'],
])('reads the session time "%s" as %s', (text, expected) => {
  expect(parseSessionTime(text)).toBe(expected);
});
