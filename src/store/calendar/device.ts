import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { bookingCustomer } from '@/core/sharedHelpers';
import { hasFields } from '@/core/hasFields';
import { BookingCache, keptItem, StorageKeys } from '@/core/storage';
import * as calendar from '@/platform/calendar';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import { platform } from '@/platform/device';
import { latinDigits } from '@/platform/digits';
import type { Booking } from '../bookings/records';
import { isTaken } from '../bookings/rules';
import { interpretersOnly, surviveSignOut, put } from '../kit';

const primaryCalendar = async () =>
  (await calendar.listCalendars()).find(({ isPrimary }) => isPrimary);

/** The one way to the calendar of the device. */
export const DeviceCalendarService = {
  /** Asks the user when they haven't been asked yet. */
  async checkAuthStatus() {
    await calendar.askCalendarAccess();
    return calendar.hasCalendarAccess();
  },

  /** The events of this year and the next, or of two years that lie so many before them. */
  async getNativeCalendarEvents(before = 0) {
    const primary = await primaryCalendar();
    const start = dayjs().startOf('year').subtract(before, 'years');
    const end = start.add(1, 'year').endOf('year');
    return calendar.findEvents(start.toDate(), end.toDate(), primary && [primary.id]);
  },

  /** Creates an event, or changes the details' `event`; without access it does neither. */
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

/** The number of the booking of which the app has made this copy, which it may take away again. */
const copiedId = ({ title }: DeviceEvent): string | undefined => {
  const id = /#(\d+)$/.exec(title ?? '')?.[1];
  return id !== undefined && title === titleOf(id) ? id : undefined;
};

/** The copy of a booking among the device's events; earlier versions named it by the number alone. */
const copyOf = (id: Booking['id'] | string, events: DeviceEvent[]) =>
  events.find(({ title }) => title === titleOf(id) || title === String(id));

/** When an interpreter wants to be reminded: in time to travel, but not in the night. */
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

/** In minutes before the start, so that it moves along with the booking. */
const alarmsOf = (booking: Booking) =>
  booking.status_id === BookingStatus.assigned
    ? [{ date: dayjs(booking.due).diff(reminderTime(booking), 'minute') }]
    : [];

/** A booking as an event of the device's calendar, which replaces its earlier copy. */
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
    // A copy keeps its reminders: the user may have changed them.
    details: copy ? { ...details, event: copy } : { ...details, alarms: alarmsOf(booking) },
  };
};

const cache = new BookingCache();

/** A copy in any other year isn't found again: each run would write one more. */
const isInReach = ({ due }: Booking) => [0, 1].includes(dayjs(due).year() - dayjs().year());

const { checkAuthStatus, getNativeCalendarEvents, removeEvent, saveEvent } = DeviceCalendarService;

let last: Promise<unknown> = Promise.resolve();

/** One after the other: else a copy is written twice, or again after it was removed. */
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => {
  const done = last.then(work);
  last = done.catch(() => {});
  return done;
};

const isWanted = async () => (await cache.getCalenderSync()) === true;

/** The interpreter's own bookings of which the phone has a copy. */
const toCopy = () =>
  Object.values(AppStore.getState().calendar.myBookingEvents)
    .flat()
    .map(({ event }) => event as Booking)
    .filter(isTaken);

/** The bookings that each account has had copied: the phone doesn't say whose copies it has. */
type Copies = Record<string, string[]>;
const kept = keptItem<Copies>(StorageKeys.CALENDER_COPIES);

const keptCopies = async (): Promise<Copies> => {
  const found = await kept.get();
  return hasFields(found) ? (found as Copies) : {};
};

const myId = () => String(AppStore.getState().user.userDetails?.id);

/** One that the user has removed, or that can't be, keeps none of the others. */
const removeEvents = async (events: DeviceEvent[]) => {
  for (const event of events) await removeEvent(event).catch(() => {});
};

