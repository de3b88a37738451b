import { get } from '@/i18n';
import { fetchOwn, loading, openFromHere, put, quiet, showOutcome, warning } from '../../kit';
import { isReviewOver } from '../rules';
import { BookingApi } from '../services';
import { asAssigned } from '../services/lists';

const { getBookingById } = BookingApi;

/** Who wants to see a booking that is gone, or that can't be fetched now, is told so. */
const opening = warning({
  *GET_BOOKING_BY_ID({ payload: { id, route = 'bookingDetailsModal' } }) {
    const open = openFromHere();
    const booking = yield* loading('NOTIFICATIONS_SET_LOADING', getBookingById, id);
    if (route === 'feedback' && isReviewOver(booking))
      return showOutcome('warning', get('FEEDBACK_DISABLE'));
    const parts = { isSessionTime: true, isTravelTime: false };
    open(route, { booking, ...(route === 'sessionAndTravelTime' && parts) });
  },
});

const refreshing = quiet({
  *GET_BOOKING_DETAILS_BY_ID({ payload: { id } }) {
    const booking = yield* loading('BOOKING_SET_LOADING', getBookingById, id);
    yield put({ type: 'SET_BOOKING_DETAILS', payload: asAssigned(booking) });
  },

  *GET_BOOKING_DETAILS_BY_ID_NO_LOADING({ payload: { id } }) {
    const booking = yield* fetchOwn(getBookingById, id);
    yield put({ type: 'SET_BOOKING_DETAILS', payload: booking });
  },
});

export const singleSagas = [...opening, ...refreshing];
