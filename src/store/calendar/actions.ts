import type { Action } from '@/core/appStore';
import type { Booking } from '../bookings/records';

type Done = () => void;
type Id = Booking['id'] | string;

export const actions = {
  reloadCalendar: (): Action => ({ type: 'CALENDAR_RELOAD_CALENDAR_EVENTS' }),
  showHistoricToCalendar: (): Action => ({ type: 'CALENDAR_SET_HISTORIC_TO_CALENDAR' }),
  getCalendarEvents: (): Action => ({ type: 'CALENDAR_GET_CALENDAR_EVENTS' }),
  setNativeAuthStatus: (payload: boolean): Action => ({
    type: 'CALENDAR_SET_NATIVE_AUTH_STATUS',
    payload,
  }),
  setIsSyncedWithNativeStatus: (payload: boolean): Action => ({
    type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR',
    payload,
  }),
  syncWithNativeCalendar: (payload?: Done): Action => ({
    type: 'CALENDAR_SYNC_WITH_NATIVE_CALENDAR',
    payload,
  }),
  removeBookingInNativeCalendar: (payload: Id): Action => ({
    type: 'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR',
    payload,
  }),
  removeAllBookingsInNativeCalendar: (payload?: Done): Action => ({
    type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
    payload,
  }),
  updateCalenderEvents: (payload: Pick<Booking, 'id' | 'due'>): Action => ({
    type: 'UPDATE_CALENDER_EVENTS',
    payload,
  }),
};
