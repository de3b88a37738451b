import { call, delay, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { userError } from '@/core/http/serviceError';
import { bookingInterpreter } from '@/core/sharedHelpers';
import { get, type TextKey } from '@/i18n';
import { type SipCall, type SipEndpoint, type SipEvents, startEndpoint } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import { isRejectedByServer, put, type Settled, settled, showMessage } from '../kit';
import { actions, STEPS } from './face';
import {
  languageLineState,
  ownInterpreter,
  show,
  showFailure,
  showInterpreter,
  untilPast,
} from './waiting';

/** How long the end of the call is to be seen. */
const FAREWELL = 1000;

/** What a telephone itself says of its failures is for developers. */
const orSay = <Result>(step: Promise<Result>, text: TextKey): Promise<Result> =>
  step.catch(() => {
    throw new Error(get(text));
  });

const assign = async (booking: Booking) => {
  const assigned = await BookingApi.assignToLanguageLine(booking);
  // A failure leaves the call as it is: the customer is talking.
  if (assigned.ok && assigned.answer?.id === languageLineState().bookingInfo?.id)
    AppStore.dispatch(actions.setBookingInfo(assigned.answer));
};

/** What the telephone line reports of the one call that is made for a booking. */
const eventsOf = (booking: Booking): SipEvents => {
  let endpoint: SipEndpoint | null = null;
  let wasAnswered = false;
  /** A call that was left behind, by a sign-out for example, has nothing more to say. */
  const isCurrent = () =>
    (endpoint ??= languageLineState().voip) !== null && endpoint === languageLineState().voip;

  /** Whoever was left without an interpreter hears it: the overlay closes by itself. */
  const leave = ({ lastStatusCode }: SipCall) => {
    if (!isCurrent()) return;
    AppStore.dispatch(actions.reset());
    if (!wasAnswered) showFailure(new Error(get('NOBODY_REACHED')), booking);
    else if (lastStatusCode) showFailure(new Error(get('CALL_CUT_OFF')), booking);
  };

  return {
    onRegistration(account) {
      const { sipAccount, sipRecord, voip } = languageLineState();
      if (!isCurrent() || sipAccount || !sipRecord || !account.registered) return;
      AppStore.dispatch(actions.setSIPAccount(account));
      orSay(voip!.call(account, sipRecord.extension), 'ACCESS_READ_PHONE_STATE').catch(
        (failure) => isCurrent() && showFailure(failure, booking),
      );
    },
    onCallChanged(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      if (sipCall.state !== 'PJSIP_INV_STATE_CONFIRMED') return;
      wasAnswered = true;
      void assign(booking);
    },
    onCallEnded(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      setTimeout(leave, FAREWELL, sipCall);
    },
  };
};

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

const TRIES = 10;
/** Milliseconds between them, and those after which one is given up. */
const PAUSE = 3000;
const LATE = 10_000;

/** Asks for what the call can't do without: one failure keeps nobody from an interpreter, but for a no. */
function* retryUntilAnswered<Answer>(
  ask: () => Promise<Settled<Answer>>,
): Generator<any, Answer, any> {
  for (let tries = 1; ; tries += 1) {
    const [outcome] = yield race([call(ask), delay(LATE)]);
    if (outcome?.ok) return outcome.answer;
    if (tries === TRIES || isRejectedByServer(outcome?.failure))
      throw outcome?.failure ?? userError(get('NETWORK_ERROR'));
    yield delay(PAUSE);
  }
}

const read = settled(BookingApi.getBookingById);

/** The booking as it is when the telephone is free: there is one, and other orders are heard out first. */
function* whenFree({ id }: Booking): Generator<any, Booking, any> {
  for (;;) {
    yield* untilPast(INITIATE_LL_CALL);
    const booking = yield* retryUntilAnswered(() => read(id));
    if (languageLineState().step !== INITIATE_LL_CALL) return booking;
  }
}

/** Whoever called it off was told; this may be somebody else's phone. */
function* sayCancelled(booking: Booking) {
  showMessage('success', get('BOOKING_CANCELLED'), { booking });
  if (languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}

/**
 * Hands the booking to the partner's interpreters and calls them, if nobody took it meanwhile. A
 * phone that can't call leaves it to the agency's own, who would not see it any more.
 */
export function* callPartner(booking: Booking, isAgain = false): Generator<any, void, any> {
  // The overlay was closed with the last call.
  if (isAgain && !languageLineState().isOpenModal) yield* show(booking, FINDING_INTERPRETER);
  const current = yield* whenFree(booking);
  if (isCancelled(current)) return yield* sayCancelled(booking);
  if (ownInterpreter(current)) return yield* showInterpreter(current);

  yield* show(booking, INITIATE_LL_CALL);
  const { SIP_SOCKET_PATH: socket } = Config;
  if (!socket) throw new Error(get('EMERGENCY_SUCCESS_MESSAGE'));
  if (languageLineState().callPermission !== true) throw new Error(get('ACCESS_READ_PHONE_STATE'));
  const starting = startEndpoint(socket, eventsOf(booking));
  const voip: SipEndpoint = yield orSay(starting, 'EMERGENCY_SUCCESS_MESSAGE');

  // After a call that broke off it is theirs already.
  if (!bookingInterpreter(current)) {
    try {
      yield* retryUntilAnswered(() => BookingApi.lockBookingToLanguageLine(booking));
    } catch (failure) {
      // Somebody may have come at the last moment. Locked for the last call, it need not be locked once more.
      const now = yield* retryUntilAnswered(() => read(booking.id));
      if (ownInterpreter(now)) return yield* show(now, INTERNAL_INTERPRETER);
      if (!isAgain) throw failure;
    }
  }
  const { sip, extension } = yield* retryUntilAnswered(() => BookingApi.generateSipRecord(booking));
  yield put({ type: 'LANGUAGE_LINE_SET_SIP_RECORD', payload: { ...sip, extension } });
  yield put({ type: 'LANGUAGE_LINE_SET_VOIP', payload: { voip } });
  const registering = voip.createAccount({
    name: Config.APP_NAME!,
    username: sip.username,
    domain: sip.host,
    password: sip.secret,
    transport: 'TLS',
  });
  yield orSay(registering, 'NOBODY_REACHED');
}
