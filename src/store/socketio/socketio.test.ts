import type { NetworkState } from 'expo-network';
import { EventBus } from '@/core/eventBus';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import * as appState from '@/platform/appState';
import { reportNetwork } from '@/platform/testing/network';
import { bookings } from '../bookings';
import { setUpSession, until, untilConnected } from '../testing/session';
import { socketio } from '.';
import { createEventHandler } from './events';
import { RealtimeClient } from './realtimeClient';

jest.mock('@/platform/alert', () => ({
  ...jest.requireActual('@/platform/alert'),
  showAlert: jest.fn(),
}));
const alert = jest.mocked(showAlert);

// These tests only check which booking actions are dispatched. Without their sagas, the actions
// send no requests.
const session = setUpSession({ modules: [socketio, { ...bookings, sagas: [] }] });
const CUSTOMER = 'customer';
const INTERPRETER = 'interpreter';
const ids = { [CUSTOMER]: 101, [INTERPRETER]: 201 };
type Role = keyof typeof ids;

beforeAll(() =>
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] }),
);
afterEach(() => {
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  alert.mockClear();
});

/**
 * Passes a realtime event to the app, and returns the actions that it dispatches for other modules.
 */
const actionsAfter = async (role: Role, name: string, data: object = {}) => {
  await session.signIn(ids[role]);
  const before = session.store.types().length;
  const { isCustomer, isTranslator } = session.store.getState().user;
  createEventHandler({ isCustomer, isTranslator })(name, { action: name, ...data });
  for (let turn = 0; turn < 100; turn += 1) await new Promise((resolve) => setImmediate(resolve));
  return session.store
    .types()
    .slice(before)
    .filter((type) => !/^(USER_SET|SOCKETIO)/.test(type));
};

describe('the channel', () => {
  const emitEvent = () => session.server.emit(ids.interpreter, 'booking.created');
  const waitUntilJoined = () => untilConnected(emitEvent);

  test('receives realtime events until the sign-out', async () => {
    session.store.dispatch(socketio.actions.init());
    session.store.dispatch(socketio.actions.init());
    await waitUntilJoined();
    expect(emitEvent()).toBe(1);
    await session.store.waitForAction('BOOKING_GET_POTENTIAL_BOOKING');
    session.store.dispatch({ type: 'ACCOUNT_LEFT' });
    await until(() => !emitEvent());
  });

  test('reconnects after a lost connection, and reloads bookings and notifications', async () => {
    session.store.dispatch(socketio.actions.init());
    const loads = () => session.store.types().filter((type) => type === 'BOOKING_GET_MY_BOOKING');
    await waitUntilJoined();
    await until(() => loads().length === 1);
    const onAccepted = jest.fn();
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', onAccepted);
    // `reset` closes all connections, as an outage does.
    session.server.reset();
    await session.signIn(ids.interpreter);
    await waitUntilJoined();
    expect(emitEvent()).toBe(1);
    await until(() => loads().length === 2);
    await session.store.waitForAction('BOOKING_GET_PLANNED_BOOKINGS');
    const again = { type: 'GET_NOTIFICATIONS', payload: { again: true } };
    expect(session.store.dispatched.filter(({ type }) => type === again.type)).toEqual([
      again,
      again,
    ]);
    expect(onAccepted).toHaveBeenCalledWith({});
    EventBus.removeListener('notify-channel:BOOKINGS_ACCEPTED', onAccepted);
  });

  let returnToForeground = () => {};
  const stop = jest.fn();
  const watchForeground = () =>
    jest.spyOn(appState, 'onForeground').mockImplementation((listener) => {
      returnToForeground = listener;
      return stop;
    });
  const changeNetwork = () => {
    reportNetwork({ type: 'NONE', isConnected: false } as NetworkState);
    reportNetwork({ type: 'CELLULAR', isConnected: true } as NetworkState);
  };

  test('reloads the data when the user returns to the app, but right afterwards only failed lists', async () => {
    watchForeground();
    session.store.dispatch(socketio.actions.init());
    returnToForeground();
    returnToForeground();
    const loads = [
      'USER_GET_USER_DETAILS',
      'BOOKING_GET_MY_BOOKING',
      'BOOKING_GET_POTENTIAL_BOOKING',
      'BOOKING_GET_PLANNED_BOOKINGS',
      'GET_NOTIFICATIONS',
    ];
    const started = () => session.store.types().filter((type) => loads.includes(type));
    expect(started()).toEqual(loads);
    session.store.dispatch({ type: 'LOAD_FAILED', payload: 'GET_NOTIFICATIONS' });
    returnToForeground();
    expect(started()).toEqual([...loads, 'GET_NOTIFICATIONS']);
    session.store.dispatch({ type: 'ACCOUNT_LEFT' });
    expect(stop).toHaveBeenCalled();
  });

  test.each([
    ['the network returns', changeNetwork],
    ['the user returns to the app', () => returnToForeground()],
  ])('reconnects at once when %s, and soon again if that fails', async (_event, happen) => {
    watchForeground();
    const attempts = jest.spyOn(RealtimeClient.prototype, 'onConnect').mockResolvedValue();
    jest.spyOn(Math, 'random').mockReturnValue(1);
    session.store.dispatch(socketio.actions.init());
    jest.advanceTimersByTime(600_000);
    attempts.mockClear();
    happen();
    expect(attempts).toHaveBeenCalledTimes(1);
    jest.advanceTimersByTime(15_000 + 3_750);
    expect(attempts).toHaveBeenCalledTimes(2);
    jest.restoreAllMocks();
  });

  test('replaces an open connection when the network has changed, but not when the user returns', async () => {
    watchForeground();
    const attempts = jest.spyOn(RealtimeClient.prototype, 'onConnect');
    session.store.dispatch(socketio.actions.init());
    await waitUntilJoined();
    returnToForeground();
    expect(attempts).toHaveBeenCalledTimes(1);
    session.store.dispatched.length = 0;
    changeNetwork();
    expect(attempts).toHaveBeenCalledTimes(2);
    await untilConnected(() => session.store.types().includes('BOOKING_GET_POTENTIAL_BOOKING'));
    jest.restoreAllMocks();
  });

  // A failed attempt to connect ends after 15 seconds. The delays between attempts are 5, 10, 20
  // and then 30 seconds, times 0.5 to 1.5.
  test.each([
    [0.5, [7, 12]],
    [0, [10, 18]],
  ])(
    'reconnects less and less often while the server is down (`Math.random()`: %d)',
    (random, expected) => {
      const attempts = jest.spyOn(RealtimeClient.prototype, 'onConnect').mockResolvedValue();
      jest.spyOn(Math, 'random').mockReturnValue(random);
      const attemptsIn = (minutes: number) => {
        attempts.mockClear();
        jest.advanceTimersByTime(minutes * 60_000);
        return attempts.mock.calls.length;
      };
      session.store.dispatch(socketio.actions.init());
      const [first, second] = [attemptsIn(5), attemptsIn(9)];
      jest.restoreAllMocks();
      expect([first, second]).toEqual(expected);
    },
  );
});

