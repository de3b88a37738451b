import { delay, join, race, spawn } from '@redux-saga/core/effects';
import { Router } from '@/core/router';
import { alertErrors, fetchWithSpinner, waitUntilInFront, withSpinner } from '../../kit';
import { reloadUser } from '../../session/account';
import type { BookingOrder } from '../forms';
import { BookingApi } from '../services';
import { errorSummary } from '../services/errorTexts';
import { askUser } from './askUser';
import { findImmediateBooking, finishImmediateOrder, forgetSimilar } from './duplicateOrders';
import { similarBookingQuestion } from './orderTexts';
import { openImmediateWait } from './placeOrder';
import { rememberHighestId } from './unconfirmedOrders';

const PROFILE_TIMEOUT_MS = 10_000;

/**
 * The customer may already have placed this immediate order, but the response was lost. If so,
 * opens the screen that waits for its interpreter.
 */
function* waitForEarlierBooking(order: BookingOrder, isEdited: boolean) {
  if (!order.is_immediate || order.customer_id) return;
  const search = findImmediateBooking(order, { acceptsOlder: true });
  const earlier = yield* withSpinner('BOOKING_SET_LOADING', search);
  if (!earlier) return;
  openImmediateWait(earlier.booking);
  yield* finishImmediateOrder(order, { ...earlier, lacksChanges: isEdited });
}

export const validationSagas = alertErrors(
  {
    *BOOKING_VALIDATE_BOOKING({ payload, advanceBooking }) {
      const { data: booking, isEdited = false, ...entered } = payload;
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
        if (answer === 'no') yield* waitForEarlierBooking(booking, isEdited);
        if (answer) forgetSimilar(booking, validationResponse.booking_exists!);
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
