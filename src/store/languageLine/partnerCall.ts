import { call, delay, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { bookingInterpreter } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { userError } from '@/core/http/serviceError';
import { get, type TextKey } from '@/i18n';
import { startEndpoint, type SipCall, type SipEndpoint, type SipEvents } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import { isRejectedByServer, put, settled, showMessage, type Saga, type Settled } from '../kit';
import { languageLineState, showFailure, showOrder, waitWhileShowing } from './overlay';
import { actions, STEPS } from './state';
import { ownInterpreter, showInterpreter } from './waiting';

const END_DELAY_MS = 1000;

/** Replaces the phone line's technical errors by a text for the user. */
const withErrorText = <Result>(step: Promise<Result>, text: TextKey): Promise<Result> =>
  step.catch(() => {
    throw new Error(get(text));
  });

const assignToPartner = async (booking: Booking) => {
  const assigned = await BookingApi.assignToLanguageLine(booking);
  // If this request fails, show no error: the customer is already talking to the interpreter.
  if (assigned.ok && assigned.data?.id === languageLineState().bookingInfo?.id)
    AppStore.dispatch(actions.setBookingInfo(assigned.data));
};

const createCallListeners = (booking: Booking): SipEvents => {
  let endpoint: SipEndpoint | null = null;
  let wasAnswered = false;
  /** Events of an earlier call must be ignored, for example after a sign-out has ended the call. */
  const isCurrent = () => {
    const { voip } = languageLineState();
    endpoint ??= voip;
    return endpoint !== null && endpoint === voip;
  };

  const closeOverlay = ({ lastStatusCode }: SipCall) => {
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
      withErrorText(voip!.call(account, sipRecord.extension), 'ACCESS_READ_PHONE_STATE').catch(
        (failure) => isCurrent() && showFailure(failure, booking),
      );
    },
    onCallChanged(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      if (sipCall.state !== 'PJSIP_INV_STATE_CONFIRMED') return;
      wasAnswered = true;
      void assignToPartner(booking);
    },
    onCallEnded(sipCall) {
      if (!isCurrent()) return;
      AppStore.dispatch(actions.setSIPCall(sipCall));
      setTimeout(closeOverlay, END_DELAY_MS, sipCall);
    },
  };
};

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

const MAX_ATTEMPTS = 10;
const RETRY_DELAY_MS = 3000;
const TIMEOUT_MS = 10_000;

/** Retries a request that the call depends on, unless the server rejects it. */
function* retryRequest<Data>(request: () => Promise<Settled<Data>>): Saga<Data> {
  for (let attempt = 1; ; attempt += 1) {
    const [result] = yield race([call(request), delay(TIMEOUT_MS)]);
    if (result?.ok) return result.data;
    if (attempt === MAX_ATTEMPTS || isRejectedByServer(result?.failure))
      throw result?.failure ?? userError(get('NETWORK_ERROR'));
    yield delay(RETRY_DELAY_MS);
  }
}

const fetchBooking = settled(BookingApi.getBookingById);

/**
 * Waits until no other order is using the phone line, then returns the latest version of the
 * booking.
 */
function* waitForLine({ id }: Booking): Saga<Booking> {
  for (;;) {
    yield* waitWhileShowing(INITIATE_LL_CALL);
    const booking = yield* retryRequest(() => fetchBooking(id));
    if (languageLineState().step !== INITIATE_LL_CALL) return booking;
  }
}

function* showCancelled(booking: Booking) {
  showMessage('success', get('BOOKING_CANCELLED'), { bookingIds: [booking.id] });
  if (languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}

/**
 * Reserves the booking for the partner agency and calls it, unless one of the agency's own
 * interpreters has accepted meanwhile.
 */
export function* callPartner(booking: Booking, isAgain = false) {
  // Open the overlay again: it was closed when the last call ended.
  if (isAgain && !languageLineState().isOpenModal) yield* showOrder(booking, FINDING_INTERPRETER);
  const current = yield* waitForLine(booking);
  if (isCancelled(current)) return yield* showCancelled(booking);
  if (ownInterpreter(current)) return yield* showInterpreter(current);

  yield* showOrder(booking, INITIATE_LL_CALL);
  // Only lock the booking if the app can call the partner agency: once it is locked, the agency's
  // own interpreters don't see it any more.
  const { SIP_SOCKET_PATH: socket } = Config;
  if (!socket) throw new Error(get('EMERGENCY_SUCCESS_MESSAGE'));
  if (languageLineState().callPermission !== true) throw new Error(get('ACCESS_READ_PHONE_STATE'));
  const start = startEndpoint(socket, createCallListeners(booking));
  const voip: SipEndpoint = yield withErrorText(start, 'EMERGENCY_SUCCESS_MESSAGE');

  // If the partner agency answered an earlier call that was cut off, the booking is already
  // assigned to it: don't lock it again.
  if (!bookingInterpreter(current)) {
    let attempts = 0;
    const lock = () => {
      attempts += 1;
      return BookingApi.lockBookingToLanguageLine(booking);
    };
    try {
      yield* retryRequest(lock);
    } catch (failure) {
      // Reload the booking to find out why locking failed: it was cancelled, an interpreter has
      // accepted it, or an earlier request has already locked it.
      const now = yield* retryRequest(() => fetchBooking(booking.id));
      if (isCancelled(now)) return yield* showCancelled(booking);
      if (ownInterpreter(now)) return yield* showOrder(now, INTERNAL_INTERPRETER);
      if (!isAgain && attempts === 1) throw failure;
    }
  }
  const { sip, extension } = yield* retryRequest(() => BookingApi.generateSipRecord(booking));
  yield put({ type: 'LANGUAGE_LINE_SET_SIP_RECORD', payload: { ...sip, extension } });
  yield put({ type: 'LANGUAGE_LINE_SET_VOIP', payload: { voip } });
  const registration = voip.createAccount({
    name: Config.APP_NAME!,
    username: sip.username,
    domain: sip.host,
    password: sip.secret,
    transport: 'TLS',
  });
  yield withErrorText(registration, 'NOBODY_REACHED');
}
