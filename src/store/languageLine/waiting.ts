import { buffers, eventChannel } from '@redux-saga/core';
import { call, race } from '@redux-saga/core/effects';
import type { Action } from '@/core/appStore';
import { bookingInterpreter } from '@/core/bookingPeople';
import { startTimer } from '@/platform/timer';
import { pollBooking } from '../bookings/pollBooking';
import type { Booking } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { put, take, type Saga } from '../kit';
import { languageLineState, showOrder, waitForClose, waitWhileShowing } from './overlay';
import { actions, STEPS } from './state';

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

const SECOND_MS = 1000;
const WAITING_TIME_MS = 180 * SECOND_MS;

/**
 * The agency's own interpreter who has accepted the booking. Null for an interpreter of the partner
 * agency.
 */
export const ownInterpreter = (booking: Partial<Booking>) => {
  const interpreter = bookingInterpreter(booking);
  return interpreter?.accepted_via === 'language-partner' ? null : interpreter;
};

/** `isCancelledHere`: the booking was cancelled in this app, which has already shown a message. */
type Ending = { current: Booking; isCancelledHere: boolean };

/** Polls a booking until it is cancelled or `isChanged` returns true. */
function* waitForChange({ id }: Booking, isChanged: (current: Booking) => boolean): Saga<Ending> {
  let polling!: ReturnType<typeof pollBooking>;
  const polled = eventChannel<Booking>((emit) => {
    polling = pollBooking(id, (current) => current && emit(current));
    return polling.stop;
  }, buffers.expanding());
  let isCancelledHere = false;
  try {
    for (;;) {
      const [current, action] = yield race([
        take(polled),
        take(['BOOKING_CANCEL_BOOKING', 'UPDATE_CALENDER_EVENTS']),
      ]);
      if (current && (isCancelled(current) || isChanged(current)))
        return { current, isCancelledHere };
      if (action?.payload?.id !== id) continue;
      if (action.type === 'BOOKING_CANCEL_BOOKING') isCancelledHere = true;
      else polling.pollFaster();
    }
  } finally {
    polled.close();
  }
}

/**
 * After a cancellation in this app, closes the overlay. Otherwise calls the partner agency:
 * `callPartner` first checks whether the booking was cancelled on another device.
 */
function* endWait(booking: Booking, isCancelledHere = false) {
  if (!isCancelledHere) yield put(actions.lockBookingToLanguageLine(booking));
  else if (languageLineState().bookingInfo?.id === booking.id) yield put(actions.reset());
}

/**
 * Counts down the time until the partner agency is called, also while the app is in the background.
 * Shows it in the call overlay, unless that shows another order.
 */
function* countDown(booking: Booking): Saga<true> {
  const ticks = eventChannel<true>(
    (emit) => startTimer(SECOND_MS, () => emit(true)),
    buffers.expanding(),
  );
  try {
    for (let timeLeft = WAITING_TIME_MS - SECOND_MS; ; timeLeft -= SECOND_MS) {
      yield take(ticks);
      const { isOpenModal, bookingInfo } = languageLineState();
      if (bookingInfo?.id === booking.id) yield put(actions.updateWaitingTime(timeLeft));
      else if (!isOpenModal) {
        yield put(actions.setMinimized(true));
        yield* showOrder(booking, FINDING_INTERPRETER, timeLeft);
      }
      if (timeLeft < -SECOND_MS) return true;
    }
  } finally {
    ticks.close();
  }
}

/**
 * Shows the interpreter who has accepted. Until the user closes the overlay, watches for the
 * interpreter's withdrawal and a cancellation of the booking.
 */
export function* showInterpreter(booking: Booking) {
  // Wait while the overlay shows the call or the interpreter of another order.
  yield* waitWhileShowing(INITIATE_LL_CALL, INTERNAL_INTERPRETER);
  yield* showOrder(booking, INTERNAL_INTERPRETER);
  const { ending } = yield race({
    ending: call(waitForChange, booking, (current) => !ownInterpreter(current)),
    isClosed: call(waitForClose, booking.id),
  });
  if (ending) yield* endWait(booking, ending.isCancelledHere);
}

/** Waits for an interpreter to accept an order. Several orders can wait at the same time. */
export function* waitForInterpreter({
  payload,
}: Action<'LANGUAGE_LINE_START_WAITING_INTERPRETER'>) {
  const { waitingTime, bookingInfo, step } = languageLineState();
  const booking = payload ?? bookingInfo;
  const isWaitingAlready = !payload && waitingTime !== null;
  if (!booking || isWaitingAlready) return;
  if (step !== INITIATE_LL_CALL && step !== INTERNAL_INTERPRETER)
    yield* showOrder(booking, FINDING_INTERPRETER, WAITING_TIME_MS);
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
