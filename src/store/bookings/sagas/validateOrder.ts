import { delay, join, race, spawn } from '@redux-saga/core/effects';
import { Router } from '@/core/router';
import { alertErrors, fetchWithSpinner, put, waitUntilInFront, withSpinner } from '../../kit';
import { reloadUser } from '../../session/account';
import type { BookingOrder } from '../forms';
import { BookingApi } from '../services';
import { errorSummary } from '../services/errorTexts';
import { askUser } from './askUser';
import { findImmediateBooking, forgetSimilar } from './duplicateOrders';
import { similarBookingQuestion } from './orderTexts';
import { openImmediateWait } from './placeOrder';
import { rememberHighestId } from './unconfirmedOrders';

const PROFILE_TIMEOUT_MS = 10_000;

/**
 * The customer may already have placed this immediate order, but the response was lost. If so,
 * opens the screen that waits for its interpreter.
 */
function* waitForEarlierBooking(order: BookingOrder) {
  if (!order.is_immediate || order.customer_id) return;
  const earlier = yield* withSpinner('BOOKING_SET_LOADING', findImmediateBooking(order));
  if (!earlier) return;
  yield put({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: order });
  openImmediateWait(earlier.booking);
}

export const validationSagas = alertErrors(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: { data: booking, ...entered }, advanceBooking }) {
      const form = Router.uncoveredScene();
      const profile = yield spawn(reloadUser);
      const request = advanceBooking?.isRecurring
        ? BookingApi.validateRecurringBooking
        : BookingApi.validate;
      const draft = { data: booking };
      const validationResponse = yield* fetchWithSpinner('BOOKING_SET_LOADING', request, draft);
      rememberHighestId([{ id: validationResponse.booking_exists?.id ?? 0 }]);
      // Wait for the profile, which prefills the address. An immediate order needs no address.
      if (!booking.is_immediate)
        yield* withSpinner('BOOKING_SET_LOADING', function* () {
          yield race([join(profile), delay(PROFILE_TIMEOUT_MS)]);
        });
      if (!(yield* waitUntilInFront(form))) return;

      const question = similarBookingQuestion(validationResponse);
      if (question) {
        const answer = yield* askUser(question);
        if (answer === 'no') yield* waitForEarlierBooking(booking);
        if (answer) forgetSimilar(booking);
        if (answer !== 'yes') return;
      }
      Router.open('bookingConfirmation', {
        advanceBooking,
        validationResponse,
        booking,
        ...entered,
      });
    },
  },
  (_action, failure) => ({ label: errorSummary(failure) }),
);
