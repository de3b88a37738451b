import { put } from 'redux-saga/effects';
import {
  AccountStore,
  BookingCache,
  KeyValueStore,
  StorageKeys,
  UnavailableTimeStorage,
  unwatched,
} from '@/core/storage';

const store = new KeyValueStore();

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
  unwatched(store.remove(StorageKeys.AVAILABLE_TIME_KEY));
  unwatched(store.remove(StorageKeys.TEMP_LOCATION_KEY));
  unwatched(store.remove(StorageKeys.TRANSLATORS_KEY));
  yield put({ type: 'BOOKING_RESET' });
  yield put({ type: 'CALENDAR_RESET' });
  yield put({ type: 'BLOG_RESET' });
  AccountStore.clearUrgentMessage();
}
