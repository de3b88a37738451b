/*
 * Saves and reads one record per booking list, each under its own key, through one shared
 * KeyValueStore. Setters and clears return nothing, so a caller can't wait for a write, while
 * getters return the store's promise. The store queues the operations on a key, so a get that
 * follows a set of the same list still reads the new record.
 */
import { KeyValueStore, unwatched } from './keyValueStore';
import { StorageKeys } from './storageKeys';

/** A cached list: who wrote it, and the list as JSON text. */
export type CacheRecord = { id: unknown; data: string };

/**
 * The queues belong to the module of KeyValueStore, not to an instance, so other instances take
 * turns with this one on the same key.
 */
const store = new KeyValueStore();

/** The last committed copy of each booking list, to be shown before the back-end answers. */
export class BookingCache {
  setMyBooking(record: CacheRecord) {
    unwatched(store.set(StorageKeys.MY_BOOKING_KEY, record));
  }
  getMyBooking() {
    // Resolves to an empty array if nothing is stored. That can happen at any time, since a write
    // of another item may delete the cached lists when the storage is full.
    return store.get<CacheRecord>(StorageKeys.MY_BOOKING_KEY);
  }
  clearMyBooking() {
    unwatched(store.remove(StorageKeys.MY_BOOKING_KEY));
  }

  setPotentialBooking(record: CacheRecord) {
    unwatched(store.set(StorageKeys.POTENTIAL_BOOKING_KEY, record));
  }
  getPotentialBooking() {
    return store.get<CacheRecord>(StorageKeys.POTENTIAL_BOOKING_KEY);
  }
  clearPotentialBooking() {
    unwatched(store.remove(StorageKeys.POTENTIAL_BOOKING_KEY));
  }

  setMissedBooking(record: CacheRecord) {
    unwatched(store.set(StorageKeys.MISSED_BOOKING_KEY, record));
  }
  getMissedBooking() {
    return store.get<CacheRecord>(StorageKeys.MISSED_BOOKING_KEY);
  }
  clearMissedBooking() {
    unwatched(store.remove(StorageKeys.MISSED_BOOKING_KEY));
  }

  setHistory(record: CacheRecord) {
    unwatched(store.set(StorageKeys.BOOKING_HISTORY_KEY, record));
  }
  getHistory() {
    return store.get<CacheRecord>(StorageKeys.BOOKING_HISTORY_KEY);
  }
  /**
   * Removes the record that `setHistory` wrote, despite the different name.
   */
  clearHistoricBooking() {
    unwatched(store.remove(StorageKeys.BOOKING_HISTORY_KEY));
  }

  setPlannedBookings(record: CacheRecord) {
    unwatched(store.set(StorageKeys.PLANNED_BOOKINGS_KEY, record));
  }
  getPlannedBookings() {
    return store.get<CacheRecord>(StorageKeys.PLANNED_BOOKINGS_KEY);
  }
  clearPlannedBookings() {
    unwatched(store.remove(StorageKeys.PLANNED_BOOKINGS_KEY));
  }

  setBookingsToReport(record: CacheRecord) {
    unwatched(store.set(StorageKeys.BOOKINGS_TO_REPORT, record));
  }
  getBookingsToReport() {
    return store.get<CacheRecord>(StorageKeys.BOOKINGS_TO_REPORT);
  }
  clearBookingsToReport() {
    unwatched(store.remove(StorageKeys.BOOKINGS_TO_REPORT));
  }

  /** The addresses offered for confirmations outlive accounts and sign-outs. */
  setEmailsConfirmation(addresses: string[]) {
    // Replaces the stored array, so pass the earlier addresses too if they should stay.
    unwatched(store.set(StorageKeys.BOOKING_EMAILS_CONFIRMATION, addresses));
  }
  getEmailsConfirmation() {
    return store.get<string[]>(StorageKeys.BOOKING_EMAILS_CONFIRMATION);
  }

  /** Whether bookings are written into the device's calendar. */
  setCalenderSync(isOn: boolean) {
    unwatched(store.set(StorageKeys.CALENDER_SYNC, isOn));
  }
  getCalenderSync() {
    // A setting that was never saved reads as [], which is truthy, so compare the result with
    // true.
    return store.get<boolean>(StorageKeys.CALENDER_SYNC);
  }
  clearCalenderSync() {
    unwatched(store.remove(StorageKeys.CALENDER_SYNC));
  }
}