const booking = { id: 5001, status_id: 5, due: '2030-01-01 10:00:00' };
const news = 'GET_NOTIFICATIONS';
const mine = 'BOOKING_GET_MY_BOOKING';
const offers = 'BOOKING_GET_POTENTIAL_BOOKING';
const history = 'BOOKING_GET_BOOKING_HISTORY';
const over = ['BOOKING_GET_NEED_FEEDBACK', history, 'BOOKING_GET_BOOKINGS_TO_REPORT'];
const questions = 'USER_GET_MY_ISSUES';
const profile = 'USER_GET_USER_DETAILS';
const past = 'CALENDAR_SET_HISTORIC_TO_CALENDAR';
const dropEvent = 'UPDATE_CALENDER_EVENTS';
const dropCopy = 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR';

test.each<[string, Role, object, string[]]>([
  ['notification.read.single', CUSTOMER, {}, [news]],
  ['booking.started', INTERPRETER, {}, ['GET_NOTIFICATION']],
  ['booking.accepted', INTERPRETER, { booking }, ['GET_NOTIFICATION']],
  ['booking.accepted', CUSTOMER, { booking }, [mine, 'GET_NOTIFICATION']],
  ['booking.potential', INTERPRETER, {}, [offers]],
  ['booking.potential', CUSTOMER, {}, []],
  [
    'booking.withdrawn',
    CUSTOMER,
    { booking },
    ['GET_NOTIFICATION', mine, ...over, past, dropEvent, dropCopy],
  ],
  ['booking.cancelled', INTERPRETER, { booking }, [news, mine, ...over, past, dropEvent, dropCopy]],
  [
    'booking.not-matching',
    INTERPRETER,
    { booking },
    [news, dropEvent, mine, offers, past, dropCopy],
  ],
  ['booking.updated', CUSTOMER, { booking }, [news, mine, profile, ...over, past, dropCopy]],
  [
    'booking.updated',
    INTERPRETER,
    { booking },
    [news, mine, profile, offers, ...over, past, dropCopy],
  ],
  [
    'booking.updated',
    INTERPRETER,
    { booking: { ...booking, status_id: 4 } },
    [news, mine, profile, offers, ...over, past],
  ],
  [
    'booking.updated',
    INTERPRETER,
    { booking: { ...booking, status_id: 15 } },
    [news, mine, profile, offers, 'BOOKING_GET_PLANNED_BOOKINGS', past, dropCopy],
  ],
  [
    'booking.updated',
    INTERPRETER,
    { booking: { ...booking, status_id: 1 } },
    [news, mine, profile, dropEvent, past, dropCopy],
  ],
  ['booking-issue.events.reminder', INTERPRETER, {}, ['GET_NOTIFICATION', questions]],
  ['survey.created', CUSTOMER, {}, ['GET_NOTIFICATION', profile]],
  ['blog.created', CUSTOMER, {}, ['GET_NOTIFICATION', 'BLOG_GET_URGENT_INFO']],
  ['booking.unheard-of', INTERPRETER, { booking }, []],
])(
  'updates only the affected data when the event "%s" arrives for the %s',
  async (name, user, data, expected) => {
    expect(await actionsAfter(user, name, data)).toEqual(expected);
  },
);

