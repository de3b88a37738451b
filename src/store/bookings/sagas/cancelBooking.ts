import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { ensureOnline } from '@/core/http/connection';
import { parsedError } from '@/core/http/serviceError';
import { immediateCall } from '@/core/immediateCall';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import {
  fetchForAccount,
  ignoreErrors,
  inParallel,
  put,
  showSuccess,
  withSpinner,
} from '../../kit';
import type { Cancellation } from '../forms';
import { BookingApi } from '../services';
import { alertBookingErrors } from './alertBookingErrors';
import {
  changesSince,
  changeStatusIfUnchanged,
  isNoLongerMine,
  removeFromCalendars,
} from './changeStatus';
import { closeDetails } from './details';
import { withListReload } from './reloadLists';

/**
 * Cancels the booking for a customer. For an interpreter, only withdraws from it, so that others
 * can accept it.
 */
export function* cancelOrWithdraw(booking: Cancellation) {
  const { isCustomer } = AppStore.getState().user;
  const send = () => (isCustomer ? BookingApi.cancel(booking) : BookingApi.widthraw(booking));
  yield* fetchForAccount(ensureOnline, 'INTERNET_PROBLEM_CANCEL_BOOKING');
  yield* changeStatusIfUnchanged(booking, changesSince(booking), send, isNoLongerMine);
  yield* removeFromCalendars(booking);
}

export const callUs = () => void immediateCall(Config.SMSNUMBER ?? '');

/**
 * Whether the server has rejected a cancellation because it is too late: only a call can still
 * cancel the booking. The server's message is always in Swedish.
 */
export const isTooLate = (message: string) => /inom (24|48) timmar/.test(message);

export const cancellationErrorOptions = (failure: unknown) => {
  const { message } = parsedError(failure);
  if (isTooLate(message))
    return {
      wait: 0,
      renderButtons: modalButtons(
        { title: get('CALL_NOW'), onPress: callUs },
        { title: get('OK'), onPress: Router.pop, outline: true },
      ),
    };
  if (message !== 'employee_cannot_cancel_assinged_bookings') return {};
  return {
    title: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_TITLE'),
    label: get('EMPLOYED_INTERPRETER_CANCEL_ALERT_MESSAGE'),
  };
};

export const cancellationSagas = [
  ...alertBookingErrors(
    {
      BOOKING_CANCEL_BOOKING: inParallel(
        withListReload(
          [
            'BOOKING_GET_POTENTIAL_BOOKING',
            'BOOKING_GET_MY_BOOKING',
            'BOOKING_GET_BOOKING_HISTORY',
          ],
          function* ({ payload: { onCancelled, ...booking } }) {
            yield* withSpinner('BOOKING_SET_LOADING', cancelOrWithdraw(booking));
            onCancelled?.();
            // After a withdrawal, the booking is open again: close its details, which would offer it
            // to the same interpreter.
            if (AppStore.getState().user.isTranslator) closeDetails(booking);
            showSuccess('BOOKING_CANCELLED', { bookingIds: [booking.id], wait: 0 });
          },
        ),
      ),
    },
    (_booking, failure) => cancellationErrorOptions(failure),
  ),

  ...ignoreErrors({
    *GET_BOOKING_LCR({ payload: id }) {
      // Clear the late-cancellation rules of the previous booking: if the request fails, they would
      // be shown for this one.
      yield put({ type: 'SET_BOOKING_LCR', payload: null });
      const rules = yield* fetchForAccount(BookingApi.getInvoiceLcr, id);
      yield put({ type: 'SET_BOOKING_LCR', payload: rules });
    },
  }),
];
