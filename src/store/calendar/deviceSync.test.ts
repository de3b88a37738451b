/*
 * Drives the calendar store through dispatched actions, then checks which events the mock device
 * holds. A typical test stores the sync flag, lists bookings with `showMine`, waits for a sync and
 * compares the titles, which carry the booking ids. Listing bookings can start a sync by itself,
 * so some tests poll with `until` instead of calling `sync`. Spies on the platform module inject
 * failures, or changes that arrive halfway through a job.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import * as deviceCalendar from '@/platform/calendar';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { calendar as calendarModule } from '.';
import {
  booking,
  cache,
  ids,
  later,
  on,
  session,
  showMine,
  state,
  year,
} from './testing/calendarSession';

const { actions } = calendarModule;

const titles = () => mockDevice.calendar.events.map(({ title }) => title);
/**
 * Resolves with the saga's verdict on whether all bookings were saved. The saga returns before its
 * `try` when syncing is off, disabled or denied access, so the promise would then stay pending:
 * use this only where a sync can start.
 */
const sync = () =>
  new Promise<boolean>((done) => {
    session.store.dispatch(actions.syncWithNativeCalendar(done));
  });

/**
 * Resolves even when the deletion fails, because the callback runs in a `finally`. It stays
 * pending when `NATIVE_CALENDAR` is 'false'.
 */
const switchOff = () =>
  new Promise<void>((done) => {
    session.store.dispatch(actions.removeAllBookingsInNativeCalendar(done));
  });

test("copies accepted bookings to the device's calendar once, and keeps their reminders", async () => {
  cache.setCalenderSync(true);
  await showMine(
    booking(12, on('07-01'), { type: 'physical', address: 'Storgatan 1' }),
    booking(123, on('07-02'), { status_id: 4 }),
    booking(5, on('07-03'), { status_id: 1 }),
  );
  await sync();
  expect(titles()).toEqual(['Vantorel bokning: #12', 'Vantorel bokning: #123']);
  const [first, second] = mockDevice.calendar.events;
  expect(first).toMatchObject({
    notes: 'Customer: Karin',
    location: 'Storgatan 1',
    startDate: dayjs(on('07-01')).toISOString(),
    endDate: dayjs(on('07-01', '11:00:00')).toISOString(),
    calendarId: 'work',
  });
  // The reminder for a booking at 10:00 is at 19:30 on the evening before, 870 minutes earlier.
  expect([first.alarms, second.alarms]).toEqual([[{ relativeOffset: -870 }], []]);

  // Stands for a user who deletes the reminder. `first` is the mock's own object, so the later
  // check sees both the new date and the alarms that the update left alone.
  first.alarms = [];
  await showMine(booking(12, on('07-04')), booking(123, on('07-02'), { status_id: 4 }));
  await sync();
  expect(titles()).toHaveLength(2);
  expect(first).toMatchObject({ startDate: dayjs(on('07-04')).toISOString(), alarms: [] });
  expect(state().isSyncedWithNativeCalendar).toBe(true);
});

test('deletes the event of a cancelled booking after another calendar has become the default', async () => {
  cache.setCalenderSync(true);
  // The dates must lie ahead: a sync deletes outdated events only if they haven't started yet.
  await showMine(booking(1, later(1)), booking(2, later(2)));
  await sync();
  mockDevice.calendar.primaryId = 'home';
  await showMine(booking(2, later(2)));
  await sync();
  mockDevice.calendar.primaryId = 'work';
  expect(titles()).toEqual(['Vantorel bokning: #2']);
});

test('moves the reminder of a booking that is moved to the afternoon', async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, on('07-01', '09:00:00')));
  await sync();
  // The reminder for the booking at 09:00 is at 19:30 on the evening before, 810 minutes earlier.
  expect(mockDevice.calendar.events[0].alarms).toEqual([{ relativeOffset: -810 }]);
  await showMine(booking(1, on('07-01', '16:00:00')));
  await sync();
  // At 16:00 the reminder belongs at 09:00 on the same day, 7 hours or 420 minutes earlier.
  expect(mockDevice.calendar.events[0].alarms).toEqual([{ relativeOffset: -420 }]);
});

test("copies only bookings that start this year or the next to the device's calendar", async () => {
  cache.setCalenderSync(true);
  // Counted from the current year, the three bookings start in years -1, 0 and 2, and only 0 and 1
  // are accepted.
  const untilNewYear = booking(1, `${year - 1}-12-31 22:00:00`, { status_id: 3 });
  await showMine(untilNewYear, booking(2, on('07-01')), booking(3, `${year + 2}-01-01 10:00:00`));
  await sync();
  // The second sync would reveal an event that was created outside the searched years, as it would
  // be added twice.
  await sync();
  expect(titles()).toEqual(['Vantorel bokning: #2']);
});

