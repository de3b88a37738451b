/*
 * Tests how an order waits for one of the agency's own interpreters and when the partner agency is
 * called instead. The tests change a booking on the fake server, let the app notice it through an
 * event or polling, and check the overlay and the SIP line. Much depends on the exact length of
 * the countdown: tick n shows 180 - n seconds, and the wait ends at the first value below -1
 * second, which is tick 182.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { sipLine } from '@/platform/testing/sip';
import { until, untilConnected } from '../testing/session';
import { languageLine, STEPS } from '.';
import {
  dispatch,
  findBooking,
  form,
  line,
  notify,
  order,
  partnerRequests,
  passSeconds,
  reject,
  SAMIRA,
  session,
} from './testing/lineSession';

// Must be in the test file itself: jest moves this call above the imports, so the store gets the
// fake SIP line.
jest.mock('@/platform/sip', () => jest.requireActual('@/platform/testing/sip'));

const { actions } = languageLine;

test("stops waiting when one of the agency's own interpreters accepts the booking", async () => {
  const { id } = await order();
  expect(line()).toMatchObject({ step: STEPS.FINDING_INTERPRETER, waitingTime: 180_000 });
  expect(session.store.types()).toContain('BOOKING_GET_MY_BOOKING');
  // Without a payload this must do nothing while `waitingTime` is set. A second countdown would
  // disturb the value checked below.
  dispatch(actions.startWaitingInterpreter());

  const partner = { name: 'Partner', accepted_via: 'language-partner' } as const;
  Object.assign(findBooking(id), { status_id: 2, partner_interpreter: partner });
  // An interpreter of the partner agency doesn't end the wait, because `ownInterpreter` returns
  // null for one.
  notify(id);
  passSeconds(120);
  // 120 ticks have passed: 180,000 - 120 * 1,000 = 60,000.
  expect(line()).toMatchObject({ step: STEPS.FINDING_INTERPRETER, waitingTime: 60_000 });

  Object.assign(findBooking(id), { translator_id: SAMIRA, partner_interpreter: null });
  notify(id);
  await until(() => line().step === STEPS.INTERNAL_INTERPRETER);
  // The fetched booking is merged over the ordered one, so the languages of the order and the new
  // interpreter are both present.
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

  test('closes the call overlay with a message when the booking is cancelled elsewhere', async () => {
    const id = await orderAccepted();
    // No event announces this change, so polling has to find it within the 15 seconds below.
    findBooking(id).status_id = 5;
    passSeconds(15);
    await until(() => app.scenes.length);
    expect(app.scenes[0].params!.label).toBe(get('BOOKING_CANCELLED'));
    expect(line().isOpenModal).toBe(false);
  });

  test('calls the partner agency when the interpreter withdraws after accepting', async () => {
    const id = await orderAccepted();
    // `ownInterpreter` is null again, which ends the watch in `showInterpreter` and hands the
    // booking to the partner agency.
    Object.assign(findBooking(id), { status_id: 1, translator_id: null });
    passSeconds(15);
    await until(() => sipLine.called.length);
    expect(line()).toMatchObject({ step: STEPS.INITIATE_LL_CALL, bookingInfo: { id } });
  });
});

describe('a second order while the first is minimized', () => {
  /** Places two orders, one minute apart. The overlay shows the second one. */
  const orderTwo = async () => {
    const { id: first } = await order();
    dispatch(actions.setMinimized(true));
    passSeconds(60);
    const { id: second } = await order({ duration: 60 });
    // The first order has 120 seconds left by now, but its countdown must not overwrite the time
    // of the order that is shown.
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
    // The second order keeps counting while the overlay shows the interpreter of the first: 80
    // seconds are left after this.
    passSeconds(100);
    dispatch(actions.reset());
    // The next tick of the second order finds the overlay closed and shows its order as a bar,
    // with 180 - 101 = 79 seconds left.
    passSeconds(1);
    expect(shown()).toEqual([second, STEPS.FINDING_INTERPRETER]);
    expect(line()).toMatchObject({ isMinimizedModal: true, waitingTime: 79_000 });
    // 100 + 1 + 81 = 182 ticks, which ends the countdown of the second order.
    passSeconds(81);
    await until(() => sipLine.called.length);
    expect(sipLine.account).toMatchObject({ username: `booking-${second}` });
  });

  test('calls the partner agency for a second order only after the first call has ended', async () => {
    const [first, second] = await orderTwo();
    // With the 60 seconds from `orderTwo`, the first order reaches tick 182 here. The second is at
    // tick 122.
    passSeconds(122);
    await until(() => sipLine.called.length);
    expect(sipLine.account).toMatchObject({ username: `booking-${first}` });
    // The second countdown ends during this time, but the overlay must stay with the running call.
    passSeconds(120);
    expect(shown()).toEqual([first, STEPS.INITIATE_LL_CALL]);
    sipLine.report('PJSIP_INV_STATE_DISCONNECTED');
    passSeconds(1);
    await until(() => sipLine.called.length === 2);
    expect(sipLine.account).toMatchObject({ username: `booking-${second}` });
  });

  test('keeps the first order in the overlay when the second order is rejected', async () => {
    const { id } = await order();
    reject(422, { message: 'Not now' })();
    dispatch(actions.startConfirmBooking({ ...form, duration: 60 }));
    await until(() => app.scenes.length);
    app.scenes[0].params!.renderButtons()[0].onPress();
    // One tick is enough for the countdown of the first order to show it again if the overlay has
    // been closed.
    passSeconds(1);
    expect(shown()).toEqual([id, STEPS.FINDING_INTERPRETER]);
  });
});

