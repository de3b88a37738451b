import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { dayjs, endOf } from '@/core/dates';
import { BookingCache, UnavailableTimeStorage } from '@/core/storage';
import { transformAvailableData } from '@/core/weeklySchedules';
import { AvailableTimeStorage } from '../availableTime/service';
import { parseCachedList, removeTextTranslations } from '../bookings/listHelpers';
import type { Booking, MyBookings } from '../bookings/records';
import { isCancelled, isCompleted } from '../bookings/rules';
import { BookingApi } from '../bookings/services';
import {
  callTyped,
  defineModule,
  excludeById,
  fetchForAccount,
  ignoreErrors,
  interpretersOnly,
  payloadAction,
  plainAction,
  put,
  set,
  withSpinner,
  type Reducers,
} from '../kit';
import { dayMapOf, type DayMap, type Lists } from './dayMap';
import { deviceSyncSagas } from './deviceSync';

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
  /** Whether the app may access the device's calendar. */
  nativeAuthStatus: boolean;
  isSyncedWithNativeCalendar: boolean;
  lists: Lists;
  calendarEvents: DayMap;
  /** The interpreter's own bookings, which are copied to the device's calendar. */
  myBookingEvents: DayMap;
};

const noEntries = {
  lists: { past: [], mine: [], planned: [], offered: [], away: [], available: [] },
  calendarEvents: {},
  myBookingEvents: {},
};

const state: State = {
  loading: false,
  nativeAuthStatus: false,
  isSyncedWithNativeCalendar: false,
  ...noEntries,
};

const reducers: Reducers<State> = {
  CALENDAR_SET_CALENDAR_LOADING: set('loading'),
  CALENDAR_SET_LISTS: set('lists'),
  CALENDAR_SET_CALENDAR_EVENTS: set('calendarEvents'),
  CALENDAR_SET_MYBOOKING_EVENTS: set('myBookingEvents'),
  CALENDAR_SET_NATIVE_AUTH_STATUS: set('nativeAuthStatus'),
  CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: set('isSyncedWithNativeCalendar'),
  CALENDAR_RESET: (calendar) => void Object.assign(calendar, noEntries),
};

const cache = new BookingCache();
const unavailableTimes = new UnavailableTimeStorage();

const currentLists = () => AppStore.getState().calendar.lists;

function* setLists(changedLists: Partial<Lists>) {
  // Don't add an async step between reading and writing: simultaneous loads would undo each other.
  const lists = { ...currentLists(), ...changedLists };
  yield put({ type: 'CALENDAR_SET_LISTS', payload: lists });
  yield put({ type: 'CALENDAR_SET_MYBOOKING_EVENTS', payload: dayMapOf({ mine: lists.mine }) });
  yield put({ type: 'CALENDAR_SET_CALENDAR_EVENTS', payload: dayMapOf(lists) });
}

function* removeBooking({ payload }: { payload: Pick<Booking, 'id'> }) {
  const { past, mine, planned, offered } = currentLists();
  yield* setLists({
    past: excludeById(past, [payload]),
    mine: excludeById(mine, [payload]),
    planned: excludeById(planned, [payload]),
    offered: excludeById(offered, [payload]),
  });
}

/** Whether the job is completed, perhaps earlier than planned, or its time is over. */
const hasEnded = (booking: Booking) => isCompleted(booking) || !endOf(booking).isAfter(dayjs());

/** Finds jobs that were cancelled or given to another interpreter while the app was offline. */
const findLostJobs = (history: Booking[]) => {
  const { allMyBookings } = AppStore.getState().bookings;
  const completed = history.filter((each) => !isCancelled(each));
  return allMyBookings ? excludeById(currentLists().mine, [...allMyBookings, ...completed]) : [];
};

export const calendarLoadActions: ActionType[] = [
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'BOOKING_GET_PLANNED_BOOKINGS',
  'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
  'AVAILABLETIME_GET_AVAILABLE_TIME',
  'CALENDAR_SET_HISTORIC_TO_CALENDAR',
];

function* cachedBookings() {
  const cached = parseCachedList<MyBookings>(yield* callTyped(cache.getMyBooking));
  return cached && [...cached.emergency, ...cached.normal];
}

const putAll = (...types: ActionType[]) =>
  function* () {
    for (const type of types) yield put({ type });
  };

const sagas = [
  ...deviceSyncSagas,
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
      // The history also contains cancelled bookings whose time is still to come: leave them out.
      const past = data.bookings.filter(
        (each: Booking) => bookingCustomer(each)?.customer_data && hasEnded(each),
      );
      const lost = findLostJobs(data.bookings);
      yield* setLists({ past, mine: excludeById(currentLists().mine, [...past, ...lost]) });
      for (const { id } of lost) yield put(actions.removeBookingInNativeCalendar(id));
      yield put(actions.syncWithNativeCalendar());
    }),

    CALENDAR_SET_MYBOOKINGS_TO_CALENDAR: interpretersOnly(function* () {
      const bookings = AppStore.getState().bookings.allMyBookings ?? (yield* cachedBookings());
      if (bookings) {
        const now = dayjs().format('YYYY-MM-DD HH:mm:ss');
        // The list from the server may lack bookings that have started. Keep them in the calendar
        // until the history shows whether they were completed.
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
