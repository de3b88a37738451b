import { call, race, select } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { type Action, AppStore, type ActionFields } from '@/core/appStore';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { bookingCustomer } from '@/core/sharedHelpers';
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
} from '../../kit';
import type { UserState } from '../../user/slice';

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

const mine = (options: ListOptions | void) =>
  Promise.all([myBooking(options), getMyEmergencyBooking(options)]);

/** Whether the list names all that there are: a filter narrows it, and its pages come one by one. */
const isWhole = (meta: MyBookings['meta']) => {
  const links = meta?.pagination.links;
  const isLastPage = Array.isArray(links) && links.length === 0;
  return isLastPage && !currentFilter();
};

const toShow = (bookings: Booking[]) => removeNullCustomerType(removeTextTranslations(bookings));

const bothToShow = ({ emergency, normal }: Omit<MyBookings, 'meta'>) => ({
  emergency: toShow(emergency),
  normal: toShow(normal),
});

const currentFilter = () => AppStore.getState().user.bookingViewPreference;

/**
 * Loads a list with the user's filter. If the filter changes meanwhile, the response belongs to the
 * old one: load the first page with the new filter instead.
 */
function* fetchFiltered<List>(
  flag: ActionType,
  request: (options: ListOptions | void) => Promise<List>,
  options: ListOptions | void,
): Generator<any, List, any> {
  const filter = currentFilter();
  const list = yield* fetchWithSpinner(flag, request, options);
  if (filter === currentFilter()) return list;
  return yield* fetchFiltered(flag, request, options && { ...options, page: undefined });
}

const fetched = ignoreErrors({
  *BOOKING_GET_MY_BOOKING({ payload: options }) {
    const request = fetchFiltered('BOOKING_SET_IS_FETCHING', mine, options);
    const [{ meta, ...both }, immediate] = yield* request;
    yield put({ type: 'BOOKING_SET_MY_EMERGENCY_BOOKINGS', bookings: immediate });
    yield put({ type: 'BOOKING_SET_MY_BOOKINGS', bookings: { ...bothToShow(both), meta } });
    // The calendars load all by themselves: once, with the first page, and not while somebody scrolls.
    if ((options?.page ?? 0) > 1) return;
    // Immediate ones come in a list of their own.
    const all = isWhole(meta) ? [...immediate, ...both.normal] : undefined;
    yield put({ type: 'BOOKING_GET_ALL_MY_BOOKINGS', payload: all });
  },

  *BOOKING_GET_ALL_MY_BOOKINGS({ payload: found }) {
    const { isTranslator } = AppStore.getState().user;
    // Nobody else has a calendar.
    if (!isTranslator && !hasCompanion) return;
    const all = found ?? (yield* fetchForAccount(allMyBookings));
    const bookings = toShow(all);
    yield put({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR' });
    yield call(sendToCompanion, () => ({ bookings: bookings.map(entryOf) }));
  },

  BOOKING_GET_POTENTIAL_BOOKING: interpretersOnly(function* () {
    // Only an extra, which the offers don't wait for.
    if (Config.ENV !== 'ZEBAPP') yield put({ type: 'BOOKING_GET_MISSED_BOOKING' });
    const offered = yield* fetchWithSpinner('BOOKING_SET_IS_POTENTIAL_FETCHING', potentialBooking);
    yield put({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: toShow(offered) });
    yield put({ type: 'CALENDAR_SET_POTENTIAL_TO_CALENDAR' });
  }),

  BOOKING_GET_MISSED_BOOKING: interpretersOnly(function* () {
    const missed = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS',
      missedBookings,
    );
    yield put({ type: 'BOOKING_SET_MISSED_BOOKING', bookings: removeNullCustomerType(missed) });
  }),

  BOOKING_GET_PLANNED_BOOKINGS: interpretersOnly(function* () {
    const planned = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS',
      plannedBookings,
    );
    const bookings = removeNullCustomerType(planned);
    yield put({ type: 'BOOKING_SET_PLANNED_BOOKINGS', bookings });
    yield put({ type: 'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR' });
  }),

  *BOOKING_GET_BOOKINGS_TO_REPORT() {
    const over = yield* fetchWithSpinner(
      'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT',
      bookingsTorReport,
    );
    const bookings = removeNullCustomerType(over.filter(isToReport));
    yield put({ type: 'BOOKING_SET_BOOKINGS_TO_REPORT', bookings });
  },

  *BOOKING_GET_BOOKING_HISTORY({ payload: options }) {
    const answer = yield* fetchFiltered('BOOKING_SET_IS_FETCHING_HISTORY', history, options);
    const data = { ...answer.data, bookings: removeNullCustomerType(answer.data.bookings) };
    yield put({ type: 'BOOKING_SET_HISTORY_BOOKINGS', bookings: { ...answer, data } });
  },

  *BOOKING_GET_NEED_FEEDBACK() {
    const over = yield* fetchWithSpinner('BOOKING_SET_IS_FETCHING_NEED_FEEDBACK', needFeedback);
    const { isTranslator } = AppStore.getState().user;
    // An interpreter is late for some: those would wait for a review for ever.
    const open = isTranslator ? over.filter((booking) => !isReviewOver(booking)) : over;
    yield put({ type: 'BOOKING_SET_NEED_FEEDBACK', bookings: removeNullCustomerType(open) });
  },

  *BOOKING_GET_EMAILS_CONFIRMATION() {
    const fills = (yield* fetchForAccount(getBookingConfirmationFills))?.['confirmation-fills'];
    if (fills) yield put({ type: 'BOOKING_SET_EMAILS_CONFIRMATION', payload: fills });
  },
});

