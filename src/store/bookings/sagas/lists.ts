import { call } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasCompanion, sendToCompanion } from '@/platform/companion';
import {
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  interpretersOnly,
  put,
  type Saga,
} from '../../kit';
import type { ListOptions } from '../forms';
import {
  removeNullCustomerType,
  selectVisible,
  selectVisibleByUrgency,
  selectVisibleHistory,
} from '../listHelpers';
import type { Booking, MyBookings } from '../records';
import { BookingRules, isCompleted, isReviewOver, wasAttended } from '../rules';
import { BookingApi } from '../services';
import { companionEntry } from './companion';

const getFilter = () => AppStore.getState().user.bookingViewPreference;

/**
 * Loads a list with the user's filter. If the filter changes meanwhile, the response belongs to the
 * old one: load the first page with the new filter instead.
 */
function* fetchFiltered<List>(
  spinner: ActionType,
  request: (options: ListOptions | void) => Promise<List>,
  options: ListOptions | void,
): Saga<List> {
  const filter = getFilter();
  const list = yield* fetchWithSpinner(spinner, request, options);
  if (filter === getFilter()) return list;
  return yield* fetchFiltered(spinner, request, options && { ...options, page: undefined });
}

const fetchMyBookings = (options: ListOptions | void) =>
  Promise.all([BookingApi.myBooking(options), BookingApi.getMyEmergencyBooking(options)]);

/** Whether the first page contains all of the user's bookings. */
const isComplete = (meta: MyBookings['meta']) => {
  const links = meta?.pagination.links;
  const isLastPage = Array.isArray(links) && links.length === 0;
  return isLastPage && !getFilter();
};

const hasMissingReports = (booking: Booking): boolean => {
  if (!wasAttended(booking)) return false;
  if (BookingRules.showFeedback(booking)) return true;
  if (booking.session_time_report_counter !== 0) return false;
  const lacksSessionTime = isCompleted(booking) && booking.translator_reported_session_time === 0;
  const lacksTravelTime =
    Config.TRAVEL_TIME_REPORT === 'true' && BookingRules.showTravelTime(booking);
  return lacksSessionTime || lacksTravelTime;
};

export const listSagas = ignoreErrors({
  *BOOKING_GET_MY_BOOKING({ payload: options }) {
    const [{ meta, ...mine }, immediate] = yield* fetchFiltered(
      'BOOKING_SET_IS_FETCHING',
      fetchMyBookings,
      options,
    );
    yield put({ type: 'BOOKING_SET_MY_EMERGENCY_BOOKINGS', bookings: immediate });
    yield put({
      type: 'BOOKING_SET_MY_BOOKINGS',
      bookings: { ...selectVisibleByUrgency(mine), meta },
    });
    // The calendars also need the bookings of the later pages. Load them all with the first page,
    // and not again whenever the user scrolls to another one.
    if ((options?.page ?? 0) > 1) return;
    const all = isComplete(meta) ? [...immediate, ...mine.normal] : undefined;
    yield put({ type: 'BOOKING_GET_ALL_MY_BOOKINGS', payload: all });
  },

  *BOOKING_GET_ALL_MY_BOOKINGS({ payload: loaded }) {
    // Customers have no calendar: they need the full list only for a companion app on a watch.
    if (!AppStore.getState().user.isTranslator && !hasCompanion) return;
    const bookings = selectVisible(loaded ?? (yield* fetchForAccount(BookingApi.allMyBookings)));
    yield put({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR' });
    yield call(sendToCompanion, () => ({ bookings: bookings.map(companionEntry) }));
  },

  BOOKING_GET_POTENTIAL_BOOKING: interpretersOnly(function* () {
    if (Config.ENV !== 'ZEBAPP') yield put({ type: 'BOOKING_GET_MISSED_BOOKING' });
    const offers = yield* fetchWithSpinner(
      'BOOKING_SET_IS_POTENTIAL_FETCHING',
      BookingApi.potentialBooking,
    );
    yield put({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: selectVisible(offers) });
    yield put({ type: 'CALENDAR_SET_POTENTIAL_TO_CALENDAR' });
  }),

  BOOKING_GET_MISSED_BOOKING: interpretersOnly(function* () {
    const missed = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS',
      BookingApi.missedBookings,
    );
    yield put({ type: 'BOOKING_SET_MISSED_BOOKING', bookings: removeNullCustomerType(missed) });
  }),

  BOOKING_GET_PLANNED_BOOKINGS: interpretersOnly(function* () {
    const planned = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS',
      BookingApi.plannedBookings,
    );
    yield put({ type: 'BOOKING_SET_PLANNED_BOOKINGS', bookings: removeNullCustomerType(planned) });
    yield put({ type: 'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR' });
  }),

  *BOOKING_GET_BOOKINGS_TO_REPORT() {
    const past = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT',
      BookingApi.bookingsTorReport,
    );
    const bookings = removeNullCustomerType(past.filter(hasMissingReports));
    yield put({ type: 'BOOKING_SET_BOOKINGS_TO_REPORT', bookings });
  },

  *BOOKING_GET_BOOKING_HISTORY({ payload: options }) {
    const history = yield* fetchFiltered(
      'BOOKING_SET_IS_FETCHING_HISTORY',
      BookingApi.history,
      options,
    );
    yield put({ type: 'BOOKING_SET_HISTORY_BOOKINGS', bookings: selectVisibleHistory(history) });
  },

  *BOOKING_GET_NEED_FEEDBACK() {
    const past = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_NEED_FEEDBACK',
      BookingApi.needFeedback,
    );
    const { isTranslator } = AppStore.getState().user;
    // Interpreters can only review recent bookings: leave out the older ones.
    const open = isTranslator ? past.filter((booking) => !isReviewOver(booking)) : past;
    yield put({ type: 'BOOKING_SET_NEED_FEEDBACK', bookings: removeNullCustomerType(open) });
  },

  *BOOKING_GET_EMAILS_CONFIRMATION() {
    const response = yield* fetchForAccount(BookingApi.getBookingConfirmationFills);
    const fills = response?.['confirmation-fills'];
    if (fills) yield put({ type: 'BOOKING_SET_EMAILS_CONFIRMATION', payload: fills });
  },
});
