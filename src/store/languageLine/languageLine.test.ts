import { writeFileSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { plugInButtons } from '@/core/modalButtons';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { SipCall } from '@/platform/sip';
import { mockDevice } from '@/platform/testing/mockDevice';
import { sipLine } from '@/platform/testing/sip';
import { bookings } from '../bookings';
import { setUpSession, until, untilConnected } from '../testing/session';
import { languageLine, STEPS } from '.';

jest.mock('@/platform/sip', () => jest.requireActual('@/platform/testing/sip'));

const { actions } = languageLine;
const session = setUpSession({ modules: [languageLine, bookings] });
const line = () => session.store.getState().languageLine;
const loadedBookings = () =>
  session.store.getState().bookings.myEmergencyBookings.map(({ id }) => id);
const dispatch = (action: Parameters<typeof session.store.dispatch>[0]) =>
  session.store.dispatch(action);

const form = {
  type: 'phone',
  from_language_id: 3,
  to_language_id: 72,
  date: '2030-01-01',
  time: '10:00:00',
  duration: 30,
  is_immediate: true,
} as const;

const order = async (more: object = {}) => {
  const onFinish = jest.fn();
  dispatch(actions.startConfirmBooking({ ...form, ...more, onFinish }));
  expect(line()).toMatchObject({ isOpenModal: true, step: STEPS.CONFIRMING_BOOKING });
  await until(() => onFinish.mock.calls.length);
  return line().bookingInfo!;
};

const passSeconds = (seconds: number) => jest.advanceTimersByTime(seconds * 1000);
const partnerRequests = () =>
  session.requestLines('-partner').map((request) => request.split('/').at(-1));

const reject = (status: number, body: unknown) => () =>
  session.server.fail('POST /api/v3/core/bookings', status, body);
const rejectWith = (data: object) => reject(422, { message: 'Not now', data });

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

const SAMIRA = 201;
const findBooking = (id: number) => session.server.data.bookings.find((each) => each.id === id)!;
const notify = (id: number) =>
  EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking: { id } });

test("ends the wait when one of the agency's interpreters accepts", async () => {
  const { id } = await order();
  expect(line()).toMatchObject({ step: STEPS.FINDING_INTERPRETER, waitingTime: 180_000 });
  expect(session.store.types()).toContain('BOOKING_GET_MY_BOOKING');
  dispatch(actions.startWaitingInterpreter());

  const partner = { name: 'Partner', accepted_via: 'language-partner' } as const;
  Object.assign(findBooking(id), { status_id: 2, partner_interpreter: partner });
  notify(id);
  passSeconds(120);
  expect(line()).toMatchObject({ step: STEPS.FINDING_INTERPRETER, waitingTime: 60_000 });

  Object.assign(findBooking(id), { translator_id: SAMIRA, partner_interpreter: null });
  notify(id);
  await until(() => line().step === STEPS.INTERNAL_INTERPRETER);
  expect(line()).toMatchObject({
    waitingTime: null,
    bookingInfo: { id, from_language_id: 3, assigned_translator: { name: 'Samira Haddad' } },
  });
  expect(partnerRequests()).toEqual([]);
});

describe('after an interpreter has accepted', () => {
  const orderAccepted = async () => {
    const { id } = await order();
    Object.assign(findBooking(id), { status_id: 2, translator_id: SAMIRA });
    notify(id);
    await until(() => line().step === STEPS.INTERNAL_INTERPRETER);
    return id;
  };

  test('closes the overlay with a message when the booking is cancelled elsewhere', async () => {
    const id = await orderAccepted();
    findBooking(id).status_id = 5;
    passSeconds(15);
    await until(() => app.scenes.length);
    expect(app.scenes[0].params!.label).toBe(get('BOOKING_CANCELLED'));
    expect(line().isOpenModal).toBe(false);
  });

  test('calls the partner when the interpreter withdraws', async () => {
    const id = await orderAccepted();
    Object.assign(findBooking(id), { status_id: 1, translator_id: null });
    passSeconds(15);
    await until(() => sipLine.called.length);
    expect(line()).toMatchObject({ step: STEPS.INITIATE_LL_CALL, bookingInfo: { id } });
  });
});

test('places one order when the button is tapped twice', async () => {
  const bookings = session.server.data.bookings.length;
  const ordered = order();
  dispatch(actions.startConfirmBooking({ ...form, onFinish: () => {} }));
  await ordered;
  expect(session.server.data.bookings).toHaveLength(bookings + 1);
});

