import { buffers, eventChannel } from '@redux-saga/core';
import { call, race } from '@redux-saga/core/effects';
import { type Action, AppStore } from '@/core/appStore';
import { bookingInterpreter } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { askSipPermission } from '@/platform/sip';
import { startTimer } from '@/platform/timer';
import { pollBooking } from '../bookings/pollBooking';
import { errorDetails } from '../bookings/services/errorTexts';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { put, showMessage, take, type Saga } from '../kit';
import { actions, type LanguageLineState, type Step, STEPS } from './state';

/** Asks for the permission to make calls, and stores the answer in the state. */
export const askCallPermission = async () => {
  const isGranted = await askSipPermission(Config.SIP_SOCKET_PATH, {
    title: get('APP_PERMISSION'),
    message: get('ACCESS_READ_PHONE_STATE'),
    buttonNeutral: get('ASK_ME_LATER'),
    buttonNegative: get('CANCEL'),
    buttonPositive: get('OK'),
  }).catch(() => false);
  AppStore.dispatch(actions.setCallPermission(isGranted));
};

const callAgain = async (booking: Booking) => {
  if (AppStore.getState().languageLine.callPermission !== true) await askCallPermission();
  AppStore.dispatch({ type: 'LANGUAGE_LINE_LOCK_BOOKING_TO_LL', payload: booking, isAgain: true });
};

/**
 * Shows why there is no interpreter. Closing the message also closes the overlay, unless that shows
 * another order meanwhile. If the booking exists, the customer can call the partner again: the
 * agency's own interpreters may no longer see it.
 */
export const showFailure = (failure: unknown, booking?: Booking) => {
  const label = errorDetails(failure);
  // No text means that the session has ended, which closes the overlay as well.
  if (!label) return;
  let isClosed = false;
  // Runs only once: `onClosed` comes after the fade-out, when the overlay may show the next order.
  const closeOverlay = () => {
    const { bookingInfo } = AppStore.getState().languageLine;
    if (!isClosed && bookingInfo?.id === booking?.id) AppStore.dispatch(actions.reset());
    isClosed = true;
  };
  const leave = () => {
    Router.pop();
    closeOverlay();
  };
  const again = {
    title: get('CALL_AGAIN'),
    onPress: () => {
      leave();
      void callAgain(booking!);
    },
  };
  const canCall = booking && Config.SIP_SOCKET_PATH;
  showMessage('warning', label, {
    bookingIds: booking && [booking.id],
    renderButtons: modalButtons(...(canCall ? [again] : []), {
      title: get('OK'),
      onPress: leave,
      outline: !!canCall,
    }),
    // The message is also closed when an interpreter accepts after all, or when a notification is
    // opened.
    onClosed: closeOverlay,
  });
};

export const languageLineState = (): LanguageLineState => AppStore.getState().languageLine;

/**
 * Shows an order in the overlay, which has room for only one. `booking` is null until the order is
 * placed.
 */
export function* showOrder(booking: Booking | null, step: Step, waitingTime: number | null = null) {
  yield put(actions.setBookingInfo(booking));
  yield put(actions.setStep(step));
  yield put(actions.updateWaitingTime(waitingTime));
  yield put(actions.setOpen(true));
}

/** Waits until the overlay has left all of these steps. */
export function* waitWhileAt(...steps: Step[]) {
  while (steps.includes(languageLineState().step))
    yield take(['LANGUAGE_LINE_SET_STEP', 'LANGUAGE_LINE_RESET_STATES']);
}

/**
 * Waits until the overlay is closed, or the search for an interpreter ends, while the overlay shows
 * this order.
 */
function* waitForClose(id: Booking['id'] | undefined): Saga<true> {
  let isShown = languageLineState().bookingInfo?.id === id;
  for (;;) {
    const { type, payload } = yield take([
      'LANGUAGE_LINE_SET_BOOKING_INFO',
      'LANGUAGE_LINE_END_WAITING_INTERPRETER',
      'LANGUAGE_LINE_RESET_STATES',
    ]);
    if (type === 'LANGUAGE_LINE_SET_BOOKING_INFO') isShown = payload?.id === id;
    else if (isShown) return true;
  }
}

/** Runs the steps of an order until its overlay is closed, and shows an error if they fail. */
export function* runWhileOpen(booking: Booking | undefined, steps: () => Saga) {
  try {
    yield race([call(steps), call(waitForClose, booking?.id)]);
  } catch (failure) {
    showFailure(failure, booking);
  }
}

