/*
 * Sets up a signed-in session with the call overlay and the bookings for tests, and gives them
 * helpers to place orders, pass time and change bookings on the fake server. A test usually places
 * an order, changes the record from `findBooking`, and then calls `notify` or `passSeconds` so
 * that the app fetches the change. Importing the module also registers its hooks.
 */
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { plugInButtons } from '@/core/modalButtons';
import { sipLine } from '@/platform/testing/sip';
import { bookings } from '../../bookings';
import { setUpSession, until } from '../../testing/session';
import { languageLine, STEPS } from '..';

const { actions } = languageLine;
export const session = setUpSession({ modules: [languageLine, bookings] });
export const line = () => session.store.getState().languageLine;
const loadedBookings = () =>
  session.store.getState().bookings.myEmergencyBookings.map(({ id }) => id);
export const dispatch = (action: Parameters<typeof session.store.dispatch>[0]) =>
  session.store.dispatch(action);

export const form = {
  type: 'phone',
  from_language_id: 3,
  to_language_id: 72,
  date: '2030-01-01',
  time: '10:00:00',
  duration: 30,
  is_immediate: true,
} as const;

/** Places an immediate order, and waits for the response. Returns the new booking. */
export const order = async (more: object = {}) => {
  // The worker calls this in a `finally`, so it marks the end of the order and not its success.
  const onFinish = jest.fn();
  dispatch(actions.startConfirmBooking({ ...form, ...more, onFinish }));
  expect(line()).toMatchObject({ isOpenModal: true, step: STEPS.CONFIRMING_BOOKING });
  await until(() => onFinish.mock.calls.length);
  return line().bookingInfo!;
};

/**
 * Runs the timers that are due at once, but responses still need an `await` afterwards.
 */
export const passSeconds = (seconds: number) => jest.advanceTimersByTime(seconds * 1000);
export const partnerRequests = () =>
  session.requestLines('-partner').map((request) => request.split('/').at(-1));

/**
 * Returns a function: the failure is set up only when that is called.
 */
export const reject = (status: number, body: unknown) => () =>
  session.server.fail('POST /api/v3/core/bookings', status, body);

// The functions listed here stay real, so promises and responses can proceed while the countdown
// stands still.
beforeAll(() =>
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] }),
);
beforeEach(async () => {
  jest.clearAllTimers();
  sipLine.reset();
  Config.SIP_SOCKET_PATH = 'wss://line.example';
  plugInButtons((buttons) => buttons as never);
  await session.signIn(101);
  dispatch(bookings.actions.getMyBooking());
  await until(() => loadedBookings().length);
  dispatch(actions.setCallPermission(true));
});

export const SAMIRA = 201;
/**
 * Gives the server's own record, not a copy: changing it changes what the app fetches next.
 */
export const findBooking = (id: number) =>
  session.server.data.bookings.find((each) => each.id === id)!;
export const notify = (id: number) =>
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking: { id } });
