import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { message, run, session, user } from './testing/userSession';
import { meanRating } from './interpreting';
import { user as userModule } from '.';

const { actions } = userModule;

const ownProfile = () => session.server.data.people.find(({ id }) => id === 201)!;
const turnOff = async () => {
  ownProfile().translator_data!.available = false;
  await run(actions.getUserDetails(), 'isFetching');
};

test('sets the availability, or shows why that failed', async () => {
  const onFinished = jest.fn();
  const setAvailability = actions.setAvailability({
    availability: { available: true, available_for_hours: '2:00' },
    onFinished,
  });
  await run(setAvailability);
  expect(user().userDetails!.translator_data).toMatchObject({ available: true });
  expect([onFinished.mock.calls.length, message()]).toEqual([1, undefined]);

  session.server.fail('translators/availability', 422, { message: 'Too late' });
  await run(setAvailability);
  expect([onFinished.mock.calls.length, message()]).toEqual([1, 'warning: Too late']);
});

test('reports a failure although another device has set a longer availability', async () => {
  await turnOff();
  Object.assign(ownProfile().translator_data!, {
    available: true,
    available_until: '2030-01-01 10:00:00',
  });
  session.server.fail('translators/availability', 500, { message: 'Not now' });
  const availability = { available: true, available_for_hours: '1:00' };
  await run(actions.setAvailability({ availability }));
  expect(message()).toBe('warning: Not now');
});

test('reports a saved availability as a success even if the profile can’t be reloaded', async () => {
  session.server.fail('GET /api/v3/core/users/profile', 500);
  const onFinished = jest.fn();
  await run(actions.setAvailability({ availability: { available: false }, onFinished }));
  expect(user().userDetails!.translator_data).toMatchObject({ id: 31, available: false });
  expect([onFinished.mock.calls.length, message()]).toEqual([1, undefined]);
});

test('sends the same duration of availability again, although the first request may have arrived', async () => {
  const setAvailability = actions.setAvailability({
    availability: { available: true, available_for_hours: '1:00' },
  });
  await turnOff();
  session.server.dropResponses('translators/availability', 1);
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 2);
  await run(setAvailability);
  expect(message()).toMatch(/^warning/);
  await run(setAvailability);
  expect(session.server.requests('PUT /api/v3/core/translators/availability')).toHaveLength(2);
});

test('saves a check-in with the current position, and deletes it', async () => {
  const booking = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  const { translator_data } = user().userDetails!;
  expect(session.requestLines()).toEqual([
    // Loads the check-ins first, to recognise earlier ones at the same place.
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

test('reports a check-in as saved or deleted when only the response was lost', async () => {
  const booking = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  session.server.dropResponses('/coordinates', 1);
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  expect(message()).toBe('success: Success');
  session.server.dropResponses('DELETE', 1);
  await run(actions.deleteCheckin({ location_id: session.server.data.checkins[0].id }));
  expect(message()).toBe('success: Success');
});

test.each([
  ['is rejected', '/coordinates', 422],
  ['fails', '/coordinates', 500],
  ['can’t be compared with earlier ones', 'GET /api/v3/core/translator_locations', 500],
])('reports a failure when a second check-in at the same place %s', async (_, path, status) => {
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

test('shows a message when the position can’t be found', async () => {
  mockDevice.location.permission = null;
  await run(actions.saveCurrentCoordinates({ booking_id: 1, manualSave: true }));
  mockDevice.location.permission = 'always';
  expect(message()).toBe(`warning: ${get('POSITION_NOT_FOUND')}`);
});

test('shows no message when an automatic check-in fails', async () => {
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
