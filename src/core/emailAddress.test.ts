import { isEmailAddress } from './emailAddress';

test.each([
  ['karin@example.com', true],
  ['k.e+x@mail.example.co', true],
  ['karin@example', false],
  ['karin@example.', false],
  ['karin@.com', false],
  ['karin example.com', false],
  ['a@b@example.com', false],
])('isEmailAddress(%s) is %s', (text, isValid) => expect(isEmailAddress(text)).toBe(isValid));
