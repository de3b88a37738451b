import { call, delay, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { bookingInterpreter } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { userError } from '@/core/http/serviceError';
import { get, type TextKey } from '@/i18n';
import { type SipCall, type SipEndpoint, type SipEvents, startEndpoint } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import { isRejectedByServer, put, type Settled, settled, showMessage, type Saga } from '../kit';
import { actions, STEPS } from './state';
import {
  languageLineState,
  ownInterpreter,
  showOrder,
  showFailure,
  showInterpreter,
  waitWhileAt,
} from './waiting';

/** How long the ended call stays on the screen, in ms. */
const END_DELAY = 1000;

/** Replaces the phone line's technical errors by a text for the user. */
const withText = <Result>(step: Promise<Result>, text: TextKey): Promise<Result> =>
  step.catch(() => {
    throw new Error(get(text));
  });

const assign = async (booking: Booking) => {
  const assigned = await BookingApi.assignToLanguageLine(booking);
  // Ignore a failed request: the customer is already talking to the interpreter.
  if (assigned.ok && assigned.data?.id === languageLineState().bookingInfo?.id)
    AppStore.dispatch(actions.setBookingInfo(assigned.data));
};

/** Listeners for the call that is made for a booking. */
const eventsOf = (booking: Booking): SipEvents => {
  let endpoint: SipEndpoint | null = null;
  let wasAnswered = false;
  /**
   * Whether this call is still the current one. Events of an earlier call, such as one that a
   * sign-out has ended, must be ignored.
   */
  const isCurrent = () =>
    (endpoint ??= languageLineState().voip) !== null && endpoint === languageLineState().voip;

  /** Closes the overlay. Shows a message if the customer didn't reach an interpreter. */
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
      withText(voip!.call(account, sipRecord.extension), 'ACCESS_READ_PHONE_STATE').catch(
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
      setTimeout(leave, END_DELAY, sipCall);
    },
  };
};

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

const TRIES = 10;
/** Milliseconds between two tries, and the timeout of each. */
const RETRY_DELAY = 3000;
const TIMEOUT = 10_000;

/** Retries a request that the call depends on, unless the server rejects it. */
function* retryRequest<Data>(request: () => Promise<Settled<Data>>): Saga<Data> {
  for (let tries = 1; ; tries += 1) {
    const [outcome] = yield race([call(request), delay(TIMEOUT)]);
    if (outcome?.ok) return outcome.data;
    if (tries === TRIES || isRejectedByServer(outcome?.failure))
      throw outcome?.failure ?? userError(get('NETWORK_ERROR'));
    yield delay(RETRY_DELAY);
  }
}

const read = settled(BookingApi.getBookingById);

/** Waits until no other order is using the phone line, and returns the current booking. */
function* waitForLine({ id }: Booking): Saga<Booking> {
  for (;;) {
    yield* waitWhileAt(INITIATE_LL_CALL);
    const booking = yield* retryRequest(() => read(id));
    if (languageLineState().step !== INITIATE_LL_CALL) return booking;
  }
}

/** The booking may have been cancelled on another device: tell the user here as well. */
function* showCancelled(booking: Booking) {
  showMessage('success', get('BOOKING_CANCELLED'), { bookingIds: [booking.id] });
  if (languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}

/**
 * Assigns the booking to the partner and calls them, unless an interpreter has accepted meanwhile.
 * Check first whether the app can call at all: the agency's own interpreters no longer see a
 * booking that is locked to the partner.
 */
export function* callPartner(booking: Booking, isAgain = false) {
  // Open the overlay again: it was closed when the last call ended.
  if (isAgain && !languageLineState().isOpenModal) yield* showOrder(booking, FINDING_INTERPRETER);
  const current = yield* waitForLine(booking);
  if (isCancelled(current)) return yield* showCancelled(booking);
  if (ownInterpreter(current)) return yield* showInterpreter(current);

  yield* showOrder(booking, INITIATE_LL_CALL);
  const { SIP_SOCKET_PATH: socket } = Config;
  if (!socket) throw new Error(get('EMERGENCY_SUCCESS_MESSAGE'));
  if (languageLineState().callPermission !== true) throw new Error(get('ACCESS_READ_PHONE_STATE'));
  const starting = startEndpoint(socket, eventsOf(booking));
  const voip: SipEndpoint = yield withText(starting, 'EMERGENCY_SUCCESS_MESSAGE');

  // If an earlier call was cut off, the partner already has the booking: don't lock it again.
  if (!bookingInterpreter(current)) {
    try {
      yield* retryRequest(() => BookingApi.lockBookingToLanguageLine(booking));
    } catch (failure) {
      // The lock fails if an interpreter has accepted at the last moment, or if an earlier call has
      // already locked the booking.
      const now = yield* retryRequest(() => read(booking.id));
      if (ownInterpreter(now)) return yield* showOrder(now, INTERNAL_INTERPRETER);
      if (!isAgain) throw failure;
    }
  }
  const { sip, extension } = yield* retryRequest(() => BookingApi.generateSipRecord(booking));
  yield put({ type: 'LANGUAGE_LINE_SET_SIP_RECORD', payload: { ...sip, extension } });
  yield put({ type: 'LANGUAGE_LINE_SET_VOIP', payload: { voip } });
  const registering = voip.createAccount({
    name: Config.APP_NAME!,
    username: sip.username,
    domain: sip.host,
    password: sip.secret,
    transport: 'TLS',
  });
  yield withText(registering, 'NOBODY_REACHED');
}
