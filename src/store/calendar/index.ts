import { AppStore } from '@/core/appStore';
import type { ActionType } from '@/core/actionTypes';
import { bookingCustomer } from '@/core/bookingPeople';
import { dayjs } from '@/core/dates';
import { BookingCache, UnavailableTimeStorage } from '@/core/storage';
import { transformAvailableData } from '@/core/weeklySchedules';
import { AvailableTimeStorage } from '../availableTime';
import { parseCachedList, removeTextTranslations } from '../bookings/listHelpers';
import type { Booking, MyBookings } from '../bookings/records';
import { isCancelled } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import {
  withSpinner,
  payloadAction,
  defineModule,
  fetchForAccount,
  interpretersOnly,
  type Reducers,
  plainAction,
  put,
  ignoreErrors,
  callTyped,
  set,
  excludeById,
} from '../kit';
import { type DayMap, dayMapOf, type Lists } from './dayMap';
import { deviceSagas } from './device';

type Id = Booking['id'] | string;

declare module '@/core/appStore' {
  interface RootState {
    calendar: State;
  }
  interface ActionFields {
    CALENDAR_SET_NATIVE_AUTH_STATUS: { payload: boolean };
    CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: { payload: boolean };
    /** The callback receives whether all bookings were copied. */
    CALENDAR_SYNC_WITH_NATIVE_CALENDAR: { payload?: (isDone: boolean) => void };
    CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR: { payload: Id };
    CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR: { payload?: () => void };
    CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING: { payload: Pick<Booking, 'id'> };
    UPDATE_CALENDER_EVENTS: { payload: Pick<Booking, 'id' | 'due'> };
    CALENDAR_SET_CALENDAR_LOADING: { payload: boolean };
    CALENDAR_SET_LISTS: { payload: Lists };
    CALENDAR_SET_CALENDAR_EVENTS: { payload: DayMap };
    CALENDAR_SET_MYBOOKING_EVENTS: { payload: DayMap };
  }
}

export const actions = {
  reloadCalendar: plainAction('CALENDAR_RELOAD_CALENDAR_EVENTS'),
  showHistoricToCalendar: plainAction('CALENDAR_SET_HISTORIC_TO_CALENDAR'),
  getCalendarEvents: plainAction('CALENDAR_GET_CALENDAR_EVENTS'),
  setNativeAuthStatus: payloadAction('CALENDAR_SET_NATIVE_AUTH_STATUS'),
  setIsSyncedWithNativeStatus: payloadAction('CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR'),
  syncWithNativeCalendar: payloadAction('CALENDAR_SYNC_WITH_NATIVE_CALENDAR'),
  removeBookingInNativeCalendar: payloadAction('CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR'),
  removeAllBookingsInNativeCalendar: payloadAction(
    'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
  ),
  updateCalenderEvents: payloadAction('UPDATE_CALENDER_EVENTS'),
};

export type { CalendarItem, DayMap } from './dayMap';

type State = {
  loading: boolean;
  /** Whether the app may access the device's calendar, as last checked by a screen. */
  nativeAuthStatus: boolean;
  isSyncedWithNativeCalendar: boolean;
  lists: Lists;
  /** All entries that the app's calendars show. */
  calendarEvents: DayMap;
  /** The interpreter's own bookings, which are copied to the device's calendar. */
  myBookingEvents: DayMap;
};

const empty = {
  lists: { past: [], mine: [], planned: [], offered: [], away: [], available: [] },
  calendarEvents: {},
  myBookingEvents: {},
};

const state: State = {
  loading: false,
  nativeAuthStatus: false,
  isSyncedWithNativeCalendar: false,
  ...empty,
};

const reducers: Reducers<State> = {
  CALENDAR_SET_CALENDAR_LOADING: set('loading'),
  CALENDAR_SET_LISTS: set('lists'),
  CALENDAR_SET_CALENDAR_EVENTS: set('calendarEvents'),
  CALENDAR_SET_MYBOOKING_EVENTS: set('myBookingEvents'),
  CALENDAR_SET_NATIVE_AUTH_STATUS: set('nativeAuthStatus'),
  CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: set('isSyncedWithNativeCalendar'),
  CALENDAR_RESET: (calendar) => void Object.assign(calendar, empty),
};

const cache = new BookingCache();
const unavailableTimes = new UnavailableTimeStorage();

const currentLists = () => AppStore.getState().calendar.lists;

/**
 * Replaces some of the lists, and rebuilds `calendarEvents` and `myBookingEvents` from all of them.
 */
function* setLists(change: Partial<Lists>) {
  // Read and write without an async step in between, so that simultaneous loads don't undo each
  // other.
  const lists = { ...currentLists(), ...change };
  yield put({ type: 'CALENDAR_SET_LISTS', payload: lists });
  yield put({ type: 'CALENDAR_SET_MYBOOKING_EVENTS', payload: dayMapOf({ mine: lists.mine }) });
  yield put({ type: 'CALENDAR_SET_CALENDAR_EVENTS', payload: dayMapOf(lists) });
}

