import type { Booking } from '../bookings/records';
import type { DayMap } from './dayMap';
import { carrying, plain } from '../kit/shapes';

type Done = () => void;
type Id = Booking['id'] | string;

declare module '@/core/appStore' {
  interface Fields {
    CALENDAR_SET_NATIVE_AUTH_STATUS: { payload: boolean };
    CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR: { payload: boolean };
    CALENDAR_SYNC_WITH_NATIVE_CALENDAR: { payload?: Done };
    CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR: { payload: Id };
    CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR: { payload?: Done };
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
