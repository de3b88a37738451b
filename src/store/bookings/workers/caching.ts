import { select } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import { BookingCache, type CacheRecord } from '@/core/storage';
import { quiet } from '../../kit';
import type { UserState } from '../../user/face';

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
export const sagas = quiet({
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
