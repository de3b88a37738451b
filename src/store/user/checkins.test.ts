import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { message, run, session, user } from './testing/userSession';

const { actions } = userModule;

const ownBooking = () =>
  session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;

test('saves a check-in with the current position, and deletes it', async () => {
  const booking = ownBooking();
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  const { translator_data } = user().userDetails!;
  expect(session.requestLines()).toEqual([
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
  const booking = ownBooking();
  session.server.dropResponses('/coordinates', 1);
  await run(actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true }));
  expect(message()).toBe('success: Success');
  session.server.dropResponses('DELETE', 1);
  await run(actions.deleteCheckin({ location_id: session.server.data.checkins[0].id }));
  expect(message()).toBe('success: Success');
});

test.each([
  ['saves no second check-in when an unconfirmed one is repeated a few metres away', 0.0003, 1],
  ['saves a second check-in when an unconfirmed one is repeated at another place', 0.1, 2],
])('%s', async (_title, degrees, count) => {
  const checkIn = actions.saveCurrentCoordinates({ booking_id: ownBooking().id, manualSave: true });
  const { checkins } = session.server.data;
  const before = checkins.length;
  let firstAttempt: Promise<void> | undefined;
  await session.sendWithLostResponse(/coordinates/, () => void (firstAttempt = run(checkIn)));
  await firstAttempt;
  expect(message()).toContain('warning');
  session.server.clearFaults();

  const position = mockDevice.location.position!;
  mockDevice.location.position = { ...position, latitude: position.latitude + degrees };
  await run(checkIn);
  mockDevice.location.position = position;
  expect(message()).toBe('success: Success');
  expect(checkins.length - before).toBe(count);
});

test.each([
  ['is rejected', '/coordinates', 422, 1],
  ['fails', '/coordinates', 500, 1],
  ['fails like the list of earlier ones', /coordinates|translator_locations/, 500, 2],
])(
  'reports a failure when a second check-in at the same place %s',
  async (_, path, status, times) => {
    const booking = ownBooking();
    const checkIn = actions.saveCurrentCoordinates({ booking_id: booking.id, manualSave: true });
    await run(checkIn);
    expect(message()).toBe('success: Success');
    session.server.fail(path, status, { message: 'Not now' }, times);
    await run(checkIn);
    expect(message()).toMatch(/^warning: Not now/);
    const before = session.server.data.checkins.length;
    await run(checkIn);
    expect(message()).toBe('success: Success');
    expect(session.server.data.checkins).toHaveLength(before + 1);
  },
);

test.each([
  ['can’t list the earlier ones', () => session.server.fail(/GET .*translator_locations/, 500)],
  [
    'leaves out an empty list',
    () => session.server.respond(/GET .*translator_locations/, { data: {} }),
  ],
])('saves a check-in although the server %s', async (_, disturb) => {
  disturb();
  const { id } = ownBooking();
  await run(actions.saveCurrentCoordinates({ booking_id: id, manualSave: true }));
  expect(message()).toBe('success: Success');
  expect(session.server.data.checkins).toContainEqual(expect.objectContaining({ booking_id: id }));
});

test('shows a message if a check-in can’t find the interpreter’s position', async () => {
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
