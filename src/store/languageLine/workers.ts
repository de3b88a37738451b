/*
 * Runs the work behind the overlay's actions: it creates the booking, starts the wait for an
 * interpreter and calls the partner agency. The parts hand over to each other through actions, so
 * the wait runs in a saga of its own and outlives the order that started it. Closing the overlay
 * cancels an order or partner call in progress.
 */
import { call, race, select } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { uploadMessageFiles } from '../bookings/messageFiles';
import { BookingApi } from '../bookings/service';
import { quiet } from '../kit/endings';
import { once, put, take } from '../kit';
import { actions, type OrderForm } from './actions';
import { showFailure } from './failure';
import { callPartner } from './partnerCall';
import { STEPS } from './state';
import { waitForInterpreter } from './waiting';

/** Runs steps of a call until the overlay is closed, and says so when they fail. */
function* whileOpen(steps: () => Generator<any, void, any>) {
  try {
    // Whichever ends first cancels the other, so a reset stops the steps wherever they are
    // waiting.
    yield race([call(steps), take('LANGUAGE_LINE_RESET_STATES')]);
  } catch (failure) {
    showFailure(failure);
  }
}

function* order(form: OrderForm): Generator<any, void, any> {
  const message_files = yield call(uploadMessageFiles, form);
  const { booking } = yield call(BookingApi.createBooking, { ...form, message_files });
  // Must come before `startWaitingInterpreter`, which has no payload here and takes the order from
  // `bookingInfo`.
  yield put(actions.setBookingInfo(booking));
  CrashReporter.log(`Booking Created: ${booking.id}`);
  yield put(actions.setStep(STEPS.FINDING_INTERPRETER));
  yield put(actions.startWaitingInterpreter());
  yield put({ type: 'BOOKING_GET_MY_BOOKING' });
}

/** The call belongs to the account that is being left. */
function* leave() {
  const { voip, sipCall } = yield select(({ languageLine }) => languageLine);
  // Not awaited, and a failure is ignored, so the reset below follows in any case.
  if (sipCall) voip?.hangUp(sipCall).catch(() => {});
  yield put(actions.reset());
}

const orderSagas = quiet({
  *LANGUAGE_LINE_CONFIRM_BOOKING({ payload: { onFinish, ...form } }) {
    yield put(actions.setOpen(true));
    try {
      yield* whileOpen(() => order(form));
    } finally {
      // Runs after success, failure and closing alike, so the form is told in each case.
      onFinish?.();
    }
  },
});

const callSagas = quiet({
  // A second one must not cancel the wait that is on.
  'LANGUAGE_LINE_START_WAITING_INTERPRETER.every': waitForInterpreter,

  *LANGUAGE_LINE_END_WAITING_INTERPRETER() {
    const { bookingInfo } = yield select(({ languageLine }) => languageLine);
    yield put(actions.lockBookingToLanguageLine(bookingInfo));
  },

  *LANGUAGE_LINE_LOCK_BOOKING_TO_LL({ payload: booking }) {
    yield* whileOpen(() => callPartner(booking));
  },

  USER_LOGOUT: leave,
});

export const sagas = [...once(orderSagas), ...callSagas];
