import { call } from 'redux-saga/effects';
import { isListedEdition } from '@/core/isListedEdition';
import { sendToCompanion } from '@/platform/companion';
import { fetchOwn, interpretersOnly, loading, put, quiet } from '../../kit';
import { removeNullCustomerType, removeTextTranslations } from '../filters';
import type { ListOptions } from '../forms';
import { BookingApi } from '../services';
import { companionMessage } from './companionMessage';
import { isToReport } from './isToReport';

const {
  bookingsTorReport,
  getBookingConfirmationFills,
  getMyEmergencyBooking,
  history,
  missedBookings,
  myBooking,
  needFeedback,
  plannedBookings,
  potentialBooking,
} = BookingApi;

const mine = (options: ListOptions | void) =>
  Promise.all([myBooking(options), getMyEmergencyBooking(options)]);

/** What was missed is only an extra: without it the offers still count. */
const offeredAndMissed = () =>
  Promise.all([
    potentialBooking(),
    isListedEdition() ? missedBookings().catch(() => undefined) : undefined,
  ]);

export const listSagas = quiet({
  *BOOKING_GET_MY_BOOKING({ payload: options }) {
    const [{ emergency, normal, meta }, immediate] = yield* loading(
      'BOOKING_SET_IS_FETCHING',
      mine,
      options,
    );
    yield put({ type: 'BOOKING_SET_MY_EMERGENCY_BOOKINGS', bookings: immediate });
    const bookings = {
      emergency: removeNullCustomerType(removeTextTranslations(emergency)),
      normal: removeNullCustomerType(removeTextTranslations(normal)),
      meta,
    };
    yield put({ type: 'BOOKING_SET_MY_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR' });
    yield call(sendToCompanion, () => companionMessage(bookings));
  },

  BOOKING_GET_POTENTIAL_BOOKING: interpretersOnly(function* () {
    const [offered, missed] = yield* loading('BOOKING_SET_IS_POTENTIAL_FETCHING', offeredAndMissed);
    if (missed)
      yield put({ type: 'BOOKING_SET_MISSED_BOOKING', bookings: removeNullCustomerType(missed) });
    const bookings = removeNullCustomerType(removeTextTranslations(offered));
    yield put({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_POTENTIAL_TO_CALENDAR' });
  }),

  BOOKING_GET_MISSED_BOOKING: interpretersOnly(function* () {
    const missed = yield* loading('BOOKING_SET_IS_POTENTIAL_FETCHING', missedBookings);
    const bookings = removeNullCustomerType(removeTextTranslations(missed));
    yield put({ type: 'BOOKING_SET_MISSED_BOOKING', bookings });
  }),

  BOOKING_GET_PLANNED_BOOKINGS: interpretersOnly(function* () {
    const planned = yield* loading('BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS', plannedBookings);
    const bookings = removeNullCustomerType(planned);
    yield put({ type: 'BOOKING_SET_PLANNED_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR' });
  }),

  *BOOKING_GET_BOOKINGS_TO_REPORT() {
    const over = yield* loading('BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT', bookingsTorReport);
    const bookings = removeNullCustomerType(over.filter(isToReport));
    yield put({ type: 'BOOKING_SET_BOOKINGS_TO_REPORT', bookings });
  },

  *BOOKING_GET_BOOKING_HISTORY({ payload: options }) {
    const answer = yield* loading('BOOKING_SET_IS_FETCHING', history, options);
    const data = { ...answer.data, bookings: removeNullCustomerType(answer.data.bookings) };
    yield put({ type: 'BOOKING_SET_HISTORY_BOOKINGS', bookings: { ...answer, data } });
  },

  *BOOKING_GET_NEED_FEEDBACK() {
    const over = yield* loading('BOOKING_SET_IS_FETCHING_NEED_FEEDBACK', needFeedback);
    yield put({ type: 'BOOKING_SET_NEED_FEEDBACK', bookings: removeNullCustomerType(over) });
  },

  *BOOKING_GET_EMAILS_CONFIRMATION() {
    const fills = (yield* fetchOwn(getBookingConfirmationFills))?.['confirmation-fills'];
    if (fills) yield put({ type: 'BOOKING_SET_EMAILS_CONFIRMATION', payload: fills });
  },
});
