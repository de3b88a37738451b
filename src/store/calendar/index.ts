import { defineModule, type Mutations } from '../kit';
import { set } from '../kit/shapes';
import { actions } from './actions';
import type { DayMap } from './dayMap';
import { sagas } from './workers';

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

export const calendar = defineModule({ name: 'calendar', state, actions, mutations, sagas });
