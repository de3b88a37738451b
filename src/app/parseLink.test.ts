/*
 * Checks which path `parseLink` reads from a link, which texts it rejects, and where `bookingIdOf`
 * finds the booking id.
 */
import { bookingIdOf, parseLink } from './parseLink';

test.each([
  ['vtapp://login-as/abc', '/login-as/abc'],
  ['vtapp://password/reset/xyz?email=a%40b.se', '/password/reset/xyz'],
  ['https://www.vantorel.example/public/accept/42', '/public/accept/42'],
  ['https://www.vantorel.example', '/'],
  ['vtapp:///public/accept/42#top', '/public/accept/42'],
])('reads the link "%s" as the path %s', (text, path) => {
  expect(parseLink(text)!.path).toBe(path);
});

// The first text has an incomplete escape sequence, on which `decodeURI` throws.
test.each(['vtapp://%E0%A4%A', 'no link', '', null])('rejects the invalid link "%s"', (text) => {
  expect(parseLink(text)).toBeUndefined();
});

test.each([
  'vtapp://public/accept?booking_id=42',
  'vtapp://public/accept/42',
  'vtapp://public/42/accept',
])('finds the booking id 42 in the link %s', (text) => {
  expect(bookingIdOf(parseLink(text)!)).toBe('42');
});

// The parameter is decoded to '42/../users' before the check, so it no longer consists of digits
// only.
test.each(['vtapp://public/accept?booking_id=42%2F..%2Fusers', 'vtapp://public/accept/latest'])(
  'finds no valid booking id in the link %s',
  (text) => {
    expect(bookingIdOf(parseLink(text)!)).toBeUndefined();
  },
);
