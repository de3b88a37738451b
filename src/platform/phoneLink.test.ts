import { phoneLink } from './phoneLink';

test.each([
  ['+46 (0)70-123 45 67', 'tel:+460701234567'],
  ['#31#112', 'tel:%2331%23112'],
  ['٠٧٠١٢٣٤٥٦٧', 'tel:0701234567'],
  ['۰۷۰۱۲۳۴۵۶۷', 'tel:0701234567'],
  ['०७०१२३४५६७', 'tel:0701234567'],
])('converts the phone number %s to the link %s', (number, link) => {
  expect(phoneLink(number)).toBe(link);
});
