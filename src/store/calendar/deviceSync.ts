import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { BookingCache, persistedItem, StorageKeys } from '@/core/storage';
import type { DeviceEvent } from '@/platform/calendar';
import type { Booking } from '../bookings/records';
import { isTaken } from '../bookings/rules';
import { inParallel, interpretersOnly, put, surviveSignOut } from '../kit';
import { bookingIdOf, buildEvent, findEventOf, startOf } from './bookingEvents';
import { DeviceCalendarService } from './deviceCalendar';

const { checkAuthStatus, getNativeCalendarEvents, removeEvent, saveEvent } = DeviceCalendarService;

const cache = new BookingCache();

let lastJob: Promise<unknown> = Promise.resolve();

/**
 * Runs calendar jobs one after the other. Simultaneous jobs could create an event twice, or create
 * it again after it was deleted.
 */
const enqueue = <Result>(job: () => Promise<Result>): Promise<Result> => {
  const result = lastJob.then(job);
  lastJob = result.catch(() => {});
  return result;
};

const isSyncOn = async () => (await cache.getCalenderSync()) === true;

const bookingsToSync = () =>
  Object.values(AppStore.getState().calendar.myBookingEvents)
    .flat()
    .map(({ event }) => event as Booking)
    .filter(isTaken);

/**
 * The ids of the bookings that have an event in the device's calendar, by account. The calendar
 * doesn't say which account an event belongs to.
 */
type SyncedIds = Record<string, string[]>;
const syncedIdsStorage = persistedItem<SyncedIds>(StorageKeys.CALENDER_COPIES);

const readSyncedIds = async (): Promise<SyncedIds> => {
  const stored = await syncedIdsStorage.get();
  return hasFields(stored) ? (stored as SyncedIds) : {};
};

const accountId = () => String(AppStore.getState().user.userDetails?.id);

const removeEvents = async (events: DeviceEvent[]) => {
  // Continue after a failure: the user may have deleted the event, or it may be read-only.
  for (const event of events) await removeEvent(event).catch(() => {});
};

/**
 * Finds all events that the app has created, so that they can be deleted. Includes old events, as
 * they contain names of customers. Searches two years at a time, and stops at the first two past
 * years without such events.
 */
const findAllCreatedEvents = async (): Promise<DeviceEvent[]> => {
  const created: DeviceEvent[] = [];
  for (let yearsBack = 0; ; yearsBack += 2) {
    const found = (await getNativeCalendarEvents(yearsBack)).filter(bookingIdOf);
    created.push(...found);
    if (yearsBack && !found.length) return created;
  }
};

const removeEventsOfAccount = (account: string) =>
  enqueue(async () => {
    const { [account]: ids = [], ...others } = await readSyncedIds();
    syncedIdsStorage.set(others);
    if (!ids.length) return;
    const created = await findAllCreatedEvents();
    await removeEvents(created.filter((event) => ids.includes(bookingIdOf(event)!)));
  });

/** Finds future events whose booking belongs to no account on the device any more. */
const findOutdated = (events: DeviceEvent[], idsOfOtherAccounts: string[]) => {
  const ids = new Set([...bookingsToSync().map(({ id }) => String(id)), ...idsOfOtherAccounts]);
  return events.filter((event) => {
    const id = bookingIdOf(event);
    return id && !ids.has(id) && startOf(event) > new Date();
  });
};

/**
 * Only bookings of this year and the next get an event. `getNativeCalendarEvents` doesn't search
 * other years, so each sync would create their events again.
 */
const isInSearchedYears = ({ due }: Booking) => [0, 1].includes(dayjs(due).year() - dayjs().year());

/** Creates, updates and deletes events to match the bookings. Returns whether all were saved. */
async function syncBookings(): Promise<boolean> {
  const events = await getNativeCalendarEvents();
  const { [accountId()]: ids = [], ...others } = await readSyncedIds();
  // Delete events only once the bookings are loaded: the cached list may be incomplete.
  const areLoaded = !!AppStore.getState().bookings.allMyBookings;
  const outdated = areLoaded ? findOutdated(events, Object.values(others).flat()) : [];
  const bookings = bookingsToSync().filter(isInSearchedYears);

  const syncedIds = new Set([...ids, ...bookings.map(({ id }) => String(id))]);
  for (const event of outdated) syncedIds.delete(bookingIdOf(event)!);
  syncedIdsStorage.set({ ...others, [accountId()]: [...syncedIds] });

  await removeEvents(outdated);
  let areAllSaved = true;
  for (const booking of bookings) {
    if (!(await isSyncOn())) return false;
    // Skip bookings that were cancelled or reloaded since this sync began: the changed list starts
    // another sync.
    if (!bookingsToSync().includes(booking)) continue;
    const { title, details } = buildEvent(booking, findEventOf(booking.id, events));
    const saved = await saveEvent(title, details).catch(() => undefined);
    areAllSaved &&= saved !== undefined;
  }
  return areAllSaved;
}

let nextSync: Promise<boolean> | undefined;

/** Starts a sync after the running one. Further requests until then share this sync. */
const requestSync = () =>
  (nextSync ??= enqueue(() => {
    nextSync = undefined;
    return syncBookings();
  }));

const removeEventOfBooking = (id: Booking['id'] | string) =>
  enqueue(async () => {
    const event = findEventOf(id, await getNativeCalendarEvents());
    if (event) await removeEvents([event]);
  });

const isDisabled = () => Config.NATIVE_CALENDAR === 'false';

const callBack = (onDone: unknown, isDone?: boolean) => {
  if (typeof onDone === 'function') onDone(isDone);
};

/** Copy the interpreter's bookings to the device's calendar. Changes there are not copied back. */
export const deviceSyncSagas = surviveSignOut({
  CALENDAR_SYNC_WITH_NATIVE_CALENDAR: inParallel(
    interpretersOnly(function* ({ payload: onDone }) {
      if (isDisabled() || !(yield call(isSyncOn)) || !(yield call(checkAuthStatus))) return;
      let isDone = false;
      try {
        isDone = yield call(requestSync);
        if (isDone)
          yield put({ type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR', payload: true });
      } finally {
        callBack(onDone, isDone);
      }
    }),
  ),

  // Not `interpretersOnly`: an interpreter's account can also be removed from the device while a
  // customer is signed in.
  USER_REMOVE_USER: inParallel(function* ({ payload: id }) {
    yield call(removeEventsOfAccount, String(id));
  }),

  CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR: inParallel(
    interpretersOnly(function* ({ payload: id }) {
      if (!isDisabled()) yield call(removeEventOfBooking, id);
    }),
  ),

  CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR: inParallel(
    interpretersOnly(function* ({ payload: onDone }) {
      if (isDisabled()) return;
      // Switch syncing off first: otherwise, bookings that load during the deletion would be added
      // to the device's calendar again.
      cache.setCalenderSync(false);
      syncedIdsStorage.clear();
      try {
        yield call(enqueue, async () => removeEvents(await findAllCreatedEvents()));
      } finally {
        callBack(onDone);
      }
    }),
  ),
});
