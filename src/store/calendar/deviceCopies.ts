import { call, race, select } from 'redux-saga/effects';
import { Config } from '@/core/config';
import { BookingStatus, CalendarEventType } from '@/core/constants';
import { BookingCache } from '@/core/storage';
import type { DeviceEvent } from '@/platform/calendar';
import { put, take } from '../kit';
import { quiet } from '../kit/endings';
import type { CalendarItem, DayMap } from './dayMap';
import { DeviceCalendarService } from './deviceCalendarService';
import { copyOf, deviceEventOf } from './deviceEvent';
import { interpretersOnly } from '../kit/interpretersOnly';

const cache = new BookingCache();
const { assigned, started, completed } = BookingStatus;
const copied: number[] = [assigned, started, completed];

const { checkAuthStatus, getNativeCalendarEvents, removeEvent, saveEvent } = DeviceCalendarService;

/** A run that was replaced by a newer one may still be saving: its event must be found, not doubled. */
let saving: Promise<unknown> = Promise.resolve();

const save = (...event: Parameters<typeof saveEvent>) => {
  const saved = saveEvent(...event);
  saving = saved.catch(() => {});
  return saved;
};

function* ownItems(): Generator<any, CalendarItem[], any> {
  const { myBookingEvents }: { myBookingEvents: DayMap } = yield select(({ calendar }) => calendar);
  return Object.values(myBookingEvents).flat();
}

function* copyBookings(): Generator<any, boolean, any> {
  if ((yield call([cache, cache.getCalenderSync])) !== true) return false;
  if (!(yield call(checkAuthStatus))) return false;
  yield saving;
  const events: DeviceEvent[] = yield call(getNativeCalendarEvents);
  for (const item of yield* ownItems()) {
    const { event, eventType } = item;
    if (eventType !== CalendarEventType.booking || !copied.includes(event.status_id)) continue;
    // One that was cancelled meanwhile has lost its copy, and would keep a new one.
    if (!(yield* ownItems()).includes(item)) continue;
    const { title, details } = deviceEventOf(event as never, events);
    yield call(save, title, details);
  }
  return true;
}

/** Stops at the first event that can't be removed, or when the calendar can't be read. */
export function* removeAllDeviceCopies(): Generator<any, void, any> {
  try {
    yield saving;
    const events: DeviceEvent[] = yield call(getNativeCalendarEvents);
    for (const { id, title } of events)
      if (title?.includes(Config.APP_NAME!)) yield call(removeEvent, id);
  } catch {
    // Without access there are no copies that could be removed.
  }
}

const isOff = () => Config.NATIVE_CALENDAR === 'false';

/** The interpreter's bookings in the calendar of the device, one way. */
export const deviceSagas = quiet({
  CALENDAR_SYNC_WITH_NATIVE_CALENDAR: interpretersOnly(function* ({ payload: onDone }) {
    if (isOff()) return;
    const [isDone] = yield race([
      call(copyBookings),
      // Nothing is written any more once all copies are to go.
      take('CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR'),
    ]);
    if (!isDone) return;
    yield put({ type: 'CALENDAR_SET_IS_SYNCED_WITH_NATIVE_CALENDAR', payload: true });
    if (typeof onDone === 'function') onDone();
  }),

  // The next one must not cancel it: nothing else would take the copy away.
  'CALENDAR_REMOVE_BOOKING_IN_NATIVE_CALENDAR.every': interpretersOnly(function* ({ payload: id }) {
    if (isOff()) return;
    yield saving;
    const copy = copyOf(id, yield call(getNativeCalendarEvents));
    if (copy) yield call(removeEvent, copy.id);
  }),

  CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR: interpretersOnly(function* ({
    payload: onDone,
  }) {
    if (isOff()) return;
    yield* removeAllDeviceCopies();
    cache.setCalenderSync(false);
    if (typeof onDone === 'function') onDone();
  }),
});
