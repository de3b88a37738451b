import { buffers, eventChannel } from '@redux-saga/core';
import { call, race } from '@redux-saga/core/effects';
import { type Action, AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { bookingInterpreter } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { askSipPermission } from '@/platform/sip';
import { startTimer } from '@/platform/timer';
import { pollBooking } from '../bookings/pollBooking';
import { errorText } from '../bookings/services/orders';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { put, take } from '../kit';
import { actions, type LanguageLineState, type Step, STEPS } from './face';

/** Asks whether the app may call, and keeps the answer. */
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
 * Says why there is nobody on the phone, and takes the overlay away with that, unless another order
 * is in it. The partner may have the booking by then, and nobody else would take it: who is left
 * without an interpreter can call again. An order that was refused has no booking.
 */
export const showFailure = (failure: unknown, booking?: Booking) => {
  const label = errorText(failure);
  // Without a text the session has ended, which closes the overlay as well.
  if (!label) return;
  let isClosed = false;
  // Once: the message fades after its answer, and the next order may have begun by then.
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
  Router.open('notificationModal', {
    notificationType: 'warning',
    label,
    booking,
    renderButtons: modalButtons(...(canCall ? [again] : []), {
      title: get('OK'),
      onPress: leave,
      outline: !!canCall,
    }),
    // The booking that is accepted after all, or a notification, closes the message as well.
    onClosed: closeOverlay,
  });
};

export const languageLineState = (): LanguageLineState => AppStore.getState().languageLine;

/** Puts an order into the overlay, which has room for one; none has a number yet while it is sent. */
export function* show(booking: Booking | null, step: Step, waitingTime: number | null = null) {
  yield put(actions.setBookingInfo(booking));
  yield put(actions.setStep(step));
  yield put(actions.updateWaitingTime(waitingTime));
  yield put(actions.setOpen(true));
}

/** Waits for as long as the overlay is at one of these steps. */
export function* untilPast(...steps: Step[]) {
  while (steps.includes(languageLineState().step))
    yield take(['LANGUAGE_LINE_SET_STEP', 'LANGUAGE_LINE_RESET_STATES']);
}

/** Ends when the overlay or its wait is ended while this order is in it. */
function* closing(id: Booking['id'] | undefined): Generator<any, true, any> {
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

/** Runs steps of an order until the overlay is closed over it, and says so when they fail. */
export function* whileOpen(booking: Booking | undefined, steps: () => Generator<any, void, any>) {
  try {
    yield race([call(steps), call(closing, booking?.id)]);
  } catch (failure) {
    showFailure(failure, booking);
  }
}

/** The agency's own who has taken the order, if that is who did. */
export const ownInterpreter = (booking: Partial<Booking>) => {
  const interpreter = bookingInterpreter(booking);
  return interpreter?.accepted_via === 'language-partner' ? null : interpreter;
};

type Ending = { now: Partial<Booking>; isTold: boolean };

/** Searches for one of the agency's own until somebody has taken the order, or cancelled it. */
function* searching({ id }: Booking): Generator<any, Ending, any> {
  let search!: ReturnType<typeof pollBooking>;
  const sights = eventChannel<Partial<Booking>>((emit) => {
    search = pollBooking(id, (now) => now && emit(now));
    return search.stop;
  }, buffers.expanding());
  /** Whoever cancels it on this phone is told there. */
  let isTold = false;
  try {
    for (;;) {
      const [now, sent] = yield race([
        take(sights),
        take(['BOOKING_CANCEL_BOOKING', 'UPDATE_CALENDER_EVENTS']),
      ]);
      if (now && (isCancelled(now) || ownInterpreter(now))) return { now, isTold };
      if (sent?.payload?.id !== id) continue;
      if (sent.type === 'BOOKING_CANCEL_BOOKING') isTold = true;
      else search.pollFaster();
    }
  } finally {
    sights.close();
  }
}

const SECOND = 1000;
const WAIT = 180 * SECOND;

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

/**
 * Counts the time down, and shows it when the overlay has room for it. A phone that was put away makes up
 * for it on return.
 */
function* countDown(booking: Booking): Generator<any, true, any> {
  const ticks = eventChannel<true>(
    (emit) => startTimer(SECOND, () => emit(true)),
    buffers.expanding(),
  );
  try {
    for (let left = WAIT; ; left -= SECOND) {
      yield take(ticks);
      const { isOpenModal, bookingInfo } = languageLineState();
      if (bookingInfo?.id === booking.id) yield put(actions.updateWaitingTime(left - SECOND));
      else if (!isOpenModal) {
        yield put(actions.setMinimized(true));
        yield* show(booking, FINDING_INTERPRETER, left - SECOND);
      }
      if (left < 0) return true;
    }
  } finally {
    ticks.close();
  }
}

/** Not in place of a call, or of an interpreter whom the customer has not seen yet. */
export function* showInterpreter(booking: Booking) {
  yield* untilPast(INITIATE_LL_CALL, INTERNAL_INTERPRETER);
  yield* show(booking, INTERNAL_INTERPRETER);
}

/** Each order waits for itself, whichever of them is to be seen. */
export function* waitForInterpreter({
  payload,
}: Action<'LANGUAGE_LINE_START_WAITING_INTERPRETER'>): Generator<any, void, any> {
  const { waitingTime, bookingInfo, step } = languageLineState();
  const booking = payload ?? bookingInfo;
  // The one in the overlay may be waited for already.
  if (!booking || (!payload && waitingTime !== null)) return;
  if (step !== INITIATE_LL_CALL && step !== INTERNAL_INTERPRETER)
    yield* show(booking, FINDING_INTERPRETER, WAIT);
  const { ending, isOver } = yield race({
    ending: call(searching, booking),
    isOver: call(countDown, booking),
    isClosed: call(closing, booking.id),
  });
  const { now, isTold }: Partial<Ending> = ending ?? {};
  if (now && !isCancelled(now)) yield* showInterpreter({ ...booking, ...now });
  else if (isOver || (now && !isTold)) yield put(actions.lockBookingToLanguageLine(booking));
  else if (isTold && languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}
