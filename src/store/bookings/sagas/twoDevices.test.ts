/*
 * Plays one phone booking from order to history on two devices connected to the same development
 * server, one for the customer and one for the interpreter. Both devices are opened first and must
 * be reachable by realtime events before the order is placed, since the offer reaches the
 * interpreter that way. From then on, each step on one side is confirmed by waiting for the
 * booking's new status in the lists of the other or of both. `lists` and `waitForBooking` read the
 * stores directly. At the end, the server is stopped only after both connections are gone.
 */
import { startDevServer, type DevServer } from '../../../../dev-server';
import { daysFromToday, formatDateTime } from '../../../../dev-server/clock';
import { openDevice } from '../../testing/openDevice';
import type { Booking } from '../records';

type Device = Awaited<ReturnType<typeof openDevice>>;

let server: DevServer;
const devices: Device[] = [];
beforeAll(async () => {
  server = await startDevServer();
});
afterAll(async () => {
  // Sign out, or the WebSockets would reconnect forever.
  for (const { store } of devices) store.dispatch({ type: 'ACCOUNT_LEFT' });
  // `emit` is truthy while the user has a connection, so this waits until both have closed. If the
  // test failed before it opened a device, there is nothing to wait for.
  await devices[0]?.until(() => !server.emit(KARIN, 'ping') && !server.emit(SAMIRA, 'ping'));
  await server.stop();
});

const [KARIN, SAMIRA] = [101, 201];

const lists = ({ store }: Device) => {
  const { myBookings, potentialBookings, historyBookings } = store.getState().bookings;
  return {
    mine: myBookings.normal,
    offered: potentialBookings.normal,
    past: historyBookings.data.bookings,
  };
};

/**
 * Without a `status`, the booking's presence in the list is enough. Pass one to avoid matching the
 * entry from before the change.
 */
const waitForBooking = (
  device: Device,
  list: keyof ReturnType<typeof lists>,
  id: number,
  status?: string,
) =>
  device.until((): Booking | undefined =>
    lists(device)[list].find(
      (booking) => booking.id === id && (!status || booking.status?.code === status),
    ),
  );

test('keeps a booking up to date on the devices of the customer and the interpreter', async () => {
  for (const id of [KARIN, SAMIRA]) devices.push(await openDevice(server, id));
  const [karin, samira] = devices;
  const { until } = karin;
  await until(() => server.emit(KARIN, 'ping') && server.emit(SAMIRA, 'ping'));

  karin.app.scenes.push({ key: 'bookingConfirmation' });
  karin.store.dispatch(
    karin.actions.createBooking({
      type: 'phone',
      is_immediate: 0,
      from_language_id: 3,
      to_language_id: 72,
      date: formatDateTime(daysFromToday(4, '00:00')).slice(0, 10),
      time: '10:15:00',
      duration: 45,
    }),
  );
  await until(() => karin.app.scenes[0]?.key === 'bookingDetails');
  const { id } = karin.app.scenes[0].params!.booking;
  await waitForBooking(karin, 'mine', id, 'pending');

  // The offer can only reach Samira through a realtime event: this test doesn't reload her lists.
  const offer = await waitForBooking(samira, 'offered', id);
  // This single action is enough to take the offer: nothing else is dispatched before the booking
  // becomes `assigned`.
  samira.store.dispatch(samira.actions.getBookingsConflictWithBooking(offer!));
  await waitForBooking(samira, 'mine', id, 'assigned');
  expect((await waitForBooking(karin, 'mine', id, 'assigned'))!.assigned_translator!.name).toBe(
    'Samira Haddad',
  );
  expect(lists(samira).offered.map((each) => each.id)).not.toContain(id);

  server.advance(id, 'started');
  await waitForBooking(karin, 'mine', id, 'started');
  const booking = (await waitForBooking(samira, 'mine', id, 'started'))!;
  const report = { session_time: '00:50:00', break_minutes: null, comment: '' };
  samira.store.dispatch(samira.actions.endSession({ booking, bookingId: id, ...report }));
  for (const device of devices) {
    // The booking must leave the current list first; only then is the history loaded, so that the
    // two steps are checked separately.
    await until(() => !lists(device).mine.some((each) => each.id === id));
    device.store.dispatch(device.actions.getHistory());
    const past = await waitForBooking(device, 'past', id, 'completed');
    expect(past!.session_time).toBe(report.session_time);
    const typeOf = ({ params }: Device['app']['scenes'][number]) => params?.notificationType;
    await until(() => device.app.scenes.some(typeOf));
    // Scenes without a notification type are filtered out. Exactly one success may remain on each
    // device, so a message shown twice would fail here.
    expect(device.app.scenes.map(typeOf).filter(Boolean)).toEqual(['success']);
  }
});