test("deletes the device's calendar events of all cancelled bookings, and no others", async () => {
  cache.setCalenderSync(true);
  // 12 is the beginning of 123, so deleting #12 must compare whole ids or it could take #123 as
  // well.
  await showMine(...[123, 12, 5].map((id) => booking(id, on('07-01'))));
  await sync();
  for (const id of [12, 5]) session.store.dispatch(actions.removeBookingInNativeCalendar(id));
  // Removing a single booking has no callback, so the test polls for the result.
  await until(() => titles().length === 1);
  expect(titles()).toEqual(['Vantorel bokning: #123']);
});

test('deletes events of old bookings after a restart, but none of another account', async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, later(1)), booking(2, later(2)));
  await sync();
  await session.signIn(202);
  await showMine(booking(3, later(3)));
  // The stored ids are now 1 and 2 for account 201, and 3 for account 202. That is why this sync
  // keeps #1 and #2, although account 202 doesn't list them.
  await sync();
  expect(titles()).toHaveLength(3);
  await session.signIn(201);
  session.store.dispatch({ type: 'CALENDAR_RESET' });
  await showMine(booking(1, later(1)));
  await until(() => titles().length === 2);
  expect(titles().sort()).toEqual(['Vantorel bokning: #1', 'Vantorel bokning: #3']);
  await session.signIn(202);
  // Only #1 is still stored for account 201, so #3 survives although both events look alike to the
  // calendar.
  session.store.dispatch({ type: 'USER_REMOVE_USER', payload: 201 });
  await until(() => titles().length === 1);
  expect(titles()).toEqual(['Vantorel bokning: #3']);
});

test('deletes the event of a cancelled booking when the phone formats dates with Persian digits', async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, later(1)));
  await sync();
  const [event] = mockDevice.calendar.events;
  // Swaps each digit for its Persian counterpart, so 2 becomes ۲. If the start couldn't be read,
  // its comparison with the current time would be false and the event would stay.
  event.startDate = event.startDate.replace(/\d/g, (digit) => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]);
  const find = jest.spyOn(deviceCalendar, 'findEvents').mockResolvedValue([event]);
  await showMine();
  await sync();
  expect(titles()).toEqual([]);
  find.mockRestore();
});

test("copies the other bookings to the device's calendar when one can't be saved", async () => {
  cache.setCalenderSync(true);
  // Taken before the spy is installed: calling `deviceCalendar.saveEvent` inside the mock would
  // call the mock again.
  const { saveEvent } = deviceCalendar;
  const save = jest.spyOn(deviceCalendar, 'saveEvent').mockImplementation((title, details) => {
    if (title.endsWith('#1')) throw new Error('This event can only be read');
    return saveEvent(title, details);
  });
  await showMine(booking(1, on('07-01')), booking(2, on('07-02')));
  expect(await sync()).toBe(false);
  expect(titles()).toEqual(['Vantorel bokning: #2']);
  save.mockRestore();
  expect(await sync()).toBe(true);
});

test("copies no bookings to the device's calendar that are cancelled during the sync", async () => {
  cache.setCalenderSync(true);
  const { saveEvent } = deviceCalendar;
  jest.spyOn(deviceCalendar, 'saveEvent').mockImplementationOnce(async (...event) => {
    // Both cancellations arrive while #1 is being saved. Their deletions queue behind the running
    // sync, so #1 is written and then deleted, while #2 is skipped because it has left the list.
    for (const id of [1, 2]) {
      session.store.dispatch(actions.updateCalenderEvents({ id }));
      session.store.dispatch(actions.removeBookingInNativeCalendar(id));
    }
    await sleep(10);
    return saveEvent(...event);
  });
  await showMine(...[1, 2, 3].map((id) => booking(id, on('07-01'))));
  await until(() => state().isSyncedWithNativeCalendar);
  await until(() => titles().length === 1);
  expect(titles()).toEqual(['Vantorel bokning: #3']);
});

test.each([
  ['syncing was never switched on', () => {}],
  [
    "the brand doesn't support it",
    () => {
      cache.setCalenderSync(true);
      // A string, as the sagas compare with 'false' and not with the boolean.
      Config.NATIVE_CALENDAR = 'false';
    },
  ],
  [
    'the user denies access',
    () => {
      cache.setCalenderSync(true);
      mockDevice.calendar.access = false;
    },
  ],
])("copies no bookings to the device's calendar when %s", async (_why, arrange) => {
  arrange();
  await showMine(booking(1, on('07-01')));
  // The sagas return early without a callback, so a fixed wait gives an unwanted copy time to
  // appear.
  await sleep(30);
  expect(titles()).toEqual([]);
});

