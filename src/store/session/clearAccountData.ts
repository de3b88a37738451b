import {
  AccountStore,
  BookingCache,
  keptItem,
  StorageKeys,
  UnavailableTimeStorage,
} from '@/core/storage';
import { put } from '../kit';

const { AVAILABLE_TIME_KEY, TEMP_LOCATION_KEY, TRANSLATORS_KEY } = StorageKeys;
const lists = [AVAILABLE_TIME_KEY, TEMP_LOCATION_KEY, TRANSLATORS_KEY];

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
  for (const key of lists) keptItem(key).clear();
  yield put({ type: 'BOOKING_RESET' });
  yield put({ type: 'CALENDAR_RESET' });
  yield put({ type: 'BLOG_RESET' });
  yield put({ type: 'SET_NOTIFICATIONS', payload: {} });
  AccountStore.clearUrgentMessage();
}
