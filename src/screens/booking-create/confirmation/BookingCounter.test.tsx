import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { Booking } from '@/store/bookings/records';
import '@/store/testing/fastTimers';
import type { Booking as SavedBooking } from '../../../../dev-server/seed/booking';
import { createEventHandler } from '@/store/socketio/events';
import { setUpSession, until } from '@/store/testing/session';
import { BookingCounter } from './BookingCounter';

const session = setUpSession();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();

beforeEach(async () => {
  alert.mockClear();
  await session.signIn(101);
});
afterEach(() => {
  // Close the messages: while one is open, the app doesn't show another about an expired booking.
  for (const [, , , dismiss] of alert.mock.calls) dismiss?.();
  jest.useRealTimers();
});

const after = (seconds: number) => dayjs().add(seconds, 'seconds').format('YYYY-MM-DD HH:mm:ss');
const openCounter = async (seconds = 600, prepare = (_ordered: SavedBooking) => {}) => {
  const due = after(seconds);
  const saved = session.addBooking({ is_immediate: true, due });
  const booking = { id: saved.id, due, language_name: 'Arabiska' } as Booking;
  prepare(saved);
  app.scenes.push({ key: 'subEmergencyBooking' }, { key: 'bookingCounter', params: { booking } });
  await render(<BookingCounter booking={booking} />, session.store);
  return saved;
};
/** Waits until the screen has fetched the booking. */
const waitForRequests = ({ id }: SavedBooking, times = 1) =>
  act(() => until(() => session.requestLines(`/bookings/${id}`).length >= times));
const accepted = { status_id: 2, translator_id: 201 };
const notifyAccepted = (id: number) =>
  act(() => EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking: { id } }));
const receive = createEventHandler({ isCustomer: true, isTranslator: false });
const waitForAlert = () => act(() => until(() => alert.mock.calls.length));
const isCounting = () => screen.queryByRole('timer') !== null;

test('ends the wait when an interpreter accepts this booking, and shows their name', async () => {
  const saved = await openCounter();
  await waitForRequests(saved);
  await notifyAccepted(saved.id + 1);
  await act(() => EventBus.emit('turnOffCounter', saved.id + 1));
  expect(isCounting()).toBe(true);

  Object.assign(saved, accepted);
  await notifyAccepted(saved.id);
  await waitForAlert();
  expect(alert.mock.calls).toEqual([
    [get('BOOKING_ACCEPTED'), 'Samira Haddad', [{ text: get('OK') }]],
  ]);
  expect(isCounting()).toBe(false);
  await fireEvent.press(screen.getByRole('button', { name: get('OK') }));
  expect(app.scenes.map(({ key }) => key)).toEqual(['subEmergencyBooking', 'bookingDetails']);
});

test.each([
  ['no interpreter has accepted', {}, 'APP_NAME'],
  ['an interpreter has accepted, but the event was lost', accepted, 'BOOKING_ACCEPTED'],
  ['the call is already over', { status_id: 4, translator_id: 201 }, 'BOOKING_ACCEPTED'],
])('shows one alert when the countdown ends and %s', async (_outcome, changes, title) => {
  Object.assign(await openCounter(1), changes);
  await waitForAlert();
  expect(alert.mock.calls.map(([first]) => first)).toEqual([get(title)]);
});

test.each([
  ['before', 600],
  ['after', 1],
])(
  'shows one message if the event about the expired booking arrives %s the countdown ends',
  async (_when, seconds) => {
    const saved = await openCounter(seconds);
    await waitForRequests(saved);
    saved.status_id = 8;
    if (seconds === 1) await waitForAlert();
    const requests = session.requestLines(`/bookings/${saved.id}`).length;
    await act(() => receive('booking.expired', { booking: { id: saved.id } }));
    await notifyAccepted(saved.id);
    await waitForRequests(saved, requests + 1);
    expect(alert.mock.calls.map(([, text]) => text)).toEqual([get('BOOKING_EXPIRED')]);
    const [[, , [ok] = []]] = alert.mock.calls;
    await act(() => ok.onPress!());
    expect(app.scenes.map(({ key }) => key)).toEqual(['subEmergencyBooking', 'customerMyBooking']);
  },
);

const notifyWithoutBooking = () => act(() => EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {}));

/**
 * When the interpreter accepts. `notify` sends the realtime event that makes the app load the
 * booking.
 */
const moments = {
  'before the screen opens': { secondsLeft: 600, isOpen: false },
  'during the countdown': { secondsLeft: 600, isOpen: true, notify: notifyAccepted },
  'during the countdown, with an event that names no booking,': {
    secondsLeft: 600,
    isOpen: true,
    notify: notifyWithoutBooking,
  },
  'as the countdown ends': { secondsLeft: 1, isOpen: true },
};

/** Each function makes the next request for the booking fail, respond late or return old data. */
const problems = {
  'gets a late response': (request: RegExp) => {
    const release = session.server.hold(request);
    setTimeout(release, 3000);
  },
  'fails once': (request: RegExp) => session.server.fail(request, 500, {}, 1),
  'gets an outdated response': (request: RegExp, { id }: SavedBooking) =>
    session.server.respond(request, { data: { booking: { id, status_id: 1 } } }, 1),
};

