import { call } from 'redux-saga/effects';
import { Config } from '@/core/config';
import { cancelledStatuses } from '@/core/constants';
import { get } from '@/i18n';
import { startEndpoint, type SipEndpoint } from '@/platform/sip';
import type { Booking, SipRecord } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import { put } from '../kit';
import { showOutcome } from '../kit/outcomes';
import { answerOf } from '../kit/settled';
import { actions } from './actions';
import { eventsOf, orSay } from './callEvents';
import { line, show, untilPast } from './overlay';
import { STEPS } from './state';
import { showInterpreter } from './waiting';

const { FINDING_INTERPRETER, INITIATE_LL_CALL } = STEPS;

/** The booking as it is when the telephone is free: there is one, and other orders are heard out first. */
function* whenFree({ id }: Booking): Generator<any, Booking, any> {
  for (;;) {
    yield* untilPast(INITIATE_LL_CALL);
    const booking: Booking = yield call(BookingApi.getBookingById, id);
    if (line().step !== INITIATE_LL_CALL) return booking;
  }
}

/** Whoever called it off was told; this may be somebody else's phone. */
function* sayCancelled(booking: Booking) {
  showOutcome('success', get('BOOKING_CANCELLED'), { booking });
  if (line().bookingInfo?.id === booking.id) yield put(actions.reset());
}

/**
 * Hands the booking to the partner's interpreters and calls them, if nobody took it meanwhile. A
 * phone that can't call leaves it to the agency's own, who would not see it any more.
 */
export function* callPartner(booking: Booking, isAgain = false): Generator<any, void, any> {
  // The overlay was closed with the last call.
  if (isAgain && !line().isOpenModal) yield* show(booking, FINDING_INTERPRETER);
  const current = yield* whenFree(booking);
  const { status_id, assigned_translator: interpreter } = current;
  if (cancelledStatuses.includes(status_id)) return yield* sayCancelled(booking);
  const isPartners = interpreter?.accepted_via === 'language-partner';
  if (interpreter && !isPartners) return yield* showInterpreter(current);

  yield* show(booking, INITIATE_LL_CALL);
  const { callPermission } = line();
  if (callPermission !== true) throw new Error(get('ACCESS_READ_PHONE_STATE'));
  const { SIP_SOCKET_PATH: socket } = Config;
  if (!socket) throw new Error(get('EMERGENCY_SUCCESS_MESSAGE'));
  const starting = startEndpoint(socket, eventsOf(booking));
  const voip: SipEndpoint = yield orSay(starting, 'EMERGENCY_SUCCESS_MESSAGE');

  // After a call that broke off it is theirs already.
  if (!isPartners) {
    const locked = yield call(BookingApi.lockBookingToLanguageLine, booking);
    // Locked for the last call, it need not be locked once more.
    if (!isAgain) answerOf(locked);
  }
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
  yield orSay(registering, 'NOBODY_REACHED');
}