/** Every copy, also of earlier years, back to some without any: they name customers. */
const allCopies = async (): Promise<DeviceEvent[]> => {
  const copies: DeviceEvent[] = [];
  for (let before = 0; ; before += 2) {
    const found = (await getNativeCalendarEvents(before)).filter(copiedId);
    copies.push(...found);
    if (before && !found.length) return copies;
  }
};

/** Takes away all copies that an account has left. */
const forgetAccount = (account: string) =>
  inTurn(async () => {
    const { [account]: own = [], ...others } = await keptCopies();
    kept.set(others);
    if (own.length)
      await removeEvents((await allCopies()).filter((copy) => own.includes(copiedId(copy)!)));
  });

/** Those of bookings ahead that aren't the interpreter's any more, nor another account's. */
const goneAmong = (events: DeviceEvent[], others: Copies) => {
  const ids = new Set([...toCopy().map(({ id }) => String(id)), ...Object.values(others).flat()]);
  return events.filter((event) => {
    const id = copiedId(event);
    // Some phones write their own digits.
    return id && !ids.has(id) && new Date(latinDigits(String(event.startDate))) > new Date();
  });
};

/** Brings the copies in line with the bookings; says whether all are. */
async function copyBookings(): Promise<boolean> {
  const events = await getNativeCalendarEvents();
  const { [myId()]: known = [], ...others } = await keptCopies();
  // What the device has kept of the list may lack some.
  const gone = AppStore.getState().bookings.allMyBookings ? goneAmong(events, others) : [];
  const bookings = toCopy().filter(isInReach);
  const own = new Set([...known, ...bookings.map(({ id }) => String(id))]);
  for (const copy of gone) own.delete(copiedId(copy)!);
  kept.set({ ...others, [myId()]: [...own] });
  await removeEvents(gone);
  let areAll = true;
  for (const booking of bookings) {
    if (!(await isWanted())) return false;
    // One that was cancelled meanwhile would keep its copy; for a newer list there is another run.
    if (!toCopy().includes(booking)) continue;
    const { title, details } = deviceEventOf(booking, events);
    // One that can't be saved keeps out none of the others.
    const saved = await saveEvent(title, details).catch(() => undefined);
    areAll &&= saved !== undefined;
  }
  return areAll;
}

let next: Promise<boolean> | undefined;

/** Whoever asks while another run is under way waits for the one after it. */
const copyNext = () =>
  (next ??= inTurn(() => {
    next = undefined;
    return copyBookings();
  }));

const removeCopyOf = (id: Booking['id'] | string) =>
  inTurn(async () => {
    const copy = copyOf(id, await getNativeCalendarEvents());
    if (copy) await removeEvents([copy]);
  });

const isOff = () => Config.NATIVE_CALENDAR === 'false';

const tell = (onDone: unknown, isDone?: boolean) => {
  if (typeof onDone === 'function') onDone(isDone);
};

/** The interpreter's bookings in the calendar of the device, one way. They are cleared away after a sign-out. */
export const deviceSagas = surviveSignOut({
  // None cancels another, whose end somebody may be waiting for.
  'CALENDAR_SYNC_WITH_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: onDone }) {
    if (isOff() || !(yield call(isWanted)) || !(yield call(checkAuthStatus))) return;
    let isDone = false;
    try {
      isDone = yield call(copyNext);
      if (isDone) yield put({ type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR', payload: true });
    } finally {
      tell(onDone, isDone);
    }
  }),

  // Whoever is removed may be another than the one who works in the app.
  *'USER_REMOVE_USER.every'({ payload: id }) {
    yield call(forgetAccount, String(id));
  },

  'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: id }) {
    if (!isOff()) yield call(removeCopyOf, id);
  }),

  'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({
    payload: onDone,
  }) {
    if (isOff()) return;
    // First, so that a list that arrives meanwhile is not copied any more.
    cache.setCalenderSync(false);
    kept.clear();
    try {
      yield call(inTurn, async () => removeEvents(await allCopies()));
    } finally {
      tell(onDone);
    }
  }),
});
