/*
 * Checks that `phoneLink` drops separators, encodes `#` and turns Arabic, Persian and Devanagari
 * digits into Latin ones.
 */
import { phoneLink } from './phoneLink';

test.each([
  ['+46 (0)70-174 06 05', 'tel:+460701740605'],
  ['#31#112', 'tel:%2331%23112'],
  ['٠٧٠١٧٤٠٦٠٥', 'tel:0701740605'],
  ['۰۷۰۱۷۴۰۶۰۵', 'tel:0701740605'],
  ['०७०१७४०६०५', 'tel:0701740605'],
])('converts the phone number %s to the link %s', (number, link) => {
  expect(phoneLink(number)).toBe(link);
});
