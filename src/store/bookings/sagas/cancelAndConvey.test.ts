import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import * as calls from '@/platform/dialer';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../../testing/session';
import type { Booking } from '../records';
import {
  actions,
  countNew,
  createRequest,
  latestBookings,
  order,
  session,
  createFile,
  state,
  takeMessage,
} from './testing/customer';

const showAlert = jest.spyOn(alerts, 'showAlert').mockImplementation();
const callNow = jest.spyOn(calls, 'callNow').mockResolvedValue(undefined as never);

const alert = async () => {
  await until(() => showAlert.mock.calls.length);
  const [title, message, buttons = []] = showAlert.mock.calls.pop()!;
  const press = (answer: string) => buttons.find((each) => each.text === answer)!.onPress?.();
  const escape = buttons.find(({ style }) => style === 'cancel')?.text;
  return { text: [title, message].filter(Boolean).join('\n'), press, escape };
};

const { to_language_id: _, ...meeting } = order();
const stored = { id: 1, name: 'Kallelse.pdf', path: 'files/kallelse' };
const message = {
  ...meeting,
  type: 'convey',
  duration: 30,
  convey: { message: 'Tiden är avbokad', phone: '0701740605' },
} as const;

let booking: ReturnType<typeof session.addBooking>;
const isCancelled = () => booking.status_id === 5;
const send = (data: object = message) =>
  session.store.dispatch(
    actions.cancelBookingAndCreateConvey({
      newBooking: { booking_id: booking.id, data: data as typeof message, formType: 'convey' },
      currentBooking: { id: booking.id, due: booking.due } as Booking,
    }),
  );
const isIdle = () => !state().isConveyBookingLoading;

beforeEach(() => {
  showAlert.mockClear();
  booking = session.addBooking({ customer_id: 101, due: `${order().date} 08:00:00` });
});

test('checks the new message before it cancels the meeting and orders the message', async () => {
  const flags: boolean[] = [];
  session.store.subscribe(() => flags.push(state().isConveyBookingLoading));
  const added = countNew();
  for (const _tap of [1, 2]) send({ ...message, convey_files: [stored, createFile('letter.txt')] });
  await until(() => state().showConveyNextSheet);
  expect([added(), isCancelled(), isIdle()]).toEqual([1, true, true]);
  expect(flags.join().match(/true,false/g)).toHaveLength(1);
  const [created] = latestBookings();
  expect(created.convey!.files).toMatchObject([
    { name: 'Kallelse.pdf' },
    { name: 'attachment', extension: 'txt' },
  ]);
  expect(state().bookingDetails!.id).toBe(created.id);
  const steps = session.requestLines('POST').flatMap((each) => /bookings.*/.exec(each) ?? []);
  expect(steps).toEqual([
    expect.stringContaining('/validate'),
    `bookings/${booking.id}/cancel`,
    'bookings',
  ]);
});

test.each([
  ['NO', 0],
  ['YES', 1],
])(
  'asks before it orders a message if a similar booking exists (answer: %s)',
  async (answer, count) => {
    session.addBooking({
      customer_id: 101,
      from_language_id: 3,
      due: `${message.date} ${message.time}`,
    });
    const added = countNew();
    send();
    const { press } = await alert();
    expect([isCancelled(), isIdle()]).toEqual([false, false]);
    press(get(answer));
    await until(isIdle);
    expect([isCancelled(), added()]).toEqual([count === 1, count]);
  },
);

test('cancels a moved meeting only after the customer has seen its new time', async () => {
  const currentBooking = { id: booking.id, due: booking.due } as Booking;
  booking.due = `${order().date} 16:00:00`;
  const cancel = () =>
    session.store.dispatch(
      actions.cancelBookingAndCreateConvey({ newBooking: { data: message }, currentBooking }),
    );
  cancel();
  expect((await alert()).text).toContain('16:00');
  expect([isCancelled(), isIdle()]).toEqual([false, true]);
  cancel();
  await until(() => state().showConveyNextSheet);
  expect(isCancelled()).toBe(true);
});

test.each([
  ['the validation of the message', '/validate'],
  ['the cancellation', '/cancel'],
])('keeps the meeting if %s fails, and cancels it at the next attempt', async (_step, path) => {
  const added = countNew();
  session.server.fail(path, 0, '', 1);
  send();
  expect((await alert()).text).toBe(get('NETWORK_ERROR'));
  expect([isCancelled(), added(), isIdle()]).toEqual([false, 0, true]);
  send();
  await until(() => state().showConveyNextSheet);
  expect([isCancelled(), added()]).toEqual([true, 1]);
});

test('says that the meeting was not cancelled when the device is offline', async () => {
  // Use a new id: the app remembers by id which meetings it has cancelled.
  booking = session.addBooking({ id: 7101, customer_id: 101 });
  mockDevice.connected = false;
  send();
  const { text } = await alert();
  mockDevice.connected = true;
  expect(text).toBe(get('INTERNET_PROBLEM_CANCEL_BOOKING'));
  expect(isCancelled()).toBe(false);
});

