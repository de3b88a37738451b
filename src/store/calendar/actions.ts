import type { Booking } from '../bookings/records';
import { carrying, plain } from '../kit/shapes';

type Done = () => void;
type Id = Booking['id'] | string;

export const actions = {
  reloadCalendar: plain('CALENDAR_RELOAD_CALENDAR_EVENTS'),
  showHistoricToCalendar: plain('CALENDAR_SET_HISTORIC_TO_CALENDAR'),
  getCalendarEvents: plain('CALENDAR_GET_CALENDAR_EVENTS'),
  setNativeAuthStatus: carrying<boolean>('CALENDAR_SET_NATIVE_AUTH_STATUS'),
  setIsSyncedWithNativeStatus: carrying<boolean>('CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR'),
  syncWithNativeCalendar: carrying<Done | void>('CALENDAR_SYNC_WITH_NATIVE_CALENDAR'),
  removeBookingInNativeCalendar: carrying<Id>('CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR'),
  removeAllBookingsInNativeCalendar: carrying<Done | void>(
    'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
  ),
  updateCalenderEvents: carrying<Pick<Booking, 'id' | 'due'>>('UPDATE_CALENDER_EVENTS'),
};