describe('a second order while the first is minimized', () => {
  /** Places two orders, one minute apart. The overlay shows the second one. */
  const orderTwo = async () => {
    const { id: first } = await order();
    dispatch(actions.setMinimized(true));
    passSeconds(60);
    const { id: second } = await order({ duration: 60 });
    expect(line()).toMatchObject({ isMinimizedModal: false, waitingTime: 180_000 });
    return [first, second];
  };
  const shown = () => [line().bookingInfo?.id, line().step];

  test('waits for an interpreter for the second order when the first order has found one', async () => {
    const [first, second] = await orderTwo();
    Object.assign(findBooking(first), { status_id: 2, translator_id: SAMIRA });
    notify(first);
    await until(() => line().step === STEPS.INTERNAL_INTERPRETER);
    expect(shown()).toEqual([first, STEPS.INTERNAL_INTERPRETER]);
    passSeconds(100);
    dispatch(actions.reset());
    passSeconds(1);
    expect(shown()).toEqual([second, STEPS.FINDING_INTERPRETER]);
    expect(line()).toMatchObject({ isMinimizedModal: true, waitingTime: 79_000 });
    passSeconds(81);
    await until(() => sipLine.called.length);
    expect(sipLine.account).toMatchObject({ username: `booking-${second}` });
  });

  test('calls the partner for the second order when the first call has ended', async () => {
    const [first, second] = await orderTwo();
    passSeconds(122);
    await until(() => sipLine.called.length);
    expect(sipLine.account).toMatchObject({ username: `booking-${first}` });
    passSeconds(120);
    expect(shown()).toEqual([first, STEPS.INITIATE_LL_CALL]);
    sipLine.report('PJSIP_INV_STATE_DISCONNECTED');
    passSeconds(1);
    await until(() => sipLine.called.length === 2);
    expect(sipLine.account).toMatchObject({ username: `booking-${second}` });
  });

  test('keeps the first order when the second is rejected', async () => {
    const { id } = await order();
    reject(422, { message: 'Not now' })();
    dispatch(actions.startConfirmBooking({ ...form, duration: 60 }));
    await until(() => app.scenes.length);
    app.scenes[0].params!.renderButtons()[0].onPress();
    passSeconds(1);
    expect(shown()).toEqual([id, STEPS.FINDING_INTERPRETER]);
  });
});

test('sends attachments with the order, and places it without them when the upload fails', async () => {
  const uri = `${mockDevice.documents}/letter.pdf`;
  writeFileSync(fileURLToPath(uri), 'Kallelse');
  const message_files = [{ uri, type: 'application/pdf', name: 'Kallelse.pdf' }];
  const sent = () => session.server.data.bookings.at(-1)!.messages;
  await order({ message_files });
  const name = 'Kallelse.pdf';
  const record = { uuid: expect.any(String), extension: 'pdf', file_name: name, name };
  expect(sent()).toMatchObject({ files: [record] });

  dispatch(actions.reset());
  session.server.fail('/storage/signed-storage-url', 500, {});
  await order({ message_files });
  expect(sent()).toBeNull();
});

/** Faults of the first response when the booking is polled. */
const faults = {
  'comes late': (details: RegExp) => session.server.hold(details),
  'fails once': (details: RegExp) => session.server.fail(details, 500, {}, 1),
  'is older': (details: RegExp, id: number) =>
    session.server.respond(details, { data: { booking: { id, status_id: 1 } } }, 1),
};

test.each(
  (Object.keys(faults) as (keyof typeof faults)[]).flatMap((fault) =>
    [1, 181].map((second) => [second, fault] as const),
  ),
)(
  'finds the interpreter who accepted in second %i when the event is lost and a response %s',
  async (second, fault) => {
    const { id } = await order();
    passSeconds(second);
    // Let the running requests end before the interpreter accepts.
    await sleep(100);
    const release = faults[fault](new RegExp(`GET .*/bookings/${id}\\?`), id);
    session.server.advance(id, 'assigned', 201);
    // The app polls again after a reconnect, and at the end of the waiting time.
    if (second === 1) EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
    else passSeconds(1);
    await sleep(100);
    release?.();
    await untilConnected(() => line().step === STEPS.INTERNAL_INTERPRETER);
    expect(line().bookingInfo!.assigned_translator).toMatchObject({ name: 'Samira Haddad' });
    expect([sipLine.called, app.scenes]).toEqual([[], []]);
  },
);

