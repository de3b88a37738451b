import { put } from 'redux-saga/effects';
import { AccountStore, BookingCache, UnavailableTimeStorage } from '@/core/storage';

/** Removes the current account's lists from the device and from the screens. */
export function* clearAccountData() {
  const cache = new BookingCache();
  cache.clearMyBooking();
  cache.clearPotentialBooking();
  cache.clearHistoricBooking();
  cache.clearPlannedBookings();
  cache.clearMissedBooking();
  cache.clearBookingsToReport();
  new UnavailableTimeStorage().clearUnavailableTime();
  yield put({ type: 'BOOKING_RESET' });
  yield put({ type: 'CALENDAR_RESET' });
  yield put({ type: 'BLOG_RESET' });
  AccountStore.clearUrgentMessage();
}