/**
 * The agency's interpreter who has accepted the booking. Null for an interpreter of the partner.
 */
export const ownInterpreter = (booking: Partial<Booking>) => {
  const interpreter = bookingInterpreter(booking);
  return interpreter?.accepted_via === 'language-partner' ? null : interpreter;
};

type Ending = { current: Booking; isCancelledHere: boolean };

/** Polls a booking until it is cancelled or `isChanged` returns true. */
function* waitForChange({ id }: Booking, isChanged: (current: Booking) => boolean): Saga<Ending> {
  let polling!: ReturnType<typeof pollBooking>;
  const polled = eventChannel<Booking>((emit) => {
    polling = pollBooking(id, (current) => current && emit(current));
    return polling.stop;
  }, buffers.expanding());
  /** True if the booking was cancelled in this app, which shows its own message. */
  let isCancelledHere = false;
  try {
    for (;;) {
      const [current, sent] = yield race([
        take(polled),
        take(['BOOKING_CANCEL_BOOKING', 'UPDATE_CALENDER_EVENTS']),
      ]);
      if (current && (isCancelled(current) || isChanged(current)))
        return { current, isCancelledHere };
      if (sent?.payload?.id !== id) continue;
      if (sent.type === 'BOOKING_CANCEL_BOOKING') isCancelledHere = true;
      else polling.pollFaster();
    }
  } finally {
    polled.close();
  }
}

/**
 * Closes the overlay if the booking was cancelled in this app. Otherwise, calls the partner, which
 * first checks whether the booking was cancelled elsewhere.
 */
function* endWait(booking: Booking, isCancelledHere = false) {
  if (!isCancelledHere) yield put(actions.lockBookingToLanguageLine(booking));
  else if (languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}

const SECOND = 1000;
const WAITING_TIME = 180 * SECOND;

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

/**
 * Counts down the waiting time, and shows it whenever the overlay is free. Time in the background
 * counts, too.
 */
function* countDown(booking: Booking): Saga<true> {
  const ticks = eventChannel<true>(
    (emit) => startTimer(SECOND, () => emit(true)),
    buffers.expanding(),
  );
  try {
    for (let left = WAITING_TIME; ; left -= SECOND) {
      yield take(ticks);
      const { isOpenModal, bookingInfo } = languageLineState();
      if (bookingInfo?.id === booking.id) yield put(actions.updateWaitingTime(left - SECOND));
      else if (!isOpenModal) {
        yield put(actions.setMinimized(true));
        yield* showOrder(booking, FINDING_INTERPRETER, left - SECOND);
      }
      if (left < 0) return true;
    }
  } finally {
    ticks.close();
  }
}

/**
 * Shows the interpreter who has accepted, as soon as the overlay is free. Watches the booking until
 * the user closes the overlay, because the interpreter can still withdraw, and the booking can be
 * cancelled.
 */
export function* showInterpreter(booking: Booking) {
  yield* waitWhileAt(INITIATE_LL_CALL, INTERNAL_INTERPRETER);
  yield* showOrder(booking, INTERNAL_INTERPRETER);
  const { ending } = yield race({
    ending: call(waitForChange, booking, (current) => !ownInterpreter(current)),
    isClosed: call(waitForClose, booking.id),
  });
  if (ending) yield* endWait(booking, ending.isCancelledHere);
}

/**
 * Waits for an interpreter to accept an order. Several orders can wait at the same time, but the
 * overlay shows only one of them.
 */
export function* waitForInterpreter({
  payload,
}: Action<'LANGUAGE_LINE_START_WAITING_INTERPRETER'>) {
  const { waitingTime, bookingInfo, step } = languageLineState();
  const booking = payload ?? bookingInfo;
  // Stop if another saga is already waiting for the order in the overlay.
  if (!booking || (!payload && waitingTime !== null)) return;
  if (step !== INITIATE_LL_CALL && step !== INTERNAL_INTERPRETER)
    yield* showOrder(booking, FINDING_INTERPRETER, WAITING_TIME);
  const { ending, isClosed }: { ending?: Ending; isClosed?: true } = yield race({
    ending: call(waitForChange, booking, (current) => !!ownInterpreter(current)),
    isOver: call(countDown, booking),
    isClosed: call(waitForClose, booking.id),
  });
  if (isClosed) return;
  if (ending && !isCancelled(ending.current))
    yield* showInterpreter({ ...booking, ...ending.current });
  else yield* endWait(booking, ending?.isCancelledHere);
}
