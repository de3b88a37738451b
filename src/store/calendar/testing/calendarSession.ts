import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache } from '@/core/storage';
import { mockDevice } from '@/platform/testing/mockDevice';
import { bookings } from '../../bookings';
import type { Booking } from '../../bookings/records';
import { setUpSession, until } from '../../testing/session';
import { calendar as calendarModule } from '..';

// Leave out the booking sagas: they would load the server's bookings into the lists.
export const session = setUpSession({ modules: [calendarModule, { ...bookings, sagas: [] }] });
export const cache = new BookingCache();
export const state = () => session.store.getState().calendar;
export const year = dayjs().year();
export const on = (day: string, clock = '10:00:00') => `${year}-${day} ${clock}`;

/**
 * The entries of each day: the ids of bookings, and the hours of available and unavailable times.
 */
export const days = (map = state().calendarEvents) =>
  Object.fromEntries(
    Object.entries(map).map(([day, items]) => [
      day.slice(5),
      items.map(({ event }) => event.date?.slice(11) ?? event.id),
    ]),
  );

export const put = async (type: ActionType, payload?: unknown) => {
  const before = state().calendarEvents;
  session.store.dispatch({ type, payload });
  await until(() => state().calendarEvents !== before);
};

export const booking = (id: number, due: string, more: Partial<Booking> = {}): Booking => ({
  id,
  type: 'phone',
  status_id: 2,
  due,
  duration: 60,
  created_at: on('01-01'),
  customer: { name: 'Karin', customer_data: {} },
  ...more,
});

export const showMine = async (...mine: Booking[]) => {
  session.store.dispatch({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings: mine });
  await put('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
};

export const later = (days: number) => dayjs().add(days, 'days').format('YYYY-MM-DD HH:mm:ss');
export const ids = () => Object.values(days()).flat();

beforeEach(() => {
  Object.assign(mockDevice.calendar, { access: true, events: [] });
  Object.assign(Config, {
    APP_NAME: 'Vantorel',
    NATIVE_CALENDAR: 'true',
    TEXT_TRANSLATION: 'true',
  });
});
