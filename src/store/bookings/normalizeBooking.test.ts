import { normalizeBooking } from './normalizeBooking';

test('converts the lists of a booking to arrays, but adds no missing lists', () => {
  const booking = { id: 1, type: 'phone', status_id: 1, messages: { id: 2, files: {} } };
  const lists = {
    countries: null,
    translator_levels: {},
    notification_types: { 1: { type: 'sms' } },
  };
  expect(normalizeBooking({ ...booking, ...lists } as never)).toEqual({
    ...booking,
    countries: [],
    translator_levels: [],
    notification_types: [{ type: 'sms' }],
    messages: { id: 2, files: [] },
  });
});

test('turns the status code of a booking into a text', () => {
  const booking = { id: 1, status: { code: 2, name: 'Assigned' } };
  expect(normalizeBooking(booking as never).status).toEqual({ code: '2', name: 'Assigned' });
});
