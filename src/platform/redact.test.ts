/*
 * Checks both ways in which `redact` works: patterns replaced within texts, and fields dropped
 * from objects by their name. The text cases include one that must stay unchanged, and a label
 * with quotes inside it, which ends only at `"]`.
 */
import { redact } from './redact';

test.each([
  ['Authorization: Bearer eyJ0.abc-_1', 'Authorization: Bearer …'],
  [
    'GET https://api.example/api/v3/users?token=abc&page=1 failed',
    'GET https://api.example/api/v3/users failed',
  ],
  ['/#/register?step=2&token=abc', '/#/register'],
  ['vtapp://login-as/abc123', 'vtapp://login-as/…'],
  ['https://www.example/password/reset/abc123', 'https://www.example/password/reset/…'],
  ['GET https://api.example/core/verify/abc123', 'GET https://api.example/core/verify/…'],
  ['Unable to open URL: tel:+46701740605', 'Unable to open URL: tel:…'],
  ['div.row[aria-label="Patient, "Anna" Ek"][type="button"] > b', 'div.row[type="button"] > b'],
  ['Accept Booking - Booking#: 42', 'Accept Booking - Booking#: 42'],
])('removes personal data and secrets: "%s" becomes "%s"', (text, redacted) => {
  expect(redact(text)).toBe(redacted);
});

test('removes secret fields at any depth of an object, even of a circular one', () => {
  const request: Record<string, unknown> = {
    url: '/users',
    headers: { Authorization: 'Bearer abc' },
    'http.query': '?key=abc',
    data: [{ password: 'interpret', access_token: 'abc', email: 'a@example.com' }],
  };
  // The copy follows `self` down to the depth limit, where `…` replaces it, so `JSON.stringify`
  // below gets a finite tree.
  request.self = request;
  const redacted = redact(request);
  expect(redacted).toMatchObject({ url: '/users', data: [{ email: 'a@example.com' }] });
  // Searches all levels of the copy at once.
  expect(JSON.stringify(redacted)).not.toMatch(/abc|interpret/);
});
