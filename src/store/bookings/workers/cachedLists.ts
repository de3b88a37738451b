import { call, race, select } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action, Fields } from '@/core/appStore';
import { BookingCache, type CacheRecord, type Stored } from '@/core/storage';
import { fetchOwn, interpretersOnly, loading, put, quiet, take } from '../../kit';
import { cachedList } from '../cachedList';
import { removeNullCustomerType, removeTextTranslations } from '../filters';
import type { Booking, BookingHistory, MyBookings } from '../records';

const { getBookingsToReport, getHistory, getMyBooking, getPlannedBookings, getPotentialBooking } =
  new BookingCache();

type Lists =
  | 'BOOKING_SET_MY_BOOKINGS'
  | 'BOOKING_SET_POTENTIAL_BOOKINGS'
  | 'BOOKING_SET_PLANNED_BOOKINGS'
  | 'BOOKING_SET_BOOKINGS_TO_REPORT'
  | 'BOOKING_SET_HISTORY_BOOKINGS';

/** Shows the list as it was last committed, until the back-end has answered. */
const show = <List extends Lists, Kept = Booking[]>(
  list: List,
  spinner: ActionType,
  read: () => Promise<Stored<CacheRecord>>,
  shown: (kept: Kept) => Fields[List]['bookings'],
) =>
  function* (): Generator<any, void, any> {
    // A slow device may come to it only after that, and what it kept is old then.
    const [record] = yield race([call(loading, spinner, read), take(list)]);
    const kept = record && cachedList<Kept>(record);
    if (kept) yield put({ type: list, bookings: shown(kept) } as Action<List>);
  };

export const cachedListSagas = quiet({
  BOOKING_GET_LOCAL_MY_BOOKING: show(
    'BOOKING_SET_MY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING',
    getMyBooking,
    ({ emergency, normal }: MyBookings) => ({
      emergency: removeNullCustomerType(removeTextTranslations(emergency)),
      normal: removeNullCustomerType(removeTextTranslations(normal)),
    }),
  ),

  BOOKING_GET_LOCAL_POTENTIAL_BOOKING: interpretersOnly(
    show(
      'BOOKING_SET_POTENTIAL_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      getPotentialBooking,
      (offered) => removeNullCustomerType(removeTextTranslations(offered)),
    ),
  ),

  BOOKING_GET_LOCAL_PLANNED_BOOKING: interpretersOnly(
    show(
      'BOOKING_SET_PLANNED_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      getPlannedBookings,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT: interpretersOnly(
    show(
      'BOOKING_SET_BOOKINGS_TO_REPORT',
      'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT',
      getBookingsToReport,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKING_HISTORY: show(
    'BOOKING_SET_HISTORY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING',
    getHistory,
    (history: BookingHistory) => ({
      ...history,
      data: { ...history.data, bookings: removeNullCustomerType(history.data.bookings) },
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
