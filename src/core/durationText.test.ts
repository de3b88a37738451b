/*
 * Checks `handleDuration` at its edges: whole hours, less than an hour, zero and a fraction.
 */
import { get } from '@/i18n';
import './testing/app';
import { handleDuration } from './durationText';

test.each([
  [90, '1 {hours} 30 {minutes}'],
  [120, '2 {hours}'],
  [45, '45 {minutes}'],
  [0, ''],
  [59.6, '60 {minutes}'],
])('formats %d minutes as "%s"', (minutes, text) => {
  // The units come from the translations, so the test holds in whichever language `get` uses.
  const expected = text.replace('{hours}', get('HOUR2')).replace('{minutes}', get('MIN'));
  expect(handleDuration(minutes)).toBe(expected);
});
