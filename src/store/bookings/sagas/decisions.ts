import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { parsedError } from '@/core/http/serviceError';
import { immediateCall } from '@/core/immediateCall';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { changesText } from '../changeTexts';
import { changesOf } from '../differences';
import type { Cancellation, PlannedRejection, SeenBooking } from '../forms';
import type { Booking } from '../records';
import { isCancelled, isMine, isOffer, isTaken } from '../rules';
import { BookingApi } from '../services';
import { keepChosenSlot } from '../slots';
import { withSpinner, fetchForAccount, LATER, put, ignoreErrors, showSuccess } from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { changeStatus, ensureUnchanged } from './changeStatus';
import { closeDetails } from './details';
import { withListReload } from './reloadLists';

/** Removes a booking that the user no longer has from the device's calendar and from the app's. */
export function* removeFromCalendars(booking: SeenBooking) {
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR', payload: booking.id });
  yield put({ type: 'CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', payload: booking });
  yield put({ type: 'UPDATE_CALENDER_EVENTS', payload: booking });
}

/** Describes what has changed since the user saw the booking. Passed to `ensureUnchanged`. */
export const changesSince = (seen: SeenBooking) => (current: Booking) => {
  const changes = changesText(changesOf(seen, keepChosenSlot(seen, current)));
  const isNewlyTaken = !!seen.status_id && !isTaken(seen) && isTaken(current);
  if (!isNewlyTaken) return changes;
  const params = { number: current.id };
  // Tell customers that an interpreter has accepted: a late cancellation then costs money.
  if (AppStore.getState().user.isCustomer)
    return [get('BOOKING_ACCEPTED_TITLE', params), changes].filter(Boolean).join('\n');
  // The server may have assigned an offer to the interpreter just before they rejected it.
  return isMine(current) ? get('BOOKING_ASSIGNED_TITLE', params) : changes;
};

/** Whether the booking is cancelled, or the signed-in interpreter no longer has it. */
export const isNoLongerMine = (current: Booking) =>
  isCancelled(current) || (!AppStore.getState().user.isCustomer && !isMine(current));

/**
 * A customer cancels the booking. An interpreter withdraws from it, and others can accept it again.
 */
export function* cancelOrWithdraw(booking: Cancellation) {
  const { isCustomer } = AppStore.getState().user;
  const send = () => (isCustomer ? BookingApi.cancel(booking) : BookingApi.widthraw(booking));
  const isDone = yield* ensureUnchanged(booking, changesSince(booking), isNoLongerMine);
  if (!isDone) yield* changeStatus(booking.id, send, isNoLongerMine);
  yield* removeFromCalendars(booking);
}

export const callUs = () => void immediateCall(Config.SMSNUMBER ?? '');

/**
 * Whether the server has rejected a cancellation because it is too late: only a call can still
 * cancel the booking. The server's message is always in Swedish.
 */
export const isTooLate = (message: string) => /inom (24|48) timmar/.test(message);

/** The buttons or texts of the message about a rejected cancellation. */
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

/**
 * Whether the interpreter has rejected an offer: it is no longer in their lists, although others
 * can still accept it.
 */
const isRejected = async ({ id }: Booking) => {
  const offered = [
    ...(await BookingApi.potentialBooking()),
    ...(await BookingApi.missedBookings()),
  ];
  if (offered.some((offer) => offer.id === id)) return false;
  // Cancelled bookings are missing in the lists, too: check that this one is still on offer.
  return isOffer(await BookingApi.getBookingById(id));
};

function* rejectOffer(offer: SeenBooking) {
  yield* ensureUnchanged(offer, changesSince(offer));
  const send = () => BookingApi.reject(offer);
  yield* changeStatus(offer.id, send, isRejected, ['offer', offer.id]);
  yield* removeFromCalendars(offer);
  closeDetails(offer);
  showSuccess('DENY_MESSAGE', { bookingIds: [offer.id], wait: LATER });
}

function* rejectPlanned({ booking, onFinished }: PlannedRejection) {
  yield* ensureUnchanged(booking, changesSince(booking));
  const send = () => BookingApi.rejectPlannedBooking(booking);
  yield* changeStatus(booking.id, send, (current) => !isMine(current), ['plan', booking.id]);
  yield* removeFromCalendars(booking);
  onFinished?.();
  closeDetails(booking);
  showSuccess('SUCCESS', { bookingIds: [booking.id], wait: LATER });
}

// With `.every`, a decision doesn't cancel the saga of the previous one: both are sent, and each
// shows its own message.
export const decisionSagas = [
  ...alertBookingErrors({
    'BOOKING_REJECT_BOOKING.every': withListReload(
      ['BOOKING_GET_POTENTIAL_BOOKING'],
      ({ payload: offer }) => withSpinner('BOOKING_SET_LOADING', rejectOffer(offer)),
    ),

    // Reload both lists, since each of them contains the planned bookings.
    'BOOKING_REJECT_PLANNED_BOOKING.every': withListReload(
      ['BOOKING_GET_PLANNED_BOOKINGS', 'BOOKING_GET_MY_BOOKING'],
      ({ payload: rejection }) => withSpinner('BOOKING_SET_LOADING', rejectPlanned(rejection)),
    ),
  }),

  ...alertBookingErrors(
    {
      'BOOKING_CANCEL_BOOKING.every': withListReload(
        ['BOOKING_GET_POTENTIAL_BOOKING', 'BOOKING_GET_MY_BOOKING', 'BOOKING_GET_BOOKING_HISTORY'],
        function* ({ payload: booking }) {
          yield* withSpinner('BOOKING_SET_LOADING', cancelOrWithdraw(booking));
          // After a withdrawal, the booking is open again: close its details, which would offer it
          // to the same interpreter.
          if (AppStore.getState().user.isTranslator) closeDetails(booking);
          showSuccess('BOOKING_CANCELLED', { bookingIds: [booking.id], wait: 0 });
        },
      ),
    },
    (_booking, failure) => cancellationErrorOptions(failure),
  ),

  ...ignoreErrors({
    *GET_BOOKING_LCR({ payload: id }) {
      // Clear the rules of the previous booking, so that the form doesn't apply them while the new
      // ones load.
      yield put({ type: 'SET_BOOKING_LCR', payload: null });
      const rules = yield* fetchForAccount(BookingApi.getInvoiceLcr, id);
      yield put({ type: 'SET_BOOKING_LCR', payload: rules });
    },
  }),
];