const keysOf = <Key extends string>(table: Record<Key, unknown>) => Object.keys(table) as Key[];

test.each(
  keysOf(moments).flatMap((when) => keysOf(problems).map((problem) => [when, problem] as const)),
)('shows an interpreter who accepts %s even if a request %s', async (when, problem) => {
  const { secondsLeft, isOpen, notify } = { notify: undefined, ...moments[when] };
  const accept = (saved: SavedBooking) => {
    problems[problem](new RegExp(`GET .*/bookings/${saved.id}\\?`), saved);
    Object.assign(saved, accepted);
  };
  const saved = await openCounter(secondsLeft, (ordered) => {
    // On the server, `due` is the end of the search, ten minutes after the order. The app's
    // countdown can end earlier.
    ordered.due = after(600);
    if (!isOpen) accept(ordered);
  });
  if (isOpen) {
    await waitForRequests(saved);
    accept(saved);
    await notify?.(saved.id);
  }
  await waitForAlert();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
  expect(screen.queryByText(get('FIND_INTERPRETER'))).toBeNull();
});

test('reports the result of the interpreter search only once the server has answered', async () => {
  const saved = await openCounter(1);
  session.server.fail(`/bookings/${saved.id}`, 0, '', 3);
  Object.assign(saved, accepted);
  await screen.findByText(get('NETWORK_ERROR'));
  expect([alert.mock.calls, screen.queryByText(get('BOOKING_EXPIRED'))]).toEqual([[], null]);
  await waitForAlert();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
});

test("keeps searching for an interpreter if only the device's clock says that time is up", async () => {
  const saved = await openCounter(1);
  saved.due = after(600);
  await waitForRequests(saved, 4);
  expect([alert.mock.calls, screen.queryByText(get('BOOKING_EXPIRED'))]).toEqual([[], null]);
  Object.assign(saved, accepted);
  await waitForAlert();
  expect(alert.mock.calls.map(([title]) => title)).toEqual([get('BOOKING_ACCEPTED')]);
});

test('replaces the message “expired” when an interpreter accepts the booking after all', async () => {
  const saved = await openCounter(1);
  await waitForAlert();
  screen.getByText(get('BOOKING_EXPIRED'));
  Object.assign(saved, accepted);
  await notifyAccepted(saved.id);
  await screen.findByText(/Samira Haddad/);
  expect(screen.queryByText(get('BOOKING_EXPIRED'))).toBeNull();
});

test.each([
  ['shows a cancellation that follows the acceptance', { status_id: 5 }, 'BOOKING_CANCELLED'],
  [
    'searches again if the interpreter withdraws',
    { status_id: 1, translator_id: null },
    'FIND_INTERPRETER',
  ],
] as const)('%s', async (_outcome, changes, text) => {
  const saved = await openCounter();
  Object.assign(saved, accepted);
  await notifyAccepted(saved.id);
  await waitForAlert();
  Object.assign(saved, changes);
  await screen.findByText(get(text));
  expect(screen.queryByText(get('BOOKING_ACCEPTED'))).toBeNull();
});

test('shows only the time that is left when the interpreter withdraws', async () => {
  const realTimers = ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const;
  jest.useFakeTimers({
    doNotFake: [...realTimers, 'setImmediate', 'nextTick', 'queueMicrotask', 'performance'],
  });
  const saved = await openCounter();
  Object.assign(saved, accepted);
  await notifyAccepted(saved.id);
  await waitForAlert();
  jest.setSystemTime(Date.now() + 4 * 60_000);
  Object.assign(saved, { status_id: 1, translator_id: null });
  expect(await screen.findByRole('timer')).toHaveTextContent(/^0[56]:/);
});

test.each([
  ['as soon as the server reports it', 600],
  ['at the end of the countdown if the server hasn’t reported it', 1],
])('shows that a colleague has cancelled the booking %s', async (_when, seconds) => {
  const saved = await openCounter(seconds);
  saved.status_id = 5;
  if (seconds > 1) await act(() => receive('booking.cancelled', { booking: { id: saved.id } }));
  await waitForAlert();
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([get('BOOKING_CANCELLED')]);
  screen.getByText(get('BOOKING_CANCELLED'));
  expect(isCounting()).toBe(false);
});

test('leaves the screen only when the cancellation has succeeded', async () => {
  const saved = await openCounter();
  const cancel = async () => {
    await fireEvent.press(screen.getByRole('button', { name: get('CANCEL') }));
    const [, question, answers] = alert.mock.lastCall!;
    expect(question).toContain(get('CANCEL_BOOKING_CONFIRMATION'));
    await act(async () => {
      answers!.at(-1)!.onPress!();
      await until(() => app.scenes.at(-1)!.key === 'notificationModal');
    });
    return app.scenes.map(({ key }) => key);
  };
  mockDevice.connected = false;
  expect(await cancel()).toEqual(['subEmergencyBooking', 'bookingCounter', 'notificationModal']);
  expect(saved.status_id).toBe(1);

  mockDevice.connected = true;
  app.scenes.pop();
  expect(await cancel()).toEqual(['subEmergencyBooking', 'customerMyBooking', 'notificationModal']);
  expect(saved.status_id).toBe(5);
});
