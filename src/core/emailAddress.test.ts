/*
 * Checks `isEmailAddress` with well-formed and malformed addresses.
 */
import { isEmailAddress } from './emailAddress';

test.each(['karin@example.com', 'k.e+x@mail.example.xx'])(
  'accepts the e-mail address "%s"',
  (text) => expect(isEmailAddress(text)).toBe(true),
);

// In order: no dot in the domain, nothing after the dot, nothing before it, no @, and two of them.
test.each([
  'karin@example',
  'karin@example.',
  'karin@.com',
  'karin example.com',
  'a@b@example.com',
])('rejects the e-mail address "%s"', (text) => expect(isEmailAddress(text)).toBe(false));