test("removes cancelled and reassigned jobs from the device's calendar, but keeps completed ones", async () => {
  cache.setCalenderSync(true);
  // The second booking has the same status as the first but belongs to interpreter 202, so only
  // the account tells them apart.
  const [completed, reassigned, cancelled] = [4, 4, 5].map((status_id, index) =>
    session.addBooking({ status_id, translator_id: index === 1 ? 202 : 201, due: later(-1) }),
  );
  await showMine(...[completed, reassigned, cancelled].map(({ id }) => booking(id, later(-1))));
  await sync();
  expect(titles()).toHaveLength(3);
  await showMine();
  await until(() => titles().length === 1);
  expect(titles()).toEqual([`Vantorel bokning: #${completed.id}`]);
  expect(ids()).toContain(completed.id);
  expect(ids()).not.toContain(reassigned.id);
});

test("keeps the user's reminders and deletes outdated events when the calendar is reloaded", async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, later(1)));
  await sync();
  const { events } = mockDevice.calendar;
  const alarms = [{ relativeOffset: -15 }];
  Object.assign(events[0], { alarms });
  // Shares the start of #1, which is still ahead, so #9 counts as outdated. Its own id keeps the
  // deletion from hitting #1.
  events.push({ ...events[0], id: 'stale', title: 'Vantorel bokning: #9' });
  session.store.dispatch(actions.reloadCalendar());
  const lists = [
    'BOOKING_GET_MY_BOOKING',
    'BOOKING_GET_POTENTIAL_BOOKING',
    'BOOKING_GET_PLANNED_BOOKINGS',
    'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
    'AVAILABLETIME_GET_AVAILABLE_TIME',
  ] as const;
  for (const type of lists) await session.store.waitForAction(type);
  await until(() => titles().length === 1);
  expect(events).toMatchObject([{ title: 'Vantorel bokning: #1', alarms }]);
});

test("deletes only copied bookings from the device's calendar when syncing is switched off", async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, on('07-01')), booking(2, on('07-02')));
  const { events } = mockDevice.calendar;
  // The second title ends exactly like a copy's title, so a match must cover the whole title.
  const own = ['Vantorel course', 'Ask about Vantorel bokning: #7'];
  await until(() => events.length === 2);
  events.push(...own.map((title) => ({ ...events[0], id: title, title })));
  // Events outside of the synced period must be deleted as well, because they contain customers'
  // names.
  const lastYear = dayjs(on('12-20')).subtract(1, 'year').toISOString();
  // The search covers this year and the next, then the two years before, where it finds #8. It
  // stops after the two years before those, which hold no copies.
  events.push({ ...events[0], title: 'Vantorel bokning: #8', startDate: lastYear });
  // Some phones fail when several events are deleted at once: expect one deletion at a time.
  const { removeEvent } = deviceCalendar;
  let running = 0;
  jest.spyOn(deviceCalendar, 'removeEvent').mockImplementation(async (event) => {
    // An overlapping deletion would make this 2. The sagas swallow the resulting error, but the
    // event then stays and the check of the titles fails.
    expect((running += 1)).toBe(1);
    await sleep(1);
    await removeEvent(event);
    running -= 1;
  });
  await switchOff();
  jest.restoreAllMocks();
  await showMine(booking(3, on('07-03')));
  await sleep(30);
  expect(titles()).toEqual(own);
  expect(await cache.getCalenderSync()).toBe(false);
});

test('copies no bookings that arrive while calendar syncing is being switched off', async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, on('07-01')), booking(2, on('07-02')));
  await sync();
  const { removeEvent } = deviceCalendar;
  jest.spyOn(deviceCalendar, 'removeEvent').mockImplementationOnce(async (event) => {
    // The sync flag is already off when #3 arrives, so it must not be copied. The failure that
    // follows must not keep #2 from being deleted.
    await showMine(booking(3, on('07-03')));
    await sleep(30);
    await removeEvent(event);
    // Fail as if the user had already deleted the event in the device's calendar.
    return removeEvent(event);
  });
  await switchOff();
  await sleep(30);
  expect(titles()).toEqual([]);
});

test('runs the callback of every calendar sync, even if it fails or the user taps twice', async () => {
  cache.setCalenderSync(true);
  await showMine(booking(1, on('07-01')));
  jest.spyOn(deviceCalendar, 'saveEvent').mockRejectedValue(new Error('The calendar is full'));
  // There is no assertion on the results: a callback that doesn't run leaves its promise pending,
  // and the test times out.
  await Promise.all([sync(), sync(), switchOff(), switchOff()]);
  // Without access to the calendar, no event can be deleted, but the callback still runs.
  mockDevice.calendar.access = false;
  await switchOff();
  jest.restoreAllMocks();
});
