import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { get } from '@/i18n';
import { startEndpoint, type SipEndpoint, type SipEvents } from '@/platform/sip';
import type { Booking, SipRecord } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { actions } from './actions';
import { showFailure } from './failure';
import { line, show, untilPast } from './overlay';
import { STEPS } from './state';
import { showInterpreter } from './waiting';
import { put } from '../kit';
import { answerOf } from '../kit/settled';

/** How long the end of the call is to be seen. */
const FAREWELL = 1000;

const { INITIATE_LL_CALL } = STEPS;

/** What a telephone itself says of its failures is for developers. */
const orSay = <Result>(step: Promise<Result>, text: string): Promise<Result> =>
  step.catch(() => {
    throw new Error(get(text));
  });

const assign = async (booking: Booking) => {
  const assigned = await BookingApi.assignToLanguageLine(booking);
  // A failure leaves the call as it is: the customer is talking.
  if (assigned.ok && assigned.answer?.id === line().bookingInfo?.id)
    AppStore.dispatch(actions.setBookingInfo(assigned.answer));
};

/** What the telephone line reports of the one call that is made for a booking. */
const eventsOf = (booking: Booking): SipEvents => {
  let endpoint: SipEndpoint | null = null;
  /** A call that was left behind, by a sign-out for example, has nothing more to say. */
  const isCurrent = () => (endpoint ??= line().voip) !== null && endpoint === line().voip;
  return {
    onRegistration(account) {
      const { sipAccount, sipRecord, voip } = line();
      if (!isCurrent() || sipAccount || !sipRecord || !account.registered) return;
      AppStore.dispatch(actions.setSIPAccount(account));
      orSay(voip!.call(account, sipRecord.extension), 'ACCESS_READ_PHONE_STATE').catch(
        (failure) => isCurrent() && showFailure(failure, booking.id),
      );
    },
    onCallChanged(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      if (sipCall.state === 'PJSIP_INV_STATE_CONFIRMED') void assign(booking);
    },
    onCallEnded(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      setTimeout(() => isCurrent() && AppStore.dispatch(actions.reset()), FAREWELL);
    },
  };
};

/**
 * Hands the booking to the partner's interpreters and calls them, if nobody took it meanwhile. A
 * phone that can't call leaves it to the agency's own, who would not see it any more.
 */
export function* callPartner(booking: Booking): Generator<any, void, any> {
  do {
    // There is one telephone: whoever is being called for another order is heard out first.
    yield* untilPast(INITIATE_LL_CALL);
    const current: Booking = yield call(BookingApi.getBookingById, booking.id);
    if (current.assigned_translator) return yield* showInterpreter(current);
  } while (line().step === INITIATE_LL_CALL);
  yield* show(booking, INITIATE_LL_CALL);
  const { callPermission } = line();
  if (callPermission !== true) throw new Error(get('ACCESS_READ_PHONE_STATE'));
  const { SIP_SOCKET_PATH: socket } = Config;
  if (!socket) throw new Error(get('EMERGENCY_SUCCESS_MESSAGE'));
  const starting = startEndpoint(socket, eventsOf(booking));
  const voip: SipEndpoint = yield orSay(starting, 'EMERGENCY_SUCCESS_MESSAGE');

  answerOf(yield call(BookingApi.lockBookingToLanguageLine, booking));
  const { sip, extension } = answerOf<SipRecord>(yield call(BookingApi.generateSipRecord, booking));
  yield put({ type: 'LANGUAGE_LINE_SET_SIP_RECORD', payload: { ...sip, extension } });
  yield put({ type: 'LANGUAGE_LINE_SET_VOIP', payload: { voip } });
  const registering = voip.createAccount({
    name: 'Vantorel',
    username: sip.username,
    domain: sip.host,
    password: sip.secret,
    transport: 'TLS',
  });
  yield orSay(registering, 'SOMETHING_WENT_WRONG');
}