/** Removes a booking from the app's calendars, for example after it was cancelled or moved. */
function* removeBooking({ payload }: { payload: Pick<Booking, 'id'> }) {
  const { past, mine, planned, offered } = currentLists();
  yield* setLists({
    past: excludeById(past, [payload]),
    mine: excludeById(mine, [payload]),
    planned: excludeById(planned, [payload]),
    offered: excludeById(offered, [payload]),
  });
}

/**
 * Whether a booking hasn't ended yet. The history also contains cancelled bookings in the future:
 * don't show them as jobs.
 */
const isStillAhead = ({ due, duration }: Booking) =>
  dayjs(due)
    .add(duration ?? 0, 'minutes')
    .isAfter(dayjs());

/**
 * Jobs that the interpreter has lost while the app was asleep or offline: they were cancelled, or
 * given to somebody else. Jobs that are only in the history were completed, not lost.
 */
const findLostJobs = (history: Booking[]) => {
  const { bookings, calendar } = AppStore.getState();
  const current = bookings.allMyBookings;
  const kept = history.filter((each) => !isCancelled(each));
  return current ? excludeById(calendar.lists.mine, [...current, ...kept]) : [];
};

/** Actions that load the calendar's entries. */
export const calendarLoadActions: ActionType[] = [
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'BOOKING_GET_PLANNED_BOOKINGS',
  'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
  'AVAILABLETIME_GET_AVAILABLE_TIME',
  'CALENDAR_SET_HISTORIC_TO_CALENDAR',
];

const putAll = (...types: ActionType[]) =>
  function* () {
    for (const type of types) yield put({ type });
  };

const sagas = [
  ...deviceSagas,
  ...ignoreErrors({
    CALENDAR_GET_CALENDAR_EVENTS: interpretersOnly(
      putAll(
        'CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR',
        'CALENDAR_SET_AVAILABLETIME_TO_CALENDAR',
        'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR',
        'CALENDAR_SET_POTENTIAL_TO_CALENDAR',
        'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR',
      ),
    ),

    CALENDAR_RELOAD_CALENDAR_EVENTS: interpretersOnly(
      putAll(...calendarLoadActions, 'CALENDAR_SYNC_WITH_NATIVE_CALENDAR'),
    ),

    CALENDAR_SET_HISTORIC_TO_CALENDAR: interpretersOnly(function* () {
      const request = fetchForAccount(BookingApi.historyForCalendar);
      const { data } = yield* withSpinner('CALENDAR_SET_CALENDAR_LOADING', request);
      const past = data.bookings.filter(
        (each: Booking) => bookingCustomer(each)?.customer_data && !isStillAhead(each),
      );
      const lost = findLostJobs(data.bookings);
      yield* setLists({ past, mine: excludeById(currentLists().mine, [...past, ...lost]) });
      for (const { id } of lost) yield put(actions.removeBookingInNativeCalendar(id));
      yield put(actions.syncWithNativeCalendar());
    }),

    CALENDAR_SET_MYBOOKINGS_TO_CALENDAR: interpretersOnly(function* () {
      const loaded = AppStore.getState().bookings.allMyBookings;
      // Use the cached list until the bookings are loaded.
      const cached = loaded
        ? undefined
        : parseCachedList<MyBookings>(yield* callTyped(cache.getMyBooking));
      const bookings = loaded ?? (cached && [...cached.emergency, ...cached.normal]);
      if (bookings) {
        const now = dayjs().format('YYYY-MM-DD HH:mm:ss');
        // Keep bookings that have started until the history tells whether they were completed.
        const started = excludeById(currentLists().mine, bookings).filter(({ due }) => due! < now);
        yield* setLists({ mine: [...removeTextTranslations(bookings), ...started] });
        if (started.length) yield put(actions.showHistoricToCalendar());
      }
      yield put(actions.syncWithNativeCalendar());
    }),

    CALENDAR_SET_POTENTIAL_TO_CALENDAR: interpretersOnly(function* () {
      const offered = parseCachedList(yield* callTyped(cache.getPotentialBooking));
      if (offered) yield* setLists({ offered: removeTextTranslations(offered) });
    }),

    CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR: interpretersOnly(function* () {
      const planned = parseCachedList(yield* callTyped(cache.getPlannedBookings));
      if (planned) yield* setLists({ planned });
    }),

    CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR: interpretersOnly(function* () {
      yield* setLists({ away: yield* callTyped(unavailableTimes.getUnavailableTime) });
    }),

    CALENDAR_SET_AVAILABLETIME_TO_CALENDAR: interpretersOnly(function* () {
      const schedules = yield* callTyped(AvailableTimeStorage.getAvailableTime);
      yield* setLists({ available: transformAvailableData(schedules) });
    }),

    CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING: interpretersOnly(removeBooking),
    UPDATE_CALENDER_EVENTS: removeBooking,
  }),
];

export const calendar = defineModule({
  name: 'calendar',
  state,
  actions,
  reducers,
  sagas,
  keepOnSignOut: ['nativeAuthStatus', 'isSyncedWithNativeCalendar'],
});
