/*
 * Plays one booking through from order to report on two devices that share one development server,
 * a customer's and an interpreter's. Each step is dispatched on one phone or made by the server,
 * and is then awaited in the lists of the phones before the next one builds on it.
 */
import { startDevServer, type DevServer } from '../../../../dev-server';
import { daysFromToday, stamp } from '../../../../dev-server/clock';
import { openDevice } from '../../testing/openDevice';
import type { Booking } from '../records';

type Phone = Awaited<ReturnType<typeof openDevice>>;

let server: DevServer;
/**
 * Filled by the test and read by the clean-up, which therefore also works when a device failed to
 * open.
 */
const phones: Phone[] = [];
beforeAll(async () => {
  server = await startDevServer();
});
afterAll(async () => {
  // Their channels would be opened again for ever.
  for (const { store } of phones) store.dispatch({ type: 'ACCOUNT_LEFT' });
  // `emit` tells whether an account can still be reached; the server stops once neither can.
  await phones[0]?.until(() => !server.emit(KARIN, 'ping') && !server.emit(SAMIRA, 'ping'));
  await server.stop();
});

/**
 * The hook above may use these, as it runs only after the whole module has been evaluated.
 */
const [KARIN, SAMIRA] = [101, 201];

const lists = ({ store }: Phone) => {
  const { myBookings, potentialBookings, historyBookings } = store.getState().bookings;
  return {
    mine: myBookings.normal,
    offered: potentialBookings.normal,
    over: historyBookings.data.bookings,
  };
};

/** Waits until the booking stands in that list of the phone. */
const shows = (phone: Phone, list: keyof ReturnType<typeof lists>, id: number, status?: string) =>
  phone.until((): Booking | undefined =>
    lists(phone)[list].find(
      (booking) => booking.id === id && (!status || booking.status?.code === status),
    ),
  );

test('one orders, the other accepts, works and reports, and both phones tell the same story', async () => {
  // Opened one after the other, since the next line takes them by their place.
  for (const id of [KARIN, SAMIRA]) phones.push(await openDevice(server, id));
  const [karin, samira] = phones;
  const { until } = karin;
  // Both must be reachable before the order is placed, as the offer comes to the second phone from
  // the server alone.
  await until(() => server.emit(KARIN, 'ping') && server.emit(SAMIRA, 'ping'));

  karin.app.scenes.push({ key: 'bookingConfirmation' });
  karin.store.dispatch(
    karin.actions.createBooking({
      type: 'phone',
      is_immediate: 0,
      from_language_id: 3,
      to_language_id: 72,
      date: stamp(daysFromToday(4, '00:00')).slice(0, 10),
      time: '10:15:00',
      duration: 45,
    }),
  );
  await until(() => karin.app.scenes[0]?.key === 'bookingDetails');
  const { id } = karin.app.scenes[0].params!.booking;
  await shows(karin, 'mine', id, 'pending');

  // Nobody tells Samira's phone but the back-end.
  const offer = await shows(samira, 'offered', id);
  samira.store.dispatch(samira.actions.acceptIfFree(offer!));
  await shows(samira, 'mine', id, 'assigned');
  expect((await shows(karin, 'mine', id, 'assigned'))!.assigned_translator!.name).toBe(
    'Samira Haddad',
  );
  expect(lists(samira).offered.map((each) => each.id)).not.toContain(id);

  server.advance(id, 'started');
  await shows(karin, 'mine', id, 'started');
  const booking = (await shows(samira, 'mine', id, 'started'))!;
  // 50 minutes where 45 were ordered, so that the history can't pass by showing the ordered
  // duration.
  const report = { session_time: '00:50:00', break_minutes: null, comment: '' };
  samira.store.dispatch(samira.actions.endSession({ booking, bookingId: id, ...report }));
  for (const session of phones) {
    // Both phones have to drop the booking from the open list before the history is asked for,
    // also the one that reported nothing.
    await until(() => !lists(session).mine.some((each) => each.id === id));
    session.store.dispatch(session.actions.getHistory());
    const over = await shows(session, 'over', id, 'completed');
    expect(over!.session_time).toBe(report.session_time);
    const told = ({ params }: Phone['app']['scenes'][number]) => params?.notificationType;
    await until(() => session.app.scenes.some(told));
    // Scenes without a type are filtered out; what is left must be a single success on each phone,
    // so a second message or a warning fails the test.
    expect(session.app.scenes.map(told).filter(Boolean)).toEqual(['success']);
  }
});
