import { call, race } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import type { Booking } from '../bookings/records';
import { put, take } from '../kit';
import { actions } from './actions';
import { showFailure } from './failure';
import type { LanguageLineState, Step } from './state';

export const line = (): LanguageLineState => AppStore.getState().languageLine;

/** Puts an order into the overlay, which has room for one; none has a number yet while it is sent. */
export function* show(booking: Booking | null, step: Step, waitingTime: number | null = null) {
  yield put(actions.setBookingInfo(booking));
  yield put(actions.setStep(step));
  yield put(actions.updateWaitingTime(waitingTime));
  yield put(actions.setOpen(true));
}

/** Waits for as long as the overlay is at one of these steps. */
export function* untilPast(...steps: Step[]) {
  while (steps.includes(line().step))
    yield take(['LANGUAGE_LINE_SET_STEP', 'LANGUAGE_LINE_RESET_STATES']);
}

/** Ends when the overlay or its wait is ended while this order is in it. */
export function* closing(id: Booking['id'] | undefined): Generator<any, true, any> {
  let isShown = line().bookingInfo?.id === id;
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
