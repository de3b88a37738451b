import { inParallel, LATER, showSuccess, withSpinner } from '../../kit';
import type { PlannedRejection, SeenBooking } from '../forms';
import type { Booking } from '../records';
import { isMine, isOffer } from '../rules';
import { BookingApi } from '../services';
import { alertBookingErrors } from './alertBookingErrors';
import { changesSince, changeStatus, ensureUnchanged, removeFromCalendars } from './changeStatus';
import { closeDetails } from './details';
import { withListReload } from './reloadLists';

/**
 * Whether the interpreter has rejected an offer: it is no longer in their lists, although others
 * can still accept it.
 */
const isRejected = async ({ id }: Booking) => {
  const offers = [...(await BookingApi.potentialBooking()), ...(await BookingApi.missedBookings())];
  if (offers.some((offer) => offer.id === id)) return false;
  // The offer is in neither list: the interpreter has rejected it, or it is no longer open to
  // anybody. Only count it as rejected if it is still open.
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

export const rejectionSagas = alertBookingErrors({
  BOOKING_REJECT_BOOKING: inParallel(
    withListReload(['BOOKING_GET_POTENTIAL_BOOKING'], ({ payload: offer }) =>
      withSpinner('BOOKING_SET_LOADING', rejectOffer(offer)),
    ),
  ),

  // Reload the planned bookings and the user's own bookings: both lists contain the rejected one.
  BOOKING_REJECT_PLANNED_BOOKING: inParallel(
    withListReload(
      ['BOOKING_GET_PLANNED_BOOKINGS', 'BOOKING_GET_MY_BOOKING'],
      ({ payload: rejection }) => withSpinner('BOOKING_SET_LOADING', rejectPlanned(rejection)),
    ),
  ),
});