test.each([{}, []])(
  'calls the partner when `assigned_translator` is %j',
  async (assigned_translator) => {
    const { id } = await order();
    const booking = { id, status_id: 1, assigned_translator };
    session.server.respond(new RegExp(`GET .*/bookings/${id}\\?`), { data: { booking } });
    EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking });
    passSeconds(182);
    await until(() => sipLine.called.length);
  },
);

test('calls the partner when each request on the way fails once', async () => {
  const { id } = await order();
  passSeconds(181);
  await sleep(100);
  for (const path of [`/${id}?`, '/lock-to', '/sip-record']) session.server.fail(path, 500, {}, 1);
  passSeconds(1);
  await untilConnected(() => sipLine.called.length);
  expect(app.scenes).toEqual([]);
});

test('calls the partner after the wait, and assigns the booking when they answer', async () => {
  const { id } = await order();
  passSeconds(182);
  await until(() => sipLine.called.length);
  expect(line()).toMatchObject({ step: STEPS.INITIATE_LL_CALL, sipRecord: { extension: '1740' } });
  expect(sipLine.account).toMatchObject({ name: 'Vantorel', username: `booking-${id}` });

  sipLine.report('PJSIP_INV_STATE_CONFIRMED');
  await until(() => line().bookingInfo!.assigned_translator);
  expect(partnerRequests()).toEqual(['lock-to-language-partner', 'assign-to-language-partner']);
  expect(sipLine.called).toEqual(['1740']);

  sipLine.report('PJSIP_INV_STATE_DISCONNECTED');
  expect(line().sipCall!.state).toBe('PJSIP_INV_STATE_DISCONNECTED');
  passSeconds(1);
  expect(line()).toEqual({ ...languageLine.state, callPermission: true });
});

test.each([
  ['a rejected order', reject(422, { data: { due: ['In the past'] } }), 'In the past', 1],
  ['an order rejected without reasons', rejectWith({ reasons: [], reason_keys: [] }), 'Not now', 1],
  [
    'an order rejected with null instead of reasons',
    rejectWith({ reasons: null, reason_keys: ['closed'] }),
    'Not now',
    1,
  ],
  ['a wrong field without a text', rejectWith({ due: null }), 'Not now', 1],
  ['a gateway error', reject(502, 'Bad gateway'), get('SOMETHING_WENT_WRONG'), 1],
  ['a rejected lock for the partner', reject(409, { message: 'Line closed' }), 'Line closed', 3],
  [
    'a denied permission to call',
    () => dispatch(actions.setCallPermission(['granted', 'denied'] as never)),
    get('ACCESS_READ_PHONE_STATE'),
    3,
  ],
  [
    'a wait in a brand without a phone line',
    () => {
      delete Config.SIP_SOCKET_PATH;
      dispatch(actions.setCallPermission(false));
    },
    get('EMERGENCY_SUCCESS_MESSAGE'),
    3,
  ],
])(
  'shows a message after %s, and closes the overlay on OK',
  async (_what, arrange, label, step) => {
    if (step === 1) arrange();
    await order();
    if (step === 3) arrange();
    passSeconds(182);
    await until(() => app.scenes.length);
    expect(line()).toMatchObject({ isOpenModal: true, step });
    const [{ key, params }] = app.scenes;
    expect([key, params!.notificationType, params!.label]).toEqual([
      'notificationModal',
      'warning',
      label,
    ]);

    params!.renderButtons().at(-1).onPress();
    expect(line()).toMatchObject({ isOpenModal: false, step: 1, bookingInfo: null });
    expect(app.scenes).toEqual([]);
    expect(sipLine.called).toEqual([]);
  },
);

