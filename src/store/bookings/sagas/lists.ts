import { call, race } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { type Action, AppStore, type ActionFields } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { BookingCache, type CacheRecord, type Stored } from '@/core/storage';
import { hasCompanion, sendToCompanion } from '@/platform/companion';
import type { ListOptions } from '../forms';
import type { Booking, BookingHistory, Customer, Interpreter, MyBookings } from '../records';
import { BookingRules, isCompleted, isReviewOver, wasAttended } from '../rules';
import { BookingApi } from '../services';
import { cachedList, removeNullCustomerType, removeTextTranslations } from '../services/lists';
import {
  fetchForAccount,
  interpretersOnly,
  fetchWithSpinner,
  put,
  ignoreErrors,
  take,
  type Saga,
} from '../../kit';

const {
  allMyBookings,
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

const fetchMyBookings = (options: ListOptions | void) =>
  Promise.all([myBooking(options), getMyEmergencyBooking(options)]);

const getFilter = () => AppStore.getState().user.bookingViewPreference;

/**
 * Whether the loaded list contains all of the user's bookings: it has no filter, and no further
 * pages.
 */
const isComplete = (meta: MyBookings['meta']) => {
  const links = meta?.pagination.links;
  const isLastPage = Array.isArray(links) && links.length === 0;
  return isLastPage && !getFilter();
};

const visible = (bookings: Booking[]) => removeNullCustomerType(removeTextTranslations(bookings));

const visibleLists = ({ emergency, normal }: Omit<MyBookings, 'meta'>) => ({
  emergency: visible(emergency),
  normal: visible(normal),
});

const visibleHistory = (history: BookingHistory) => ({
  ...history,
  data: { ...history.data, bookings: removeNullCustomerType(history.data.bookings) },
});

/**
 * Loads a list with the user's filter. If the filter changes meanwhile, the response belongs to the
 * old one: load the first page with the new filter instead.
 */
function* fetchFiltered<List>(
  flag: ActionType,
  request: (options: ListOptions | void) => Promise<List>,
  options: ListOptions | void,
): Saga<List> {
  const filter = getFilter();
  const list = yield* fetchWithSpinner(flag, request, options);
  if (filter === getFilter()) return list;
  return yield* fetchFiltered(flag, request, options && { ...options, page: undefined });
}

const loadingSagas = ignoreErrors({
  *BOOKING_GET_MY_BOOKING({ payload: options }) {
    const flag = 'BOOKING_SET_IS_FETCHING';
    const [{ meta, ...lists }, immediate] = yield* fetchFiltered(flag, fetchMyBookings, options);
    yield put({ type: 'BOOKING_SET_MY_EMERGENCY_BOOKINGS', bookings: immediate });
    yield put({ type: 'BOOKING_SET_MY_BOOKINGS', bookings: { ...visibleLists(lists), meta } });
    // Calendars need all bookings. Load them with the first page only, not while the user scrolls.
    if ((options?.page ?? 0) > 1) return;
    const all = isComplete(meta) ? [...immediate, ...lists.normal] : undefined;
    yield put({ type: 'BOOKING_GET_ALL_MY_BOOKINGS', payload: all });
  },

  *BOOKING_GET_ALL_MY_BOOKINGS({ payload: loaded }) {
    // Customers have no calendar: they need the full list only for a companion app on a watch.
    if (!AppStore.getState().user.isTranslator && !hasCompanion) return;
    const bookings = visible(loaded ?? (yield* fetchForAccount(allMyBookings)));
    yield put({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR' });
    yield call(sendToCompanion, () => ({ bookings: bookings.map(companionEntry) }));
  },

  BOOKING_GET_POTENTIAL_BOOKING: interpretersOnly(function* () {
    if (Config.ENV !== 'ZEBAPP') yield put({ type: 'BOOKING_GET_MISSED_BOOKING' });
    const offers = yield* fetchWithSpinner('BOOKING_SET_IS_POTENTIAL_FETCHING', potentialBooking);
    yield put({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: visible(offers) });
    yield put({ type: 'CALENDAR_SET_POTENTIAL_TO_CALENDAR' });
  }),

  BOOKING_GET_MISSED_BOOKING: interpretersOnly(function* () {
    const flag = 'BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS';
    const bookings = removeNullCustomerType(yield* fetchWithSpinner(flag, missedBookings));
    yield put({ type: 'BOOKING_SET_MISSED_BOOKING', bookings });
  }),

  BOOKING_GET_PLANNED_BOOKINGS: interpretersOnly(function* () {
    const flag = 'BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS';
    const bookings = removeNullCustomerType(yield* fetchWithSpinner(flag, plannedBookings));
    yield put({ type: 'BOOKING_SET_PLANNED_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR' });
  }),

  *BOOKING_GET_BOOKINGS_TO_REPORT() {
    const flag = 'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT';
    const past = yield* fetchWithSpinner(flag, bookingsTorReport);
    const bookings = removeNullCustomerType(past.filter(hasMissingReports));
    yield put({ type: 'BOOKING_SET_BOOKINGS_TO_REPORT', bookings });
  },

  *BOOKING_GET_BOOKING_HISTORY({ payload: options }) {
    const loaded = yield* fetchFiltered('BOOKING_SET_IS_FETCHING_HISTORY', history, options);
    yield put({ type: 'BOOKING_SET_HISTORY_BOOKINGS', bookings: visibleHistory(loaded) });
  },

  *BOOKING_GET_NEED_FEEDBACK() {
    const past = yield* fetchWithSpinner('BOOKING_SET_IS_FETCHING_NEED_FEEDBACK', needFeedback);
    const { isTranslator } = AppStore.getState().user;
    // Interpreters can only review recent bookings.
    const open = isTranslator ? past.filter((booking) => !isReviewOver(booking)) : past;
    yield put({ type: 'BOOKING_SET_NEED_FEEDBACK', bookings: removeNullCustomerType(open) });
  },

  *BOOKING_GET_EMAILS_CONFIRMATION() {
    const fills = (yield* fetchForAccount(getBookingConfirmationFills))?.['confirmation-fills'];
    if (fills) yield put({ type: 'BOOKING_SET_EMAILS_CONFIRMATION', payload: fills });
  },
});

/** Whether the user can still review the booking, or report its session time or travel time. */
const hasMissingReports = (booking: Booking): boolean => {
  if (!wasAttended(booking)) return false;
  if (BookingRules.showFeedback(booking)) return true;
  if (booking.session_time_report_counter !== 0) return false;
  const lacksSessionTime = isCompleted(booking) && booking.translator_reported_session_time === 0;
  const lacksTravelTime =
    Config.TRAVEL_TIME_REPORT === 'true' && BookingRules.showTravelTime(booking);
  return lacksSessionTime || lacksTravelTime;
};

const contactOf = (person: Customer | Interpreter | null | undefined) =>
  hasFields(person)
    ? { name: person.name, mobile: person.mobile ?? '', phone: person.phone ?? '' }
    : {};

/** A booking in the format of the companion app on a watch. */
const companionEntry = (booking: Booking) => {
  const { isCustomer, isTranslator } = AppStore.getState().user;
  const start = dayjs(booking.due);
  return {
    id: booking.id,
    type: BookingRules.bookingType(booking.type),
    status: booking.status,
    date: booking.due_date,
    startTime: start.format('HH:mm'),
    endTime: start.add(booking.duration ?? 0, 'minutes').format('HH:mm'),
    duration: booking.duration,
    language: booking.language_name,
    address: booking.address ?? '',
    coordinates: booking.coordinates ?? '',
    customer: contactOf(bookingCustomer(booking)),
    translator: contactOf(booking.assigned_translator),
    isCustomer,
    isTranslator,
  };
};

const cache = new BookingCache();

const writers: Partial<Record<ActionType, (record: CacheRecord) => void>> = {
  BOOKING_SET_MY_BOOKINGS: cache.setMyBooking,
  BOOKING_SET_POTENTIAL_BOOKINGS: cache.setPotentialBooking,
  BOOKING_SET_MISSED_BOOKING: cache.setMissedBooking,
  BOOKING_SET_HISTORY_BOOKINGS: cache.setHistory,
  BOOKING_SET_PLANNED_BOOKINGS: cache.setPlannedBookings,
  BOOKING_SET_BOOKINGS_TO_REPORT: cache.setBookingsToReport,
};

/**
 * Whether this list currently contains only bookings that match the user's filter. Such lists
 * aren't cached.
 */
const isFiltered = (list: string) =>
  ['BOOKING_SET_MY_BOOKINGS', 'BOOKING_SET_HISTORY_BOOKINGS'].includes(list) && !!getFilter();

const cachingSagas = ignoreErrors({
  ...Object.fromEntries(
    Object.entries(writers).map(([list, write]) => [
      `${list}.every`,
      function* ({ bookings }: { bookings: unknown }) {
        const { userDetails } = AppStore.getState().user;
        if (userDetails && !isFiltered(list))
          write({ id: userDetails.id, data: JSON.stringify(bookings) });
      },
    ]),
  ),
  *'BOOKING_SET_EMAILS_CONFIRMATION.every'() {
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
  flag: ActionType,
  read: () => Promise<Stored<CacheRecord>>,
  select: (cached: Cached) => ActionFields[List]['bookings'],
) =>
  function* (): Saga {
    if (isFiltered(list)) return;
    // The server can be faster than the device's storage: don't replace the loaded list.
    const [record] = yield race([call(fetchWithSpinner, flag, read), take(list)]);
    const cached = record && cachedList<Cached>(record);
    if (cached) yield put({ type: list, bookings: select(cached) } as Action<List>);
  };

const cachedListSagas = ignoreErrors({
  BOOKING_GET_LOCAL_MY_BOOKING: showCached(
    'BOOKING_SET_MY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING',
    cache.getMyBooking,
    visibleLists,
  ),

  BOOKING_GET_LOCAL_POTENTIAL_BOOKING: interpretersOnly(
    showCached(
      'BOOKING_SET_POTENTIAL_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      cache.getPotentialBooking,
      visible,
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
    visibleHistory,
  ),

  /** Shows a changed status in the cached list at once, then reloads the list. */
  *BOOKING_UPDATE_MY_BOOKING({ payload: { id, is_immediate, status, status_id, updated_at } }) {
    const cached = cachedList<MyBookings>(yield* fetchForAccount(cache.getMyBooking));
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

export const listSagas = [...cachingSagas, ...loadingSagas, ...cachedListSagas];
