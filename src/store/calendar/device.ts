import { call } from '@redux-saga/core/effects';
import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { bookingCustomer } from '@/core/bookingPeople';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { BookingCache, persistedItem, StorageKeys } from '@/core/storage';
import * as calendar from '@/platform/calendar';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import { platform } from '@/platform/device';
import { latinDigits } from '@/platform/digits';
import type { Booking } from '../bookings/records';
import { isTaken } from '../bookings/rules';
import { interpretersOnly, surviveSignOut, put } from '../kit';

/** Access to the device's calendar. */
export const DeviceCalendarService = {
  /** Returns whether the app may use the calendar. Asks users who haven't decided yet. */
  async checkAuthStatus() {
    await calendar.askCalendarAccess();
    return calendar.hasCalendarAccess();
  },

  /**
   * The events of this year and the next, or of the two years that begin `before` years earlier.
   * Searches all calendars: the user may have made another one the default since the last sync.
   */
  async getNativeCalendarEvents(before = 0) {
    const start = dayjs().startOf('year').subtract(before, 'years');
    const end = start.add(1, 'year').endOf('year');
    return calendar.findEvents(start.toDate(), end.toDate());
  },

  /** Creates an event, or updates `details.event`. Does nothing without permission. */
  async saveEvent(title: string, details: EventDetails) {
    if (!(await DeviceCalendarService.checkAuthStatus())) return undefined;
    if (platform !== 'android') return calendar.saveEvent(title, details);
    const calendars = await calendar.listCalendars();
    const { id } = calendars.find(({ isPrimary }) => isPrimary) ?? calendars[0] ?? {};
    return calendar.saveEvent(title, { ...details, calendarId: id });
  },

  removeEvent: (event: DeviceEvent) => calendar.removeEvent(event),
};

const titleOf = (id: Booking['id'] | string) => `${Config.APP_NAME} bokning: #${id}`;

/** The booking's id if the app has created this event. Only such events may be deleted. */
const copiedId = ({ title }: DeviceEvent): string | undefined => {
  const id = /#(\d+)$/.exec(title ?? '')?.[1];
  return id !== undefined && title === titleOf(id) ? id : undefined;
};

/** The event of a booking. Earlier versions of the app used only the id as its title. */
const copyOf = (id: Booking['id'] | string, events: DeviceEvent[]) =>
  events.find(({ title }) => title === titleOf(id) || title === String(id));

/** When to remind the interpreter of a booking: early enough to travel, but not at night. */
export const reminderTime = ({ due, created_at }: Booking) => {
  const start = dayjs(due);
  if (created_at && start.isSame(created_at, 'day')) {
    const isSoon = !start.isAfter(dayjs(created_at).add(2, 'hours'));
    return start.subtract(isSoon ? 1 : 2, 'hours');
  }
  const clock = start.format('HH:mm');
  const at = (hour: number, minute: number) => start.startOf('day').hour(hour).minute(minute);
  if (clock < '12:00') return at(19, 30).subtract(1, 'day');
  return clock <= '13:00' ? at(7, 20) : at(9, 0);
};

/**
 * The reminder, in minutes before the start: the calendar then moves it together with the event.
 */
const alarmsOf = (booking: Booking) =>
  booking.status_id === BookingStatus.assigned
    ? [{ date: dayjs(booking.due).diff(reminderTime(booking), 'minute') }]
    : [];

/** The start of an event. Some phones format it with Arabic or Persian digits. */
const startOf = ({ startDate }: DeviceEvent) => new Date(latinDigits(String(startDate)));

/** Whether an event still has the reminder that the app has set. The user may have changed it. */
const hasOwnAlarms = (copy: DeviceEvent, booking: Booking) => {
  const due = dayjs(startOf(copy)).format('YYYY-MM-DD HH:mm:ss');
  const offsets = copy.alarms?.map(({ relativeOffset }) => relativeOffset);
  return equal(
    offsets,
    alarmsOf({ ...booking, due }).map(({ date }) => -date),
  );
};

/** The arguments of `saveEvent` for a booking. They update its existing event if there is one. */
const deviceEventOf = (
  booking: Booking,
  events: DeviceEvent[],
): { title: string; details: EventDetails } => {
  const start = dayjs(booking.due);
  const copy = copyOf(booking.id, events);
  const details = {
    startDate: start.toISOString(),
    endDate: start.add(booking.duration ?? 0, 'minutes').toISOString(),
    notes: `Customer: ${bookingCustomer(booking)?.name ?? ''}`,
    location: (booking.type === BookingType.physical && booking.address) || '',
  };
  return {
    title: titleOf(booking.id),
    details: {
      ...details,
      ...(copy && { event: copy }),
      ...((!copy || hasOwnAlarms(copy, booking)) && { alarms: alarmsOf(booking) }),
    },
  };
};

const cache = new BookingCache();

/**
 * Only bookings of this year and the next are copied. The search for existing events covers no
 * other years, so their events would be created again at each sync.
 */
const isInSearchedYears = ({ due }: Booking) => [0, 1].includes(dayjs(due).year() - dayjs().year());

const { checkAuthStatus, getNativeCalendarEvents, removeEvent, saveEvent } = DeviceCalendarService;

let lastJob: Promise<unknown> = Promise.resolve();

/**
 * Runs calendar jobs one after the other. Simultaneous ones could create an event twice, or after
 * it was deleted.
 */
const enqueue = <Result>(work: () => Promise<Result>): Promise<Result> => {
  const done = lastJob.then(work);
  lastJob = done.catch(() => {});
  return done;
};