describe('calling the partner again', () => {
  const called = (times: number) => until(() => sipLine.called.length === times);
  const orderAndCall = async () => {
    const { id } = await order();
    passSeconds(182);
    await called(1);
    return id;
  };
  const answer = async () => {
    sipLine.report('PJSIP_INV_STATE_CONFIRMED');
    await until(() => line().bookingInfo!.assigned_translator);
  };
  const end = (lastStatusCode: SipCall['lastStatusCode']) => {
    sipLine.report('PJSIP_INV_STATE_DISCONNECTED', { lastStatusCode });
    passSeconds(1);
  };
  const callAgain = () => app.scenes[0].params!.renderButtons()[0].onPress();

  test.each([
    ['a busy or silent line', false, 'PJSIP_SC_BUSY_HERE', 'NOBODY_REACHED'],
    ['a call that breaks off', true, 'PJSIP_SC_REQUEST_TIMEOUT', 'CALL_CUT_OFF'],
  ] as const)('offers to call again after %s', async (_what, isAnswered, code, text) => {
    const id = await orderAndCall();
    if (isAnswered) await answer();
    end(code);
    expect(line()).toMatchObject({ isOpenModal: false, sipCall: null });
    expect(app.scenes[0].params).toMatchObject({ label: get(text), bookingIds: [id] });

    session.server.fail('/lock-to-language-partner', 409, { message: 'Locked already' });
    callAgain();
    await until(() => line().isOpenModal);
    await called(2);
    expect(line()).toMatchObject({ step: STEPS.INITIATE_LL_CALL, bookingInfo: { id } });
    await answer();
    end(null);
    expect(app.scenes).toEqual([]);
  });

  test('asks for the microphone before calling again', async () => {
    dispatch(actions.setCallPermission(false));
    await order();
    passSeconds(182);
    await until(() => app.scenes.length);
    expect(partnerRequests()).toEqual([]);
    callAgain();
    await called(1);
    expect(sipLine.rationales).toHaveLength(1);
  });
});

test.each(['on another device', 'in this app'])(
  "doesn't call the partner when the order is cancelled %s",
  async (place) => {
    const { id } = await order();
    const booking = line().bookingInfo!;
    if (place === 'in this app') dispatch({ type: 'BOOKING_CANCEL_BOOKING', payload: booking });
    session.server.data.bookings.find((each) => each.id === id)!.status_id = 5;
    dispatch({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
    await until(() => !line().isOpenModal && app.scenes.length);
    expect(app.scenes.map(({ params }) => params!.label)).toEqual([get('BOOKING_CANCELLED')]);
    expect(partnerRequests()).toEqual([]);
  },
);

test.each([
  ['at once', 0],
  ['at the next try', 1],
])(
  'waits for an interpreter if the response to the order was lost, and the order is found %s',
  async (_when, failedReads) => {
    const before = session.server.data.bookings.length;
    session.server.dropResponses('POST /api/v3/core/bookings', 1);
    session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', failedReads);
    if (failedReads) {
      await order();
      expect(app.scenes[0].params!.label).toBe(get('NETWORK_ERROR'));
    }
    await order();
    const placed = session.server.data.bookings.slice(before).map(({ id }) => id);
    expect(placed).toEqual([line().bookingInfo?.id]);
    expect(line().step).toBe(STEPS.FINDING_INTERPRETER);
  },
);

test('keeps an unconfirmed order for another time when an immediate one is placed', async () => {
  const { unconfirmedOrders: before } = session.store.getState().bookings;
  const unconfirmed = () => session.store.getState().bookings.unconfirmedOrders;
  session.server.dropResponses('POST /api/v3/core/bookings', 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  dispatch(bookings.actions.createBooking({ ...form, is_immediate: 0 }));
  await until(() => unconfirmed() !== before && !session.store.getState().bookings.loading);
  expect(await order()).toMatchObject({ is_immediate: true });
  expect(unconfirmed()).toHaveLength(1);
});

test('closes the overlay together with its message, but not the overlay of the next order', async () => {
  reject(422, { message: 'Not now' })();
  await order();
  await until(() => app.scenes.length);
  const { onClosed } = app.scenes[0].params!;
  onClosed();
  expect(line().isOpenModal).toBe(false);
  dispatch(actions.setOpen(true));
  onClosed();
  expect(line().isOpenModal).toBe(true);
});

test('forgets all waiting orders after a sign-out', async () => {
  await order();
  await order({ duration: 60 });
  dispatch({ type: 'ACCOUNT_LEFT' });
  passSeconds(200);
  expect(line()).toEqual({ ...languageLine.state, callPermission: true });
});

test('ends the call after a sign-out', async () => {
  await order();
  passSeconds(182);
  await until(() => sipLine.called.length);
  dispatch({ type: 'ACCOUNT_LEFT' });
  expect(sipLine.current.state).toBe('PJSIP_INV_STATE_DISCONNECTED');
  sipLine.report('PJSIP_INV_STATE_DISCONNECTED');
  expect(line()).toEqual({ ...languageLine.state, callPermission: true });
});
