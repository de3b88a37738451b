/*
 * Checks that digits are separated in numbers but not in dates and times.
 */
import { handleAccesability, splitTextFoVoiceOver } from './screenReaderTexts';

test.each([
  ['Booking 12 of 345', 'Booking 1,2 of 3,4,5'],
  ['#12, 2026-03-01 14:30:00', '#1,2, 2026-03-01 14:30:00'],
  ['#12, 01-03-2026 14:30', '#1,2, 01-03-2026 14:30'],
  ['No booking', 'No booking'],
  [null, ''],
])('formats "%s" as "%s" for screen readers', (text, expected) => {
  expect(handleAccesability(text)).toBe(expected);
});

// Digits of a number are joined by spaces, those of a text by commas. Without a value, and for 0,
// the suffix is left out too.
test.each([
  [45, '4 5!'],
  ['45', '4,5!'],
  [0, ''],
  ['', ''],
  [null, ''],
])('formats %j and the suffix "!" as "%s" for screen readers', (value, expected) => {
  expect(splitTextFoVoiceOver(value, '!')).toBe(expected);
});
