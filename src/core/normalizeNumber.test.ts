/*
 * Checks how typed numbers become text that `Number` can read, and that invalid input stays
 * invalid.
 */
import { normalizeNumber } from './normalizeNumber';

test.each([
  ['12', '12'],
  ['1,25', '1.25'],
  ['12.50', '12.50'],
  ['1 234', '1234'],
  [' 1\u00a0250,50 ', '1250.50'],
  ['1.200', '1200'],
  ['1,200', '1200'],
  ['1.234,5', '1234.5'],
  ['1,234.50', '1234.50'],
  ['1.234.567', '1234567'],
  // A number that starts with 0 has no thousands separators: the comma is a decimal point.
  ['0,500', '0.500'],
  ['1234,567', '1234.567'],
  ['1.2345', '1.2345'],
])('reads the typed number "%s" as %s', (typed, expected) => {
  expect(normalizeNumber(typed)).toBe(expected);
});

// The option only affects a single separator before exactly three digits. "1.234,567" has two
// separators, so its point still separates thousands.
test.each([
  ['8.347', '8.347'],
  ['8,347', '8.347'],
  ['1.234,567', '1234.567'],
])('reads the number "%s" as %s if three decimals are allowed', (typed, expected) => {
  expect(normalizeNumber(typed, { hasThreeDecimals: true })).toBe(expected);
});

test.each(['1.23.4', '1,2,3', '1.234.56', 'ten', '12 kr'])(
  'does not turn "%s" into a number',
  (typed) => {
    // Only the first comma is replaced: "1,2,3" becomes "1.2,3", which `Number` rejects.
    expect(Number(normalizeNumber(typed))).toBeNaN();
  },
);
