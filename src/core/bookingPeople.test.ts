import { bookingCustomer } from './bookingPeople';

test.each([
  ['the first of a list', [{ name: 'A' }, { name: 'B' }], { name: 'A' }],
  ['a single record', { name: 'A' }, { name: 'A' }],
  ['null for an empty list', [], null],
  ['null for an empty object', {}, null],
  ['null for a text', 'A', null],
  ['null for a missing field', undefined, null],
])('returns %s as the customer of a booking', (_, customer, expected) => {
  expect(bookingCustomer({ customer: customer as object })).toEqual(expected);
});
