import { call, race } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { type Action, type ActionFields, AppStore } from '@/core/appStore';
import { BookingCache, type CacheRecord, type Stored } from '@/core/storage';
import {
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  interpretersOnly,
  put,
  take,
  type Saga,
} from '../../kit';
import {
  parseCachedList,
  removeNullCustomerType,
  selectVisible,
  selectVisibleByUrgency,
  selectVisibleHistory,
} from '../listHelpers';
import type { Booking, MyBookings } from '../records';

const cache = new BookingCache();

/** The user's filter applies to these lists. While it is set, don't cache them. */
const filteredLists = ['BOOKING_SET_MY_BOOKINGS', 'BOOKING_SET_HISTORY_BOOKINGS'];

const isFiltered = (list: string) =>
  filteredLists.includes(list) && !!AppStore.getState().user.bookingViewPreference;

const writers: Partial<Record<ActionType, (record: CacheRecord) => void>> = {
  BOOKING_SET_MY_BOOKINGS: cache.setMyBooking,
  BOOKING_SET_POTENTIAL_BOOKINGS: cache.setPotentialBooking,
  BOOKING_SET_MISSED_BOOKING: cache.setMissedBooking,
  BOOKING_SET_HISTORY_BOOKINGS: cache.setHistory,
  BOOKING_SET_PLANNED_BOOKINGS: cache.setPlannedBookings,
  BOOKING_SET_BOOKINGS_TO_REPORT: cache.setBookingsToReport,
};

const writingSagas = ignoreErrors({
  ...Object.fromEntries(
    Object.entries(writers).map(([list, write]) => [
      list,
      function* ({ bookings }: { bookings: unknown }) {
        const { userDetails } = AppStore.getState().user;
        if (userDetails && !isFiltered(list))
          write({ id: userDetails.id, data: JSON.stringify(bookings) });
      },
    ]),
  ),
  *BOOKING_SET_EMAILS_CONFIRMATION() {
    cache.setEmailsConfirmation(AppStore.getState().bookings.emailsConfirmation);
  },
});

type CachedList =
  | 'BOOKING_SET_MY_BOOKINGS'
  | 'BOOKING_SET_POTENTIAL_BOOKINGS'
  | 'BOOKING_SET_PLANNED_BOOKINGS'
  | 'BOOKING_SET_BOOKINGS_TO_REPORT'
  | 'BOOKING_SET_HISTORY_BOOKINGS';

/** Shows a cached list until the server's list has been loaded. */
const showCached = <List extends CachedList, Cached = Booking[]>(
  list: List,
  spinner: ActionType,
  read: () => Promise<Stored<CacheRecord>>,
  select: (cached: Cached) => ActionFields[List]['bookings'],
) =>
  function* (): Saga {
    if (isFiltered(list)) return;
    // Don't replace the server's list with the cached one: the server can respond before the
    // device's storage.
    const [record] = yield race([call(fetchWithSpinner, spinner, read), take(list)]);
    const cached = record && parseCachedList<Cached>(record);
    if (cached) yield put({ type: list, bookings: select(cached) } as Action<List>);
  };

const readingSagas = ignoreErrors({
  BOOKING_GET_LOCAL_MY_BOOKING: showCached(
    'BOOKING_SET_MY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING',
    cache.getMyBooking,
    selectVisibleByUrgency,
  ),

  BOOKING_GET_LOCAL_POTENTIAL_BOOKING: interpretersOnly(
    showCached(
      'BOOKING_SET_POTENTIAL_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      cache.getPotentialBooking,
      selectVisible,
    ),
  ),

  BOOKING_GET_LOCAL_PLANNED_BOOKING: interpretersOnly(
    showCached(
      'BOOKING_SET_PLANNED_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      cache.getPlannedBookings,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT: interpretersOnly(
    showCached(
      'BOOKING_SET_BOOKINGS_TO_REPORT',
      'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT',
      cache.getBookingsToReport,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKING_HISTORY: showCached(
    'BOOKING_SET_HISTORY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING_HISTORY',
    cache.getHistory,
    selectVisibleHistory,
  ),

  /** Shows a changed status in the cached list at once, then reloads the list. */
  *BOOKING_UPDATE_MY_BOOKING({ payload: { id, is_immediate, status, status_id, updated_at } }) {
    const cached = parseCachedList<MyBookings>(yield* fetchForAccount(cache.getMyBooking));
    if (!cached) return;
    const list = is_immediate ? 'emergency' : 'normal';
    const changed = cached[list].map((booking) =>
      booking.id === id ? { ...booking, status, status_id, updated_at } : booking,
    );
    if (!isFiltered('BOOKING_SET_MY_BOOKINGS'))
      yield put({ type: 'BOOKING_SET_MY_BOOKINGS', bookings: { ...cached, [list]: changed } });
    yield put({ type: 'BOOKING_GET_MY_BOOKING' });
  },
});

export const cachedListSagas = [...writingSagas, ...readingSagas];
