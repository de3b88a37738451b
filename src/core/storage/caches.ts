import { persistedItem, persistedList } from './keyValueStore';
import { StorageKeys } from './storageKeys';

/** A cached list as JSON, with the id of the user it belongs to. */
export type CacheRecord = { id: unknown; data: string };

const mine = persistedItem<CacheRecord>(StorageKeys.MY_BOOKING_KEY);
const potential = persistedItem<CacheRecord>(StorageKeys.POTENTIAL_BOOKING_KEY);
const missed = persistedItem<CacheRecord>(StorageKeys.MISSED_BOOKING_KEY);
const history = persistedItem<CacheRecord>(StorageKeys.BOOKING_HISTORY_KEY);
const planned = persistedItem<CacheRecord>(StorageKeys.PLANNED_BOOKINGS_KEY);
const toReport = persistedItem<CacheRecord>(StorageKeys.BOOKINGS_TO_REPORT);
const emails = persistedItem<object[]>(StorageKeys.BOOKING_EMAILS_CONFIRMATION);
const calendarSync = persistedItem<boolean>(StorageKeys.CALENDER_SYNC);

/** Cached booking lists, shown until the server responds. */
export class BookingCache {
  setMyBooking = mine.set;
  getMyBooking = mine.get;
  clearMyBooking = mine.clear;

  setPotentialBooking = potential.set;
  getPotentialBooking = potential.get;
  clearPotentialBooking = potential.clear;

  setMissedBooking = missed.set;
  getMissedBooking = missed.get;
  clearMissedBooking = missed.clear;

  setHistory = history.set;
  getHistory = history.get;
  clearHistoricBooking = history.clear;

  setPlannedBookings = planned.set;
  getPlannedBookings = planned.get;
  clearPlannedBookings = planned.clear;

  setBookingsToReport = toReport.set;
  getBookingsToReport = toReport.get;
  clearBookingsToReport = toReport.clear;

  /** Contact details from earlier orders, such as email addresses, which the forms suggest. */
  setEmailsConfirmation = emails.set;
  getEmailsConfirmation = emails.get;

  /** Whether the app adds bookings to the device's calendar. */
  setCalenderSync = calendarSync.set;
  getCalenderSync = calendarSync.get;
  clearCalenderSync = calendarSync.clear;
}

const times = persistedList<any>(StorageKeys.UNAVAILABLE_TIME_KEY);

export class UnavailableTimeStorage {
  setUnavailableTime = times.set;
  getUnavailableTime = times.get;
  clearUnavailableTime = times.clear;
}

/** Contains only the setting that was saved last: each write replaces the whole object. */
type AppSettings = { fontClass?: number; sizeFactor?: number };

const settings = persistedItem<AppSettings>(StorageKeys.APP_SETTINGS_KEY);
const week = persistedItem<number>(StorageKeys.APP_WEEKNUM_KEY);

export class AppSettingsStorage {
  setAppSettings = settings.set;
  getAppSettings = settings.get;
  clearAppSettings = settings.clear;

  /** The week in which the user was last asked to install an optional update. */
  setWeekNum = week.set;
  getWeekNum = week.get;
}
