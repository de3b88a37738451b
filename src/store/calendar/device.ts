import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, BookingType, CalendarEventType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { bookingCustomer } from '@/core/sharedHelpers';
import { hasFields } from '@/core/hasFields';
import { BookingCache, keptItem, StorageKeys } from '@/core/storage';
import * as calendar from '@/platform/calendar';
import type { DeviceEvent, EventDetails } from '@/platform/calendar';
import { platform } from '@/platform/device';
import type { Booking } from '../bookings/records';
import { interpretersOnly, lasting, put } from '../kit';
import type { CalendarItem } from './dayMap';

const primaryCalendar = async () =>
  (await calendar.listCalendars()).find(({ isPrimary }) => isPrimary);

/** The one way to the calendar of the device. */
export const DeviceCalendarService = {
  /** Asks the user when they haven't been asked yet. */
  async checkAuthStatus() {
    await calendar.askCalendarAccess();
    return calendar.hasCalendarAccess();
  },

  /** The events of this year and the next. */
  async getNativeCalendarEvents() {
    const primary = await primaryCalendar();
    return calendar.findEvents(
      dayjs().startOf('year').toDate(),
      dayjs().add(1, 'year').endOf('year').toDate(),
      primary && [primary.id],
    );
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

/** Whether an event is a copy that the app has made, and may take away. */
const isCopy = ({ title }: DeviceEvent) => {
  const id = /#(\d+)$/.exec(title ?? '')?.[1];
  return id !== undefined && title === titleOf(id);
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
const { assigned, started, completed } = BookingStatus;
const copied: number[] = [assigned, started, completed];

/** A copy in any other year isn't found again: each run would write one more. */
const isInReach = ({ due }: CalendarItem['event']) =>
  [0, 1].includes(dayjs(due).year() - dayjs().year());

const { checkAuthStatus, getNativeCalendarEvents, removeEvent, saveEvent } = DeviceCalendarService;

let last: Promise<unknown> = Promise.resolve();

/** One after the other: else a copy is written twice, or again after it was removed. */
const inTurn = <Result>(work: () => Promise<Result>): Promise<Result> => {
  const done = last.then(work);
  last = done.catch(() => {});
  return done;
};

const isWanted = async () => (await cache.getCalenderSync()) === true;

const ownItems = (): CalendarItem[] =>
  Object.values(AppStore.getState().calendar.myBookingEvents).flat();

let newestRun = 0;

/** When they begin, by account and booking: the phone doesn't say whose copies it has. */
type Copies = Record<string, Record<string, string>>;
const kept = keptItem<Copies>(StorageKeys.CALENDER_COPIES);

const myId = () => String(AppStore.getState().user.userDetails?.id);

/** Changes what is known of an account's copies, the current one's if none is named. */
const note = async (change: (own: Copies[string]) => Copies[string], account = myId()) => {
  const found = await kept.get();
  const all: Copies = hasFields(found) ? (found as Copies) : {};
  kept.set({ ...all, [account]: change(all[account] ?? {}) });
};

const removeCopiesOf = async (ids: string[]) => {
  if (!ids.length) return;
  const events = await getNativeCalendarEvents();
  for (const id of ids) {
    const copy = copyOf(id, events);
    if (copy) await removeEvent(copy).catch(() => {});
  }
};

/** Takes away all copies that an account has left: they name its customers. */
const forgetAccount = (account: string) =>
  inTurn(async () => {
    const ids: string[] = [];
    await note((own) => {
      ids.push(...Object.keys(own));
      return {};
    }, account);
    await removeCopiesOf(ids);
  });

/**
 * Takes away the copies of bookings that should begin before a moment, and are no longer among those
 * that do: also those that were given up or cancelled while the app was closed.
 */
export const removeGoneCopies = (isListed: (id: number) => boolean, until: string) =>
  inTurn(async () => {
    const now = dayjs().format('YYYY-MM-DD HH:mm:ss');
    const gone: string[] = [];
    await note((own) => {
      const isGone = ([id, due]: [string, string]) =>
        due > now && due < until && !isListed(Number(id));
      const entries = Object.entries(own);
      gone.push(...entries.filter(isGone).map(([id]) => id));
      // Earlier years aren't looked through.
      const isKnown = ([, due]: [string, string]) => due > String(dayjs().year());
      return Object.fromEntries(entries.filter((entry) => !isGone(entry) && isKnown(entry)));
    });
    await removeCopiesOf(gone);
  }).catch(() => {});

/** Copies the bookings, unless a newer run is about to; says whether all are copied. */
async function copyBookings(run: number): Promise<boolean> {
  if (run !== newestRun) return false;
  const events = await getNativeCalendarEvents();
  for (const item of ownItems()) {
    const { event, eventType } = item;
    if (eventType !== CalendarEventType.booking || !copied.includes(event.status_id)) continue;
    if (!isInReach(event)) continue;
    if (run !== newestRun || !(await isWanted())) return false;
    // One that was cancelled meanwhile would keep its copy.
    if (!ownItems().includes(item)) continue;
    const { title, details } = deviceEventOf(event as never, events);
    await saveEvent(title, details);
    await note((own) => ({ ...own, [event.id]: event.due }));
  }
  return true;
}

const removeCopies = (choose: (events: DeviceEvent[]) => (DeviceEvent | undefined)[]) =>
  inTurn(async () => {
    for (const copy of choose(await getNativeCalendarEvents()))
      // One that the user has removed, or that can't be, keeps none of the others.
      if (copy) await removeEvent(copy).catch(() => {});
  });

/** Without access there are no copies that could be removed. */
export const removeAllDeviceCopies = (): Promise<void> =>
  removeCopies((events) => events.filter(isCopy)).catch(() => {});

const isOff = () => Config.NATIVE_CALENDAR === 'false';

const tell = (onDone: unknown) => {
  if (typeof onDone === 'function') onDone();
};

/** The interpreter's bookings in the calendar of the device, one way. They are cleared away after a sign-out. */
export const deviceSagas = lasting({
  // None cancels another, whose end somebody may be waiting for.
  'CALENDAR_SYNC_WITH_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: onDone }) {
    if (isOff() || !(yield call(isWanted)) || !(yield call(checkAuthStatus))) return;
    const run = ++newestRun;
    try {
      if (yield call(inTurn, () => copyBookings(run)))
        yield put({ type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR', payload: true });
    } finally {
      tell(onDone);
    }
  }),

  // Whoever is removed may be another than the one who works in the app.
  *'USER_REMOVE_USER.every'({ payload: id }) {
    yield call(forgetAccount, String(id));
  },

  'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: id }) {
    if (!isOff()) yield call(removeCopies, (events) => [copyOf(id, events)]);
  }),

  'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({
    payload: onDone,
  }) {
    if (isOff()) return;
    // First, so that a list that arrives meanwhile is not copied any more.
    cache.setCalenderSync(false);
    kept.clear();
    try {
      yield call(removeAllDeviceCopies);
    } finally {
      tell(onDone);
    }
  }),
});
