import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, CalendarEventType } from '@/core/constants';
import { BookingCache } from '@/core/storage';
import type { DeviceEvent } from '@/platform/calendar';
import { put } from '../kit';
import { lasting } from '../kit/endings';
import { interpretersOnly } from '../kit/interpretersOnly';
import type { CalendarItem } from './dayMap';
import { DeviceCalendarService } from './deviceCalendarService';
import { copyOf, deviceEventOf, isCopy } from './deviceEvent';

const cache = new BookingCache();
const { assigned, started, completed } = BookingStatus;
const copied: number[] = [assigned, started, completed];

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

/** Copies the bookings, unless a newer run is about to; says whether all are copied. */
async function copyBookings(run: number): Promise<boolean> {
  if (run !== newestRun) return false;
  const events = await getNativeCalendarEvents();
  for (const item of ownItems()) {
    const { event, eventType } = item;
    if (eventType !== CalendarEventType.booking || !copied.includes(event.status_id)) continue;
    if (run !== newestRun || !(await isWanted())) return false;
    // One that was cancelled meanwhile would keep its copy.
    if (!ownItems().includes(item)) continue;
    const { title, details } = deviceEventOf(event as never, events);
    await saveEvent(title, details);
  }
  return true;
}

const removeCopies = (choose: (events: DeviceEvent[]) => (DeviceEvent | undefined)[]) =>
  inTurn(async () => {
    for (const copy of choose(await getNativeCalendarEvents()))
      // One that the user has removed, or that can't be, keeps none of the others.
      if (copy) await removeEvent(copy.id).catch(() => {});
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

  'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: id }) {
    if (!isOff()) yield call(removeCopies, (events) => [copyOf(id, events)]);
  }),

  'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({
    payload: onDone,
  }) {
    if (isOff()) return;
    // First, so that a list that arrives meanwhile is not copied any more.
    cache.setCalenderSync(false);
    try {
      yield call(removeAllDeviceCopies);
    } finally {
      tell(onDone);
    }
  }),
});
