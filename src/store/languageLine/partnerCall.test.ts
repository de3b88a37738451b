import { setTimeout as sleep } from 'node:timers/promises';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import type { SipCall } from '@/platform/sip';
import { sipLine } from '@/platform/testing/sip';
import { until, untilConnected } from '../testing/session';
import { languageLine, STEPS } from '.';
import {
  dispatch,
  findBooking,
  line,
  order,
  partnerRequests,
  passSeconds,
  session,
} from './testing/lineSession';

jest.mock('@/platform/sip', () => jest.requireActual('@/platform/testing/sip'));

const { actions } = languageLine;

test.each([
  ['object', {}],
  ['array', []],
])(
  'calls the partner agency if the assigned interpreter is an empty %s',
  async (_type, assigned_translator) => {
    const { id } = await order();
    const booking = { id, status_id: 1, assigned_translator };
    session.server.respond(new RegExp(`GET .*/bookings/${id}\\?`), { data: { booking } });
    EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', { booking });
    passSeconds(182);
    await until(() => sipLine.called.length);
  },
);

test('calls the partner agency although each request before the call fails once', async () => {
  const { id } = await order();
  passSeconds(181);
  await sleep(100);
  for (const path of [`/${id}?`, '/lock-to', '/sip-record']) session.server.fail(path, 500, {}, 1);
  passSeconds(1);
  await untilConnected(() => sipLine.called.length);
  expect(app.scenes).toEqual([]);
});

test('calls the partner agency when it has locked the booking, but the response was lost', async () => {
  const { id } = await order();
  const lock = `/${id}/lock-to`;
  session.server.dropResponses(lock, 1);
  passSeconds(182);
  await until(() => session.requests(lock).length);
  session.server.fail(lock, 409, { message: 'Locked already' });
  await untilConnected(() => sipLine.called.length);
  expect(app.scenes).toEqual([]);
});

test("doesn't call the partner agency when the order is cancelled while it is being locked", async () => {
  const { id } = await order();
  const lock = `/${id}/lock-to`;
  session.server.fail(lock, 500, {}, 1);
  passSeconds(182);
  await until(() => session.requests(lock).length);
  findBooking(id).status_id = 5;
  session.server.fail(lock, 409, { message: 'Cancelled' });
  await untilConnected(() => app.scenes.length || sipLine.called.length);
  expect(app.scenes.map(({ params }) => params!.label)).toEqual([get('BOOKING_CANCELLED')]);
  expect(sipLine.called).toEqual([]);
});

test('calls the partner company if no interpreter accepts in time, and assigns the booking to it', async () => {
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
  ] as const)(
    'offers to call the partner agency again after %s',
    async (_what, isAnswered, code, text) => {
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
    },
  );

  test('asks for access to the microphone before it calls the partner agency again', async () => {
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
  "doesn't call the partner agency when the order is cancelled %s",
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

test('ends the call to the partner agency when the user signs out', async () => {
  await order();
  passSeconds(182);
  await until(() => sipLine.called.length);
  dispatch({ type: 'ACCOUNT_LEFT' });
  expect(sipLine.current.state).toBe('PJSIP_INV_STATE_DISCONNECTED');
  sipLine.report('PJSIP_INV_STATE_DISCONNECTED');
  expect(line()).toEqual({ ...languageLine.state, callPermission: true });
});
