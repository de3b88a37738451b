import { select } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import { BookingCache, type CacheRecord } from '@/core/storage';
import { quiet } from '../../kit/endings';

const cache = new BookingCache();

const writers: Partial<Record<ActionType, (record: CacheRecord) => void>> = {
  BOOKING_SET_MY_BOOKINGS: cache.setMyBooking,
  BOOKING_SET_POTENTIAL_BOOKINGS: cache.setPotentialBooking,
  BOOKING_SET_MISSED_BOOKING: cache.setMissedBooking,
  BOOKING_SET_HISTORY_BOOKINGS: cache.setHistory,
  BOOKING_SET_PLANNED_BOOKINGS: cache.setPlannedBookings,
  BOOKING_SET_BOOKINGS_TO_REPORT: cache.setBookingsToReport,
};

/** Whatever list is committed also goes to the device, to be shown before the back-end answers. */
export const sagas = quiet({
  ...Object.fromEntries(
    Object.entries(writers).map(([type, write]) => [
      `${type}.every`,
      function* ({ bookings }: { bookings: unknown }): Generator<any, void, any> {
        const id: number | undefined = yield select(({ user }) => user.userDetails?.id);
        if (id !== undefined) write({ id, data: JSON.stringify(bookings) });
      },
    ]),
  ),
  *'BOOKING_SET_EMAILS_CONFIRMATION.every'(): Generator<any, void, any> {
    cache.setEmailsConfirmation(yield select(({ bookings }) => bookings.emailsConfirmation));
  },
});
