import { select } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { BookingCache, type CacheRecord, type Stored } from '@/core/storage';
import { put } from '../../kit';
import { quiet } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';
import { interpretersOnly } from '../../kit/interpretersOnly';
import { loading } from '../../kit/loading';
import { cachedList } from '../cachedList';
import { removeNullCustomerType, removeTextTranslations } from '../filters';
import type { Booking, BookingHistory, MyBookings } from '../records';

const { getBookingsToReport, getHistory, getMyBooking, getPlannedBookings, getPotentialBooking } =
  new BookingCache();

/** Shows the list as it was last committed, until the back-end has answered. */
const show = <List>(
  spinner: ActionType,
  read: () => Promise<Stored<CacheRecord>>,
  commit: (list: List) => Action,
) =>
  function* (): Generator<any, void, any> {
    const list = cachedList<List>(yield* loading(spinner, read));
    if (list) yield put(commit(list));
  };

export const cachedListSagas = quiet({
  BOOKING_GET_LOCAL_MY_BOOKING: show(
    'BOOKING_SET_IS_FETCHING',
    getMyBooking,
    ({ emergency, normal }: MyBookings) => ({
      type: 'BOOKING_SET_MY_BOOKINGS',
      bookings: {
        emergency: removeNullCustomerType(removeTextTranslations(emergency)),
        normal: removeNullCustomerType(removeTextTranslations(normal)),
      },
    }),
  ),

  BOOKING_GET_LOCAL_POTENTIAL_BOOKING: interpretersOnly(
    show('BOOKING_SET_IS_FETCHING', getPotentialBooking, (offered: Booking[]) => ({
      type: 'BOOKING_SET_POTENTIAL_BOOKINGS',
      bookings: removeNullCustomerType(removeTextTranslations(offered)),
    })),
  ),

  BOOKING_GET_LOCAL_PLANNED_BOOKING: interpretersOnly(
    show('BOOKING_SET_IS_FETCHING', getPlannedBookings, (planned: Booking[]) => ({
      type: 'BOOKING_SET_PLANNED_BOOKINGS',
      bookings: removeNullCustomerType(planned),
    })),
  ),

  BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT: interpretersOnly(
    show('BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT', getBookingsToReport, (over: Booking[]) => ({
      type: 'BOOKING_SET_BOOKINGS_TO_REPORT',
      bookings: removeNullCustomerType(over),
    })),
  ),

  BOOKING_GET_LOCAL_BOOKING_HISTORY: show(
    'BOOKING_SET_IS_FETCHING',
    getHistory,
    (history: BookingHistory) => ({
      type: 'BOOKING_SET_HISTORY_BOOKINGS',
      bookings: {
        ...history,
        data: { ...history.data, bookings: removeNullCustomerType(history.data.bookings) },
      },
    }),
  ),

  /** Shows a change that came from elsewhere at once, and then everything as it has become. */
  *BOOKING_UPDATE_MY_BOOKING({ payload: { id, is_immediate, status, status_id, updated_at } }) {
    const held = cachedList<MyBookings>(yield* fetchOwn(getMyBooking));
    if (!held) return;
    const list = is_immediate ? 'emergency' : 'normal';
    const changed = held[list].map((booking) =>
      booking.id === id ? { ...booking, status, status_id, updated_at } : booking,
    );
    // A filter shows less than what is kept.
    if (!(yield select(({ user }) => user.bookingViewPreference)))
      yield put({ type: 'BOOKING_SET_MY_BOOKINGS', bookings: { ...held, [list]: changed } });
    yield put({ type: 'BOOKING_GET_MY_BOOKING' });
  },
});
