import { call, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { askSipPermission } from '@/platform/sip';
import type { Booking } from '../bookings/records';
import { errorDetails } from '../bookings/services/errorTexts';
import { put, showMessage, take, type Saga } from '../kit';
import { actions, type LanguageLineState, type Step } from './state';

// The overlay shows the state of an immediate phone booking, one booking at a time.

export const languageLineState = (): LanguageLineState => AppStore.getState().languageLine;

export function* showOrder(booking: Booking | null, step: Step, waitingTime: number | null = null) {
  yield put(actions.setBookingInfo(booking));
  yield put(actions.setStep(step));
  yield put(actions.updateWaitingTime(waitingTime));
  yield put(actions.setOpen(true));
}

export function* waitWhileShowing(...steps: Step[]) {
  while (steps.includes(languageLineState().step))
    yield take(['LANGUAGE_LINE_SET_STEP', 'LANGUAGE_LINE_RESET_STATES']);
}

/**
 * Waits until the user closes the overlay or ends the search. Ignores both while the overlay shows
 * another order.
 */
export function* waitForClose(id: Booking['id'] | undefined): Saga<true> {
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

/** Runs the steps of an order until its overlay is closed. Shows a message if they fail. */
export function* runWhileOpen(booking: Booking | undefined, steps: () => Saga) {
  try {
    yield race([call(steps), call(waitForClose, booking?.id)]);
  } catch (failure) {
    showFailure(failure, booking);
  }
}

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
  if (languageLineState().callPermission !== true) await askCallPermission();
  AppStore.dispatch({ type: 'LANGUAGE_LINE_LOCK_BOOKING_TO_LL', payload: booking, isAgain: true });
};

/**
 * Shows why the order or the call has failed. If the booking exists, the customer can call the
 * partner agency again.
 */
export const showFailure = (failure: unknown, booking?: Booking) => {
  const label = errorDetails(failure);
  // An error without a text means that the user was signed out, which also closes the overlay.
  if (!label) return;

  let isOverlayClosed = false;
  const closeOverlay = () => {
    // Close the overlay only once: `onClosed` runs after the fade-out, when the overlay may already
    // show the next order.
    if (isOverlayClosed) return;
    isOverlayClosed = true;
    const isOrderShown = languageLineState().bookingInfo?.id === booking?.id;
    if (isOrderShown) AppStore.dispatch(actions.reset());
  };
  const closeMessage = () => {
    Router.pop();
    closeOverlay();
  };
  const callAgainButton = {
    title: get('CALL_AGAIN'),
    onPress: () => {
      closeMessage();
      void callAgain(booking!);
    },
  };
  const canCallAgain = !!booking && !!Config.SIP_SOCKET_PATH;
  const okButton = { title: get('OK'), onPress: closeMessage, outline: canCallAgain };
  showMessage('warning', label, {
    bookingIds: booking && [booking.id],
    renderButtons: modalButtons(...(canCallAgain ? [callAgainButton] : []), okButton),
    // Close the overlay here, not only in the buttons: the message also closes without a tap, for
    // example if an interpreter accepts after all.
    onClosed: closeOverlay,
  });
};