const canReportTravel = (booking: Booking) =>
  Config.TRAVEL_TIME_REPORT === 'true' && BookingRules.showTravelTime(booking);

/** A meeting that came to nothing took no time. */
const lacksTime = (booking: Booking) =>
  isCompleted(booking) && booking.translator_reported_session_time === 0;

/** Whether the user still has something to tell about a booking: a review, its time or the way to it. */
const isToReport = (booking: Booking): boolean =>
  wasAttended(booking) &&
  (BookingRules.showFeedback(booking) ||
    (booking.session_time_report_counter === 0 &&
      (lacksTime(booking) || canReportTravel(booking))));

const person = (found: Customer | Interpreter | null | undefined) =>
  hasFields(found)
    ? { name: found.name, mobile: found.mobile ?? '', phone: found.phone ?? '' }
    : {};

/** What a watch shows of a booking. */
const entryOf = (booking: Booking) => {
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
    customer: person(bookingCustomer(booking)),
    translator: person(booking.assigned_translator),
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

/** The lists that the user's filter narrows: kept so, they would pass for all bookings at the next start. */
const filtered = ['BOOKING_SET_MY_BOOKINGS', 'BOOKING_SET_HISTORY_BOOKINGS'];

/** Whatever list is committed also goes to the device, to be shown before the back-end answers. */
const kept = ignoreErrors({
  ...Object.fromEntries(
    Object.entries(writers).map(([type, write]) => [
      `${type}.every`,
      function* ({ bookings }: { bookings: unknown }): Generator<any, void, any> {
        const { userDetails, bookingViewPreference }: UserState = yield select(({ user }) => user);
        const isPart = !!bookingViewPreference && filtered.includes(type);
        if (userDetails && !isPart) write({ id: userDetails.id, data: JSON.stringify(bookings) });
      },
    ]),
  ),
  *'BOOKING_SET_EMAILS_CONFIRMATION.every'(): Generator<any, void, any> {
    cache.setEmailsConfirmation(yield select(({ bookings }) => bookings.emailsConfirmation));
  },
});

type KeptList =
  | 'BOOKING_SET_MY_BOOKINGS'
  | 'BOOKING_SET_POTENTIAL_BOOKINGS'
  | 'BOOKING_SET_PLANNED_BOOKINGS'
  | 'BOOKING_SET_BOOKINGS_TO_REPORT'
  | 'BOOKING_SET_HISTORY_BOOKINGS';

/** Shows the list as it was last committed, until the back-end has answered. */
const show = <List extends KeptList, Kept = Booking[]>(
  list: List,
  spinner: ActionType,
  read: () => Promise<Stored<CacheRecord>>,
  shown: (kept: Kept) => ActionFields[List]['bookings'],
) =>
  function* (): Generator<any, void, any> {
    // Only unfiltered lists are stored.
    if (filtered.includes(list) && currentFilter()) return;
    // A slow device may come to it only after that, and what it kept is old then.
    const [record] = yield race([call(fetchWithSpinner, spinner, read), take(list)]);
    const kept = record && cachedList<Kept>(record);
    if (kept) yield put({ type: list, bookings: shown(kept) } as Action<List>);
  };

const shownMeanwhile = ignoreErrors({
  BOOKING_GET_LOCAL_MY_BOOKING: show(
    'BOOKING_SET_MY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING',
    cache.getMyBooking,
    bothToShow,
  ),

  BOOKING_GET_LOCAL_POTENTIAL_BOOKING: interpretersOnly(
    show(
      'BOOKING_SET_POTENTIAL_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      cache.getPotentialBooking,
      toShow,
    ),
  ),

  BOOKING_GET_LOCAL_PLANNED_BOOKING: interpretersOnly(
    show(
      'BOOKING_SET_PLANNED_BOOKINGS',
      'BOOKING_SET_IS_FETCHING',
      cache.getPlannedBookings,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT: interpretersOnly(
    show(
      'BOOKING_SET_BOOKINGS_TO_REPORT',
      'BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT',
      cache.getBookingsToReport,
      removeNullCustomerType,
    ),
  ),

  BOOKING_GET_LOCAL_BOOKING_HISTORY: show(
    'BOOKING_SET_HISTORY_BOOKINGS',
    'BOOKING_SET_IS_FETCHING_HISTORY',
    cache.getHistory,
    (history: BookingHistory) => ({
      ...history,
      data: { ...history.data, bookings: removeNullCustomerType(history.data.bookings) },
    }),
  ),

  /** Shows a change that came from elsewhere at once, and then everything as it has become. */
  *BOOKING_UPDATE_MY_BOOKING({ payload: { id, is_immediate, status, status_id, updated_at } }) {
    const held = cachedList<MyBookings>(yield* fetchForAccount(cache.getMyBooking));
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

export const listSagas = [...kept, ...fetched, ...shownMeanwhile];