test('reports the cancelled meeting and the failed message, and retries only the message', async () => {
  session.server.fail(/POST .*\/core\/bookings$/, 0, '', 1);
  send();
  expect((await alert()).text.split(/\n+/)).toEqual([
    get('BOOKING_CANCELLED'),
    get('MESSAGE_UNCONFIRMED'),
    get('NETWORK_ERROR'),
  ]);
  expect([isCancelled(), isIdle(), state().showConveyNextSheet]).toEqual([true, true, false]);
  await session.store.waitForAction('BOOKING_GET_MY_BOOKING');
  send();
  await until(() => state().showConveyNextSheet);
  expect(session.requestLines('/cancel')).toHaveLength(1);
});

test('reopens the message after the next sign-in if the session ended before it was ordered', async () => {
  const release = session.server.hold(createRequest);
  send();
  await until(() => session.server.requests(createRequest).length);
  session.server.data.tokens.clear();
  release();
  expect(await takeMessage()).toMatchObject({ label: 'Please signin again' });
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  expect([isCancelled(), showAlert.mock.calls]).toEqual([true, []]);

  const openedBy = async (user: number) => {
    app.reset();
    await session.signIn(user);
    session.store.dispatch({ type: 'SOCKETIO_INIT' });
    return app.scenes;
  };
  expect(await openedBy(102)).toEqual([]);
  const params = { booking: { id: booking.id }, isMessageUnsent: true };
  expect(await openedBy(101)).toMatchObject([{ key: 'bookingDetails', params }]);
  expect((await alert()).text).toBe(get('MESSAGE_UNCONFIRMED'));
  send();
  await until(() => state().showConveyNextSheet);
  expect(await openedBy(101)).toEqual([]);
});

test('asks before it repeats a message order after a lost response, even at another time', async () => {
  const added = countNew();
  session.server.dropResponses(/POST .*\/core\/bookings$/, 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  send();
  expect((await alert()).text).toContain(get('NETWORK_ERROR'));
  await until(isIdle);
  send({ ...message, time: '10:17:00' });
  const { text, press } = await alert();
  expect(text).toContain(String(latestBookings()[0].id));
  press(get('NO'));
  await until(isIdle);
  expect(added()).toBe(1);
  // The message is ordered: the form doesn't open again after the next sign-in.
  session.store.dispatch({ type: 'SOCKETIO_INIT' });
  expect(app.scenes).toEqual([]);
});

test('shows that a colleague has cancelled the meeting instead of ordering a message', async () => {
  // Use a new id: the app remembers the meetings that it has cancelled itself, and this one must
  // look cancelled by a colleague.
  booking = session.addBooking({ id: 7100, customer_id: 101 });
  const added = countNew();
  session.server.advance(booking.id, 'cancelled');
  send();
  expect((await alert()).text).toContain(get('BOOKING_CANCELLED'));
  await until(isIdle);
  expect(added()).toBe(0);
  send();
  await until(() => state().showConveyNextSheet);
  expect(added()).toBe(1);
});

test('orders no message while the app can’t check whether a colleague has cancelled the meeting', async () => {
  // Use a new id: the app remembers by id which meetings it has cancelled.
  booking = session.addBooking({ id: 7102, customer_id: 101 });
  const added = countNew();
  session.server.fail(`/bookings/${booking.id}?`, 500, { message: 'Not now' });
  for (const _attempt of [1, 2]) {
    send();
    expect((await alert()).text).toBe('Not now');
    await until(isIdle);
  }
  expect([isCancelled(), added()]).toEqual([false, 0]);
});

test('keeps the meeting if its replacement message lacks a field that the contract requires', async () => {
  await session.signIn(103);
  booking = session.addBooking({ customer_id: 103, due: `${order().date} 08:00:00` });
  send({ ...message, reference: '4B' });
  expect((await alert()).text).toBe(`${get('STILL_MISSING')}: Klass`);
  expect([isCancelled(), isIdle()]).toEqual([false, true]);
  send({ ...message, reference: '4B', additional_field: '7C' });
  await until(() => state().showConveyNextSheet);
  expect(isCancelled()).toBe(true);
});

test('orders no message if it is too late to cancel the meeting, and offers to call the agency', async () => {
  const soon = new Date(Date.now() + 3 * 3_600_000);
  Object.assign(booking, {
    status_id: 2,
    translator_id: 201,
    due: soon.toLocaleString('sv').slice(0, 19),
  });
  Config.SMSNUMBER = '0313900605';
  const added = countNew();
  send();
  const { text, press, escape } = await alert();
  expect(text).toContain('inom 24 timmar');
  expect(escape).toBe(get('OK'));
  press(get('CALL_NOW'));
  await until(() => callNow.mock.calls.length);
  expect(callNow).toHaveBeenCalledWith('0313900605');
  expect([added(), isIdle(), booking.status_id]).toEqual([0, true, 2]);
});

test('shows a translated error if the time of the message is in the past', async () => {
  send({ ...message, date: '2020-01-01' });
  expect((await alert()).text).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
  expect([isCancelled(), isIdle()]).toEqual([false, true]);
});
