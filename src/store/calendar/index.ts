import { call, select } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import { BookingStatus, CalendarEventType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { bookingCustomer, transformAvailableData } from '@/core/sharedHelpers';
import { BookingCache, UnavailableTimeStorage } from '@/core/storage';
import { AvailableTimeStorage } from '../availableTime';
import { cachedList, removeTextTranslations } from '../bookings/services/lists';
import type { Booking, MyBookings } from '../bookings/records';
import { BookingApi } from '../bookings/services';
import {
  busy,
  carrying,
  defineModule,
  fetchOwn,
  interpretersOnly,
  type Mutations,
  plain,
  put,
  quiet,
  reading,
  set,
} from '../kit';
import {
  type CalendarItem,
  type DayMap,
  isBooking,
  mergeBookings,
  mergeTimes,
  withoutItems,
} from './dayMap';
import { deviceSagas, removeAllDeviceCopies, removeGoneCopies } from './device';

type Done = () => void;
type Id = Booking['id'] | string;

declare module '@/core/appStore' {
  interface Fields {
    CALENDAR_SET_NATIVE_AUTH_STATUS: { payload: boolean };
    CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: { payload: boolean };
    CALENDAR_SYNC_WITH_NATIVE_CALENDAR: { payload?: Done };
    CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR: { payload: Id };
    CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR: { payload?: Done };
    /** `until` when the list names all that the interpreter has; nothing where that isn't known. */
    CALENDAR_SET_MYBOOKINGS_TO_CALENDAR: { payload?: { until: string } };
    CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING: { payload: Pick<Booking, 'id'> };
    UPDATE_CALENDER_EVENTS: { payload: Pick<Booking, 'id' | 'due'> };
    CALENDAR_SET_CALENDAR_LOADING: { payload: boolean };
    CALENDAR_SET_CALENDAR_EVENTS: { payload: DayMap };
    CALENDAR_SET_MYBOOKING_EVENTS: { payload: DayMap };
  }
}

export const actions = {
  reloadCalendar: plain('CALENDAR_RELOAD_CALENDAR_EVENTS'),
  showHistoricToCalendar: plain('CALENDAR_SET_HISTORIC_TO_CALENDAR'),
  getCalendarEvents: plain('CALENDAR_GET_CALENDAR_EVENTS'),
  setNativeAuthStatus: carrying('CALENDAR_SET_NATIVE_AUTH_STATUS'),
  setIsSyncedWithNativeStatus: carrying('CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR'),
  syncWithNativeCalendar: carrying('CALENDAR_SYNC_WITH_NATIVE_CALENDAR'),
  removeBookingInNativeCalendar: carrying('CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR'),
  removeAllBookingsInNativeCalendar: carrying('CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR'),
  updateCalenderEvents: carrying('UPDATE_CALENDER_EVENTS'),
};

export type { CalendarItem, DayMap } from './dayMap';

type State = {
  loading: boolean;
  /** Whether the user lets the app into the device's calendar, as a screen found it. */
  nativeAuthStatus: boolean;
  isSyncedWithNativeCalendar: boolean;
  /** Everything that calendars show. */
  calendarEvents: DayMap;
  /** The interpreter's own bookings, which are copied into the device's calendar. */
  myBookingEvents: DayMap;
};

const state: State = {
  loading: false,
  nativeAuthStatus: false,
  isSyncedWithNativeCalendar: false,
  calendarEvents: {},
  myBookingEvents: {},
};

const mutations: Mutations<State> = {
  CALENDAR_SET_CALENDAR_LOADING: set('loading'),
  CALENDAR_SET_CALENDAR_EVENTS: set('calendarEvents'),
  CALENDAR_SET_MYBOOKING_EVENTS: set('myBookingEvents'),
  CALENDAR_SET_NATIVE_AUTH_STATUS: set('nativeAuthStatus'),
  CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: set('isSyncedWithNativeCalendar'),
  CALENDAR_RESET: (calendar) => {
    calendar.calendarEvents = {};
    calendar.myBookingEvents = {};
  },
};

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

/** What others may take as well. */
const offers: number[] = [BookingStatus.pending, BookingStatus.offered];

const cache = new BookingCache();
const unavailableTimes = new UnavailableTimeStorage();

// Reading a map, changing it and committing it happen in one go, so that no load undoes another.
const changing = (field: 'calendarEvents' | 'myBookingEvents', type: ActionType) =>
  function* (change: (map: DayMap) => DayMap) {
    const map: DayMap = yield select(({ calendar }) => calendar[field]);
    yield put({ type, payload: change(map) });
  };

const changeCalendar = changing('calendarEvents', 'CALENDAR_SET_CALENDAR_EVENTS');
const changeMyBookings = changing('myBookingEvents', 'CALENDAR_SET_MYBOOKING_EVENTS');

const mergeIntoCalendar = (bookings: Booking[], kind: typeof booking | typeof historic = booking) =>
  changeCalendar((map) => mergeBookings(map, bookings, kind));

const mergeIntoMyBookingEvents = (bookings: Booking[]) =>
  changeMyBookings((map) => mergeBookings(map, bookings, booking));

const { assigned, started, planned } = BookingStatus;
const toDo: number[] = [assigned, started, planned];

const idsOf = (bookings: Booking[]) => new Set(bookings.map(({ id }) => id));

/** Takes off the calendars what the interpreter should do until then, and no longer has. */
function* removeGone(mine: Booking[], until: string) {
  const ids = idsOf(mine);
  // Whichever list of the two comes last takes away what neither has.
  const stillPlanned = idsOf(yield select(({ bookings }) => bookings.plannedBookings));
  const now = dayjs().format('YYYY-MM-DD HH:mm:ss');
  const isGone = ({ event, eventType }: CalendarItem) =>
    eventType === booking &&
    // A message can be done before its time is up.
    toDo.includes(event.status_id) &&
    event.due > now &&
    event.due < until &&
    !ids.has(event.id) &&
    !(event.status_id === planned && stillPlanned.has(event.id));
  yield* changeMyBookings((map) => withoutItems(map, isGone));
  yield* changeCalendar((map) => withoutItems(map, isGone));
  // The copies that the phone has are its own matter: nobody waits for them.
  void removeGoneCopies((id) => ids.has(id), until);
}

const putAll = (...types: ActionType[]) =>
  function* () {
    for (const type of types) yield put({ type });
  };

// Its type is named, because what the workers read of the store's state depends on this module.
const sagas: ReturnType<typeof quiet> = [
  ...deviceSagas,
  ...quiet({
    CALENDAR_GET_CALENDAR_EVENTS: interpretersOnly(
      putAll(
        'CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR',
        'CALENDAR_SET_AVAILABLETIME_TO_CALENDAR',
        'CALENDAR_SET_MYBOOKINGS_TO_CALENDAR',
        'CALENDAR_SET_POTENTIAL_TO_CALENDAR',
        'CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR',
      ),
    ),

    CALENDAR_RELOAD_CALENDAR_EVENTS: interpretersOnly(function* () {
      yield call(removeAllDeviceCopies);
      yield* putAll(
        'BOOKING_GET_MY_BOOKING',
        'BOOKING_GET_POTENTIAL_BOOKING',
        'BOOKING_GET_PLANNED_BOOKINGS',
        'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
        'AVAILABLETIME_GET_AVAILABLE_TIME',
        'CALENDAR_SET_HISTORIC_TO_CALENDAR',
        'CALENDAR_SYNC_WITH_NATIVE_CALENDAR',
      )();
    }),

    CALENDAR_SET_HISTORIC_TO_CALENDAR: interpretersOnly(function* () {
      const request = fetchOwn(BookingApi.historyForCalendar);
      const { data } = yield* busy('CALENDAR_SET_CALENDAR_LOADING', request);
      const bookings = data.bookings.filter(
        (each: Booking) => bookingCustomer(each)?.customer_data,
      );
      if (bookings.length) yield* mergeIntoCalendar(bookings, historic);
      yield put(actions.syncWithNativeCalendar());
    }),

    CALENDAR_SET_MYBOOKINGS_TO_CALENDAR: interpretersOnly(function* ({ payload }) {
      const { myBookings: held, myEmergencyBookings } = yield select(({ bookings }) => bookings);
      // Until the back-end has answered, and for as long as it can't be reached.
      const kept = !held?.meta && cachedList<MyBookings>(yield* reading(cache.getMyBooking));
      const myBookings = kept || held;
      if (hasFields(myBookings)) {
        const { emergency, normal } = myBookings as Record<string, Booking[]>;
        // Immediate ones come in a list of their own, unless a filter lets them into this one.
        const all: Booking[] = [...(myEmergencyBookings ?? []), ...emergency, ...normal];
        if (payload) yield* removeGone(all, payload.until);
        const bookings = removeTextTranslations(all);
        yield* mergeIntoMyBookingEvents(bookings);
        yield* mergeIntoCalendar(bookings);
      }
      yield put(actions.syncWithNativeCalendar());
    }),

    CALENDAR_SET_POTENTIAL_TO_CALENDAR: interpretersOnly(function* () {
      const all = cachedList(yield* reading(cache.getPotentialBooking));
      if (!all) return;
      const bookings = removeTextTranslations(all);
      const ids = idsOf(bookings);
      yield* changeCalendar((map) =>
        withoutItems(
          map,
          ({ event, eventType }) =>
            eventType === booking && offers.includes(event.status_id) && !ids.has(event.id),
        ),
      );
      yield* mergeIntoCalendar(bookings);
    }),

    CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR: interpretersOnly(function* () {
      const bookings = cachedList(yield* reading(cache.getPlannedBookings));
      if (!bookings) return;
      const { normal = [] }: Partial<MyBookings> =
        (yield select((state) => state.bookings.myBookings)) ?? {};
      const ids = idsOf([...bookings, ...normal]);
      yield* changeCalendar((map) =>
        withoutItems(
          map,
          ({ event, eventType }) =>
            eventType === booking && event.status_id === planned && !ids.has(event.id),
        ),
      );
      yield* mergeIntoCalendar(bookings);
    }),

    CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR: interpretersOnly(function* () {
      const times = yield* reading(unavailableTimes.getUnavailableTime);
      yield* changeCalendar((map) => mergeTimes(map, times, unavilableTime));
    }),

    CALENDAR_SET_AVAILABLETIME_TO_CALENDAR: interpretersOnly(function* () {
      const schedules = yield* reading(AvailableTimeStorage.getAvailableTime);
      const times = transformAvailableData(schedules);
      yield* changeCalendar((map) => mergeTimes(map, times, avilableTime));
    }),

    CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING: interpretersOnly(function* ({ payload: { id } }) {
      yield* changeCalendar((map) =>
        withoutItems(map, ({ event, eventType }) => eventType === booking && event.id === id),
      );
    }),

    *UPDATE_CALENDER_EVENTS({ payload: { id } }) {
      const remove = (map: DayMap) =>
        withoutItems(map, (item) => isBooking(item) && item.event.id === id);
      yield* changeMyBookings(remove);
      yield* changeCalendar(remove);
    },
  }),
];

export const calendar = defineModule({
  name: 'calendar',
  state,
  actions,
  mutations,
  sagas,
  ofDevice: ['nativeAuthStatus', 'isSyncedWithNativeCalendar'],
});