const isSyncOn = async () => (await cache.getCalenderSync()) === true;

/** The interpreter's own bookings that should be in the device's calendar. */
const bookingsToCopy = () =>
  Object.values(AppStore.getState().calendar.myBookingEvents)
    .flat()
    .map(({ event }) => event as Booking)
    .filter(isTaken);

/**
 * Ids of the copied bookings by account. The calendar itself doesn't say which account an event
 * belongs to.
 */
type Copies = Record<string, string[]>;
const copiesStorage = persistedItem<Copies>(StorageKeys.CALENDER_COPIES);

const storedCopies = async (): Promise<Copies> => {
  const found = await copiesStorage.get();
  return hasFields(found) ? (found as Copies) : {};
};

const myId = () => String(AppStore.getState().user.userDetails?.id);

/**
 * Deletes events. Continues if one can't be deleted: the user may have deleted it, or it may be
 * read-only.
 */
const removeEvents = async (events: DeviceEvent[]) => {
  for (const event of events) await removeEvent(event).catch(() => {});
};

/**
 * Finds all events that the app has created. Old ones count, too, because they contain names of
 * customers. Searches two years at a time, and stops at the first two past years without such
 * events.
 */
const allCopies = async (): Promise<DeviceEvent[]> => {
  const copies: DeviceEvent[] = [];
  for (let before = 0; ; before += 2) {
    const found = (await getNativeCalendarEvents(before)).filter(copiedId);
    copies.push(...found);
    if (before && !found.length) return copies;
  }
};

/** Deletes all events of an account that is removed from the device. */
const removeCopiesOfAccount = (account: string) =>
  enqueue(async () => {
    const { [account]: own = [], ...others } = await storedCopies();
    copiesStorage.set(others);
    if (own.length)
      await removeEvents((await allCopies()).filter((copy) => own.includes(copiedId(copy)!)));
  });

/**
 * Finds future events whose booking belongs neither to this account nor to another one on the
 * device.
 */
const findOutdated = (events: DeviceEvent[], others: Copies) => {
  const ids = new Set([
    ...bookingsToCopy().map(({ id }) => String(id)),
    ...Object.values(others).flat(),
  ]);
  return events.filter((event) => {
    const id = copiedId(event);
    return id && !ids.has(id) && startOf(event) > new Date();
  });
};

/** Creates, updates and deletes events to match the bookings. Returns whether all were saved. */
async function syncBookings(): Promise<boolean> {
  const events = await getNativeCalendarEvents();
  const { [myId()]: copied = [], ...others } = await storedCopies();
  // Delete events only once the bookings are loaded: the cached list may be incomplete.
  const outdated = AppStore.getState().bookings.allMyBookings ? findOutdated(events, others) : [];
  const bookings = bookingsToCopy().filter(isInSearchedYears);
  const own = new Set([...copied, ...bookings.map(({ id }) => String(id))]);
  for (const copy of outdated) own.delete(copiedId(copy)!);
  copiesStorage.set({ ...others, [myId()]: [...own] });
  await removeEvents(outdated);
  let areAllSaved = true;
  for (const booking of bookings) {
    if (!(await isSyncOn())) return false;
    // Skip bookings that were cancelled or reloaded meanwhile. A new list starts another sync.
    if (!bookingsToCopy().includes(booking)) continue;
    const { title, details } = deviceEventOf(booking, events);
    // Continue with the other bookings if one can't be saved.
    const saved = await saveEvent(title, details).catch(() => undefined);
    areAllSaved &&= saved !== undefined;
  }
  return areAllSaved;
}

let nextSync: Promise<boolean> | undefined;

/**
 * Starts a sync once the current one has ended. Requests until then share one sync and its promise.
 */
const requestSync = () =>
  (nextSync ??= enqueue(() => {
    nextSync = undefined;
    return syncBookings();
  }));

const removeCopy = (id: Booking['id'] | string) =>
  enqueue(async () => {
    const copy = copyOf(id, await getNativeCalendarEvents());
    if (copy) await removeEvents([copy]);
  });

const isDisabled = () => Config.NATIVE_CALENDAR === 'false';

const callBack = (onDone: unknown, isDone?: boolean) => {
  if (typeof onDone === 'function') onDone(isDone);
};

/**
 * Copies the interpreter's bookings to the device's calendar. Changes there are not copied back.
 * After a sign-out, the events are deleted.
 */
export const deviceSagas = surviveSignOut({
  // `.every`: a newer action must not cancel a sync whose callback a screen is waiting for.
  'CALENDAR_SYNC_WITH_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: onDone }) {
    if (isDisabled() || !(yield call(isSyncOn)) || !(yield call(checkAuthStatus))) return;
    let isDone = false;
    try {
      isDone = yield call(requestSync);
      if (isDone) yield put({ type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR', payload: true });
    } finally {
      callBack(onDone, isDone);
    }
  }),

  // Also runs if the current user is a customer: the removed account may belong to an interpreter.
  *'USER_REMOVE_USER.every'({ payload: id }) {
    yield call(removeCopiesOfAccount, String(id));
  },

  'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: id }) {
    if (!isDisabled()) yield call(removeCopy, id);
  }),

  'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({
    payload: onDone,
  }) {
    if (isDisabled()) return;
    // Switch syncing off first. Otherwise, bookings that load during the deletion would be copied
    // to the device's calendar again.
    cache.setCalenderSync(false);
    copiesStorage.clear();
    try {
      yield call(enqueue, async () => removeEvents(await allCopies()));
    } finally {
      callBack(onDone);
    }
  }),
});
