import { bookingIdOf, parseLink } from './parseLink';

test.each([
  ['vtapp://login-as/abc', '/login-as/abc'],
  ['vtapp://password/reset/xyz?email=a%40b.se', '/password/reset/xyz'],
  ['https://www.vantorel.example/public/accept/42', '/public/accept/42'],
  ['https://www.vantorel.example', '/'],
  ['vtapp:///public/accept/42#top', '/public/accept/42'],
  ['vtapp://%E0%A4%A', undefined],
  ['no link', undefined],
  ['', undefined],
  [null, undefined],
])('reads "%s" as the path %s', (text, path) => {
  expect(parseLink(text)?.path).toBe(path);
});

test.each([
  ['vtapp://public/accept?booking_id=42', '42'],
  ['vtapp://public/accept/42', '42'],
  ['vtapp://public/42/accept', '42'],
  ['vtapp://public/accept?booking_id=42%2F..%2Fusers', undefined],
  ['vtapp://public/accept/latest', undefined],
])('finds the booking id in the link %s: %s', (text, id) => {
  expect(bookingIdOf(parseLink(text)!)).toBe(id);
});