/**
 * What can go wrong when the app fetches the booking again. The keys complete the title of the test
 * below.
 */
const faults = {
  'comes late': (details: RegExp) => session.server.hold(details),
  fails: (details: RegExp) => session.server.fail(details, 500, {}, 1),
  'is out of date': (details: RegExp, id: number) =>
    session.server.respond(details, { data: { booking: { id, status_id: 1 } } }, 1),
};

// Makes six cases, each fault at 1 and at 181 seconds. After 181 ticks the time left is -1,000,
// which isn't below -1,000 yet, so one more second ends the countdown.
test.each(
  (Object.keys(faults) as (keyof typeof faults)[]).flatMap((fault) =>
    [1, 181].map((second) => [second, fault] as const),
  ),
)(
  'finds the interpreter who accepted after %i seconds without a realtime event if a response %s',
  async (second, fault) => {
    const { id } = await order();
    passSeconds(second);
    // Let the running requests end first: the fault must affect a request that is sent after the
    // interpreter has accepted.
    await sleep(100);
    const release = faults[fault](new RegExp(`GET .*/bookings/${id}\\?`), id);
    session.server.advance(id, 'assigned', 201);
    // The app fetches the booking again after this event, or when the waiting time ends.
    if (second === 1) EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', {});
    else passSeconds(1);
    // Waits in real time, so the countdown doesn't move while the faulty response is handled.
    await sleep(100);
    release?.();
    await untilConnected(() => line().step === STEPS.INTERNAL_INTERPRETER);
    expect(line().bookingInfo!.assigned_translator).toMatchObject({ name: 'Samira Haddad' });
    // The fault must lead neither to a call to the partner agency nor to a message.
    expect([sipLine.called, app.scenes]).toEqual([[], []]);
  },
);

test('forgets orders that still wait for an interpreter when the user signs out', async () => {
  await order();
  await order({ duration: 60 });
  dispatch({ type: 'ACCOUNT_LEFT' });
  // Longer than the 182 seconds of a countdown: an order that was still waiting would show up in
  // the state.
  passSeconds(200);
  expect(line()).toEqual({ ...languageLine.state, callPermission: true });
});
