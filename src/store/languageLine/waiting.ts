import { call, race } from 'redux-saga/effects';
import type { Action } from '@/core/appStore';
import { startTimer } from '@/platform/timer';
import type { Booking } from '../bookings/records';
import { put } from '../kit';
import { actions } from './actions';
import { acceptance, cancellation, listen } from './news';
import { closing, line, show, untilPast } from './overlay';
import { STEPS } from './state';

const SECOND = 1000;
const WAIT = 180 * SECOND;

const { FINDING_INTERPRETER, INITIATE_LL_CALL, INTERNAL_INTERPRETER } = STEPS;

/** Counts the time down, also in the background, and shows it when the overlay has room for it. */
function countDown(booking: Booking) {
  let left = WAIT;
  return listen(
    (emit) => startTimer(SECOND, () => emit({})),
    function* () {
      const isOver = left < 0;
      left -= SECOND;
      const { isOpenModal, bookingInfo } = line();
      if (bookingInfo?.id === booking.id) yield put(actions.updateWaitingTime(left));
      else if (!isOpenModal) {
        yield put(actions.setMinimized(true));
        yield* show(booking, FINDING_INTERPRETER, left);
      }
      return isOver;
    },
  );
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
  const { waitingTime, bookingInfo, step } = line();
  const booking = payload ?? bookingInfo;
  // The one in the overlay may be waited for already.
  if (!booking || (!payload && waitingTime !== null)) return;
  if (step !== INITIATE_LL_CALL && step !== INTERNAL_INTERPRETER)
    yield* show(booking, FINDING_INTERPRETER, WAIT);
  const { interpreter, isOver, cancelled } = yield race({
    interpreter: call(acceptance, booking),
    isOver: call(countDown, booking),
    cancelled: call(cancellation, booking),
    isClosed: call(closing, booking.id),
  });
  if (interpreter) yield* showInterpreter({ ...booking, assigned_translator: interpreter });
  if (isOver || cancelled === 'elsewhere') yield put(actions.lockBookingToLanguageLine(booking));
  if (cancelled === 'here' && line().bookingInfo?.id === booking.id) yield put(actions.reset());
}