test('loads the offers once when several offers arrive while the list is loading', async () => {
  const setLoading = (payload: boolean) =>
    session.store.dispatch({ type: 'BOOKING_SET_IS_POTENTIAL_FETCHING', payload });
  setLoading(true);
  for (const _offer of [1, 2])
    expect(await actionsAfter(INTERPRETER, 'booking.created')).toEqual([]);
  setLoading(false);
  jest.runOnlyPendingTimers();
  await session.store.waitForAction(offers);
  expect(session.store.types().filter((type) => type === offers)).toHaveLength(1);
});

test('reloads the planned bookings when one of them has started', async () => {
  session.store.dispatch({ type: 'BOOKING_SET_PLANNED_BOOKINGS', bookings: [booking as never] });
  const started = { booking: { ...booking, status_id: 3 } };
  const types = await actionsAfter(INTERPRETER, 'booking.updated', started);
  expect(types).toContain('BOOKING_GET_PLANNED_BOOKINGS');
});

test('retries a list that failed to load, unless the server rejected the request', async () => {
  const countLoads = () => session.store.types().filter((type) => type === offers).length;
  const fail = (isRejected = false) =>
    session.store.dispatch({ type: 'LOAD_FAILED', payload: offers, isRejected });
  fail(true);
  await jest.advanceTimersByTimeAsync(100_000);
  expect(countLoads()).toBe(0);
  fail();
  fail();
  await jest.advanceTimersByTimeAsync(100_000);
  expect(countLoads()).toBe(1);
  fail();
  session.store.dispatch({ type: 'LOAD_SUCCEEDED', payload: offers });
  await jest.advanceTimersByTimeAsync(100_000);
  expect(countLoads()).toBe(1);
});

test('reloads all loaded pages of the news when one of them has failed', async () => {
  session.store.dispatch({ type: 'LOAD_FAILED', payload: 'BLOG_GET_BLOGS' });
  await jest.advanceTimersByTimeAsync(100_000);
  expect(session.store.dispatched).toContainEqual({
    type: 'BLOG_GET_BLOGS',
    payload: { again: true },
  });
});

test('notifies waiting screens when an interpreter accepts a booking', async () => {
  const listener = jest.fn();
  EventBus.on('notify-channel:BOOKINGS_ACCEPTED', listener);
  await actionsAfter(CUSTOMER, 'booking.accepted', { booking });
  expect(listener).toHaveBeenCalledWith({ action: 'booking.accepted', booking });
});

test.each([
  ['opens', 'subHistoricBooking', ['subHistoricBooking', 'customerMyBooking']],
  ["doesn't open", 'tabnotification', ['tabnotification']],
  ["doesn't open", 'jitsi', ['jitsi']],
  ["doesn't open", 'editConveyingService', ['editConveyingService']],
  ["doesn't open", 'selectLanguages', ['selectLanguages']],
])(
  '%s the customer\'s bookings when an interpreter accepts one while the scene "%s" is open',
  async (_what, key, expected) => {
    app.scenes.push({ key });
    await actionsAfter(CUSTOMER, 'booking.accepted', { booking });
    expect(app.scenes.map((scene) => scene.key)).toEqual(expected);
  },
);

test.each([
  [
    'that was offered before',
    [booking],
    [profile, offers, dropCopy, 'CALENDAR_RELOAD_CALENDAR_EVENTS'],
  ],
  ['that was not offered before', [], [profile, 'CALENDAR_RELOAD_CALENDAR_EVENTS']],
  ['before any offers are stored', undefined, [profile, 'CALENDAR_RELOAD_CALENDAR_EVENTS']],
])(
  'updates the calendar when the agency assigns a booking %s',
  async (_which, offered, expected) => {
    const record = { id: ids.interpreter, data: JSON.stringify(offered) };
    if (offered) new BookingCache().setPotentialBooking(record);
    const types = await actionsAfter(INTERPRETER, 'booking.accepted.by.admin', { booking });
    expect(types).toEqual(['GET_NOTIFICATION', ...expected]);
  },
);

test.each<[Role, string, string[]]>([
  [CUSTOMER, 'customerMyBooking', [news, mine, history]],
  [INTERPRETER, 'translatorMyBooking', [news, mine, offers, past, dropEvent]],
])(
  'shows the %s one message about several expired bookings, and opens their list on OK',
  async (user, list, expected) => {
    expect(await actionsAfter(user, 'booking.expired', { booking })).toEqual(expected);
    await actionsAfter(user, 'booking.expired', { booking: { ...booking, id: 5002 } });
    expect(alert).toHaveBeenCalledTimes(1);
    const [[title, message, buttons]] = alert.mock.calls;
    expect([title, message]).toEqual([get('APP_NAME'), get('BOOKING_EXPIRED')]);
    expect(app.scenes).toEqual([]);
    app.scenes.push({ key: 'subHistoricBooking' });
    buttons![0].onPress!();
    expect(app.scenes.map(({ key }) => key)).toEqual(['subHistoricBooking', list]);
  },
);
