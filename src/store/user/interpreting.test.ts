import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { message, run, session, user } from './testing/userSession';
import { meanRating } from './interpreting';
import { user as userModule } from '.';

const { actions } = userModule;

test('an interpreter checks in where they are, and takes it back', async () => {
  const booking = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  const { translator_data } = user().userDetails!;
  expect(session.requestLines()).toEqual([
    // An earlier one from the same spot isn't this one.
    `GET /core/translator_locations/${translator_data!.id}`,
    `POST /core/bookings/${booking.id}/translators/${translator_data!.id}/coordinates`,
  ]);
  expect(message()).toBe('success: Success');

  await run(actions.getPreviousCheckins(), 'isFetching');
  const [checkin] = user().previousCheckins;
  const { latitude, longitude } = mockDevice.location.position!;
  expect(checkin.coordinates).toBe(`${latitude},${longitude}`);
  await run(actions.deleteCheckin({ location_id: checkin.id }));
  await until(() => !user().previousCheckins.some(({ id }) => id === checkin.id));
});

test('a check-in is made, and taken back, also when the answer is lost', async () => {
  const booking = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  session.server.dropResponses('/coordinates', 1);
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  expect(message()).toBe('success: Success');
  session.server.dropResponses('DELETE', 1);
  await run(actions.deleteCheckin({ location_id: session.server.data.checkins[0].id }));
  expect(message()).toBe('success: Success');
});

test.each([
  ['is refused', '/coordinates', 422],
  ['fails', '/coordinates', 500],
  ['isn’t sent, as the earlier ones can’t be loaded', 'GET /api/v3/core/translator_locations', 500],
])('a second check-in from the same spot that %s isn’t the first', async (_, path, status) => {
  const booking = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  const checkIn = actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true });
  await run(checkIn);
  expect(message()).toBe('success: Success');
  session.server.fail(path, status, { message: 'Not now' }, 1);
  await run(checkIn);
  expect(message()).toBe('warning: Not now');
  const before = session.server.data.checkins.length;
  await run(checkIn);
  expect(message()).toBe('success: Success');
  expect(session.server.data.checkins).toHaveLength(before + 1);
});

test('a check-in without a position says what to look for', async () => {
  mockDevice.location.permission = null;
  await run(actions.saveCurrentCoordinates({ booking_id: 1, manualSave: true }));
  mockDevice.location.permission = 'always';
  expect(message()).toBe(`warning: ${get('POSITION_NOT_FOUND')}`);
});

test('a check-in that the app makes by itself fails without a word', async () => {
  session.server.fail(/./, 500);
  await run(actions.saveCurrentCoordinates({ booking_id: 1 }));
  expect(message()).toBeUndefined();
});

test.each([
  [[5, 4, 4], 4.3],
  [[4, 4, 4, 5], 4.3],
  [[], 0],
])('averages the ratings %j to %d', (ratings, mean) => {
  expect(meanRating(ratings.map((rating) => ({ rating })))).toBe(mean);
});
