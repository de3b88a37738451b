import { setTimeout as sleep } from 'node:timers/promises';
import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache, UnavailableTimeStorage } from '@/core/storage';
import * as deviceCalendar from '@/platform/calendar';
import { mockDevice } from '@/platform/testing/mockDevice';
import { AvailableTimeStorage } from '../availableTime';
import { bookings } from '../bookings';
import type { Booking } from '../bookings/records';
import { setUpSession, until } from '../testing/session';
import { reminderTime } from './device';
import { calendar as calendarModule } from '.';

const { actions } = calendarModule;

// Without the bookings' sagas, the lists contain only what the tests set.
const session = setUpSession({ modules: [calendarModule, { ...bookings, sagas: [] }] });
const cache = new BookingCache();
const state = () => session.store.getState().calendar;
const year = dayjs().year();
const on = (day: string, clock = '10:00:00') => `${year}-${day} ${clock}`;

/** The entries of each day, as ids or hours. */
const days = (map = state().calendarEvents) =>
  Object.fromEntries(
    Object.entries(map).map(([day, items]) => [
      day.slice(5),
      items.map(({ event }) => event.date?.slice(11) ?? event.id),
    ]),
  );

const put = async (type: ActionType, payload?: unknown) => {
  const before = state().calendarEvents;
  session.store.dispatch({ type, payload });
  await until(() => state().calendarEvents !== before);
};

const booking = (id: number, due: string, more: Partial<Booking> = {}): Booking => ({
  id,
  type: 'phone',
  status_id: 2,
  due,
  duration: 60,
  created_at: on('01-01'),
  customer: { name: 'Karin', customer_data: {} },
  ...more,
});

const showMine = async (...mine: Booking[]) => {
  session.store.dispatch({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings: mine });
  await put('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
};

beforeEach(() => {
  Object.assign(mockDevice.calendar, { access: true, events: [] });
  Object.assign(Config, {
    APP_NAME: 'Vantorel',
    NATIVE_CALENDAR: 'true',
    TEXT_TRANSLATION: 'true',
  });
});

test('moves a rescheduled booking to its new day, and removes a booking on request', async () => {
  await showMine(booking(1, on('03-01')), booking(2, on('03-01')));
  expect(days()).toEqual({ '03-01': [1, 2] });
  await showMine(booking(1, on('03-02')), booking(2, on('03-01')));
  expect(days()).toEqual({ '03-01': [2], '03-02': [1] });
  await put('CALENDAR_REMOVE_BOOKING_IN_MY_BOOKING', { id: 2, due: on('03-01') });
  expect(days()).toEqual({ '03-02': [1] });
  session.store.dispatch(actions.updateCalenderEvents({ id: 1, due: on('03-02') }));
  expect(days()).toEqual({});
});

test('shows the cached bookings when the server cannot be reached', async () => {
  const kept = { emergency: [], normal: [booking(1, on('03-01'))] };
  cache.setMyBooking({ id: 201, data: JSON.stringify(kept) });
  await put('CALENDAR_GET_CALENDAR_EVENTS');
  await until(() => days()['03-01']);
  expect(days()).toEqual({ '03-01': [1] });
});

const later = (days: number) => dayjs().add(days, 'days').format('YYYY-MM-DD HH:mm:ss');
const ids = () => Object.values(days()).flat();

test('removes jobs from the calendar that a newer list lacks, except started ones', async () => {
  const jobs = [1, 2, 3].map((id) => booking(id, later(id)));
  await showMine(booking(5, later(-1)), ...jobs);
  await showMine(jobs[1]);
  expect(ids().sort()).toEqual([2, 5]);
  session.store.dispatch(actions.updateCalenderEvents({ id: 2, due: jobs[1].due }));
  await put('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
  expect(ids()).toEqual([5]);
});

test('removes a planned booking when no list contains it any more', async () => {
  const jobs = [1, 2].map((id) => booking(id, later(id), { status_id: 15 }));
  await showMine(...jobs);
  cache.setPlannedBookings({ id: 201, data: JSON.stringify([jobs[1]]) });
  await put('CALENDAR_SET_PLANNED_BOOKINGS_TO_CALENDAR');
  await showMine();
  expect(ids()).toEqual([2]);
});

test('removes an offer from the calendar when it is no longer open', async () => {
  const offer = (id: number, status_id = 1) => booking(id, on('04-01'), { status_id });
  const offerOnly = (...list: Booking[]) => {
    cache.setPotentialBooking({ id: 201, data: JSON.stringify(list) });
    return put('CALENDAR_SET_POTENTIAL_TO_CALENDAR');
  };
  await showMine(booking(9, on('04-01')));
  await offerOnly(offer(1), offer(2), offer(3, 16));
  expect(days()).toEqual({ '04-01': [9, 1, 2, 3] });
  await offerOnly(offer(2));
  expect(days()).toEqual({ '04-01': [9, 2] });
});

test.each([
  [
    '05-04 10:00:00',
    '05-07 08:00:00',
    {
      '05-04': ['10:00:00-23:59:00'],
      '05-05': ['00:00:00-23:59:00'],
      '05-06': ['00:00:00-23:59:00'],
      '05-07': ['00:00:00-08:00:00'],
    },
  ],
  [
    '05-04 22:00:00',
    '05-05 06:00:00',
    { '05-04': ['22:00:00-23:59:00'], '05-05': ['00:00:00-06:00:00'] },
  ],
  ['05-04 10:00:00', '05-05 00:00:00', { '05-04': ['10:00:00-23:59:00'] }],
  ['05-04 10:00:00', '05-04 15:00:00', { '05-04': ['10:00:00-15:00:00'] }],
  ['05-04 10:00:00', 'unreadable', {}],
  ['05-04 10:00:00', null, { '05-04': ['10:00:00-23:59:00'] }],
])(
  'splits an absence from %s until %s into the hours of each day',
  async (from, until_, expected) => {
    const times = new UnavailableTimeStorage();
    times.setUnavailableTime([
      {
        id: 1,
        unavailable_from: `${year}-${from}`,
        unavailable_until: until_ && `${year}-${until_}`,
      },
    ]);
    await put('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
    expect(days()).toEqual(expected);
    times.setUnavailableTime([]);
    await put('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
    expect(days()).toEqual({});
  },
);

test('shows bookings, absences and schedules with the same id on one day', async () => {
  await showMine(booking(7, on('05-04')));
  new UnavailableTimeStorage().setUnavailableTime([
    {
      id: 7,
      unavailable_from: on('05-04', '18:00:00'),
      unavailable_until: on('05-04', '20:00:00'),
    },
  ]);
  await put('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
  const hours = (start_time: string, end_time: string) => ({ start_time, end_time });
  const day_schedule = [hours('08:00:00', '12:00:00'), hours('13:00:00', '16:00:00')];
  const weekday = dayjs(on('05-04')).locale('en').format('dddd');
  const schedule = { id: 7, start_date: `${year}-05-04`, end_date: `${year}-05-04` };
  AvailableTimeStorage.setAvailableTime([
    { ...schedule, translatorSchedule: { [weekday]: { active: true, day_schedule } } },
  ] as never);
  await put('CALENDAR_SET_AVAILABLETIME_TO_CALENDAR');
  await showMine(booking(7, on('05-04')));
  expect(days()).toEqual({
    '05-04': [7, '18:00:00-20:00:00', '08:00:00-12:00:00', '13:00:00-16:00:00'],
  });
});

test('shows weekly schedules on their dates', async () => {
  const { schedules } = session.server.data;
  AvailableTimeStorage.setAvailableTime(schedules as never);
  await put('CALENDAR_SET_AVAILABLETIME_TO_CALENDAR');
  const shown = Object.values(days());
  expect(shown.length).toBeGreaterThan(20);
  expect(new Set(shown.flat())).toEqual(new Set(['08:00:00-16:00:00']));
});

test.each([
  ['true', [1, 2, 3, 4, 5]],
  ['false', [1, 3, 5]],
])('shows the bookings of all lists (TEXT_TRANSLATION=%s)', async (offered, expected) => {
  Config.TEXT_TRANSLATION = offered;
  const inAugust = (id: number, type: Booking['type'] = 'phone') =>
    booking(id, on('08-01'), { type });
  const mine = [inAugust(1), inAugust(2, 'text_translation'), inAugust(3)];
  session.store.dispatch({ type: 'BOOKING_SET_ALL_MY_BOOKINGS', bookings: mine });
  cache.setPotentialBooking({ id: 201, data: JSON.stringify([inAugust(4, 'text_translation')]) });
  cache.setPlannedBookings({ id: 201, data: JSON.stringify([inAugust(5)]) });
  session.store.dispatch(actions.getCalendarEvents());
  await until(() => days()['08-01']?.includes(5));
  expect([...days()['08-01']].sort()).toEqual(expected);
});

test('shows a spinner while past bookings are loading', async () => {
  session.store.dispatch(actions.showHistoricToCalendar());
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  await until(() => Object.keys(state().calendarEvents).length);
  expect(Object.values(state().calendarEvents).flat()[0].eventType).toBe('EventTypeHistoric');
});

test('shows past bookings whose customer is an object or an array', async () => {
  const customers = [{ customer_data: {} }, [{ customer_data: {} }], null];
  const bookings = customers.map((customer, id) =>
    booking(id + 1, later(-1), { customer } as Partial<Booking>),
  );
  session.server.respond('/historic', { data: { bookings } });
  session.store.dispatch(actions.showHistoricToCalendar());
  await until(() => ids().length);
  expect(ids()).toEqual([1, 2]);
});

test('hides a cancelled booking of the history until its time is over', async () => {
  const due = dayjs().add(1, 'hour').format('YYYY-MM-DD HH:mm:ss');
  const bookings = [booking(1, due, { status_id: 5 }), booking(2, later(-1), { status_id: 5 })];
  session.server.respond('/historic', { data: { bookings } });
  session.store.dispatch(actions.showHistoricToCalendar());
  await until(() => ids().length);
  expect(ids()).toEqual([2]);
});

test('loads no calendar entries for customers', async () => {
  await session.signIn(101);
  for (const type of ['CALENDAR_GET_CALENDAR_EVENTS', 'CALENDAR_RELOAD_CALENDAR_EVENTS'] as const)
    session.store.dispatch({ type });
  session.store.dispatch(actions.showHistoricToCalendar());
  expect(session.store.types().filter((type) => /^(BOOKING_GET|CALENDAR_SET)/.test(type))).toEqual([
    'CALENDAR_SET_HISTORIC_TO_CALENDAR',
  ]);
});

test.each([
  [on('06-02', '09:00:00'), on('05-20'), on('06-01', '19:30:00')],
  [on('06-02', '12:30:00'), on('05-20'), on('06-02', '07:20:00')],
  [on('06-02', '13:00:59'), on('05-20'), on('06-02', '07:20:00')],
  [on('06-02', '23:59:00'), on('05-20'), on('06-02', '09:00:00')],
  [on('06-02', '09:30:00'), on('06-02', '08:00:00'), on('06-02', '08:30:00')],
  [on('06-02', '15:00:00'), on('06-02', '06:00:00'), on('06-02', '13:00:00')],
])('reminds of a booking (start: %s, created: %s) at %s', (due, created_at, reminder) => {
  expect(reminderTime(booking(1, due, { created_at })).format('YYYY-MM-DD HH:mm:ss')).toBe(
    reminder,
  );
});

describe('the device calendar', () => {
  const titles = () => mockDevice.calendar.events.map(({ title }) => title);
  const sync = () =>
    new Promise<boolean>((done) => {
      session.store.dispatch(actions.syncWithNativeCalendar(done));
    });

  const switchOff = () =>
    new Promise<void>((done) => {
      session.store.dispatch(actions.removeAllBookingsInNativeCalendar(done));
    });

  test('copies accepted bookings once, and keeps their reminders', async () => {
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
    // 870 minutes before the start: at 19:30 on the evening before.
    expect([first.alarms, second.alarms]).toEqual([[{ relativeOffset: -870 }], []]);

    first.alarms = [];
    await showMine(booking(12, on('07-04')), booking(123, on('07-02'), { status_id: 4 }));
    await sync();
    expect(titles()).toHaveLength(2);
    expect(first).toMatchObject({ startDate: dayjs(on('07-04')).toISOString(), alarms: [] });
    expect(state().isSyncedWithNativeCalendar).toBe(true);
  });

  test('deletes the event of a cancelled booking after another calendar has become the default', async () => {
    cache.setCalenderSync(true);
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
    // 810 minutes before the start: at 19:30 on the evening before.
    expect(mockDevice.calendar.events[0].alarms).toEqual([{ relativeOffset: -810 }]);
    await showMine(booking(1, on('07-01', '16:00:00')));
    await sync();
    expect(mockDevice.calendar.events[0].alarms).toEqual([{ relativeOffset: -420 }]);
  });

  test('copies only bookings that start this year or the next', async () => {
    cache.setCalenderSync(true);
    const untilNewYear = booking(1, `${year - 1}-12-31 22:00:00`, { status_id: 3 });
    await showMine(untilNewYear, booking(2, on('07-01')), booking(3, `${year + 2}-01-01 10:00:00`));
    await sync();
    await sync();
    expect(titles()).toEqual(['Vantorel bokning: #2']);
  });

  test('deletes the events of all cancelled bookings, and no others', async () => {
    cache.setCalenderSync(true);
    await showMine(...[123, 12, 5].map((id) => booking(id, on('07-01'))));
    await sync();
    for (const id of [12, 5]) session.store.dispatch(actions.removeBookingInNativeCalendar(id));
    await until(() => titles().length === 1);
    expect(titles()).toEqual(['Vantorel bokning: #123']);
  });

  test('deletes events of old bookings after a restart, but none of another account', async () => {
    cache.setCalenderSync(true);
    await showMine(booking(1, later(1)), booking(2, later(2)));
    await sync();
    await session.signIn(202);
    await showMine(booking(3, later(3)));
    await sync();
    expect(titles()).toHaveLength(3);
    await session.signIn(201);
    session.store.dispatch({ type: 'CALENDAR_RESET' });
    await showMine(booking(1, later(1)));
    await until(() => titles().length === 2);
    expect(titles().sort()).toEqual(['Vantorel bokning: #1', 'Vantorel bokning: #3']);
    // Removing Samira's account also deletes her events, even if another user is signed in.
    await session.signIn(202);
    session.store.dispatch({ type: 'USER_REMOVE_USER', payload: 201 });
    await until(() => titles().length === 1);
    expect(titles()).toEqual(['Vantorel bokning: #3']);
  });

  test('deletes the event of a cancelled booking when the phone formats dates with Persian digits', async () => {
    cache.setCalenderSync(true);
    await showMine(booking(1, later(1)));
    await sync();
    const [event] = mockDevice.calendar.events;
    event.startDate = event.startDate.replace(/\d/g, (digit) => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)]);
    const find = jest.spyOn(deviceCalendar, 'findEvents').mockResolvedValue([event]);
    await showMine();
    await sync();
    expect(titles()).toEqual([]);
    find.mockRestore();
  });

  test('copies the other bookings when one cannot be saved, and reports the sync as incomplete', async () => {
    cache.setCalenderSync(true);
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

  test("doesn't copy bookings that are cancelled during the sync", async () => {
    cache.setCalenderSync(true);
    const { saveEvent } = deviceCalendar;
    jest.spyOn(deviceCalendar, 'saveEvent').mockImplementationOnce(async (...event) => {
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
  ])('copies nothing when %s', async (_why, arrange) => {
    arrange();
    await showMine(booking(1, on('07-01')));
    await sleep(30);
    expect(titles()).toEqual([]);
  });

  test('removes jobs that were taken away shortly before their start, but not completed ones', async () => {
    cache.setCalenderSync(true);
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

  test("deletes all copied events when syncing is switched off, but none of the user's own", async () => {
    cache.setCalenderSync(true);
    await showMine(booking(1, on('07-01')), booking(2, on('07-02')));
    const { events } = mockDevice.calendar;
    const own = ['Vantorel course', 'Ask about Vantorel bokning: #7'];
    await until(() => events.length === 2);
    events.push(...own.map((title) => ({ ...events[0], id: title, title })));
    // Last year's event must be deleted as well: it contains a customer's name, too.
    const lastYear = dayjs(on('12-20')).subtract(1, 'year').toISOString();
    events.push({ ...events[0], title: 'Vantorel bokning: #8', startDate: lastYear });
    // Some phones fail when several events are deleted at once.
    const { removeEvent } = deviceCalendar;
    let running = 0;
    jest.spyOn(deviceCalendar, 'removeEvent').mockImplementation(async (event) => {
      expect((running += 1)).toBe(1);
      await sleep(1);
      await removeEvent(event);
      running -= 1;
    });
    await switchOff();
    jest.restoreAllMocks();
    await showMine(booking(3, on('07-03')));
    await sleep(30);
    // Only the user's own events remain, although some of them also contain the app's name.
    expect(titles()).toEqual(own);
    expect(await cache.getCalenderSync()).toBe(false);
  });

  test("doesn't copy a list that arrives while syncing is being switched off", async () => {
    cache.setCalenderSync(true);
    await showMine(booking(1, on('07-01')), booking(2, on('07-02')));
    await sync();
    const { removeEvent } = deviceCalendar;
    jest.spyOn(deviceCalendar, 'removeEvent').mockImplementationOnce(async (event) => {
      await showMine(booking(3, on('07-03')));
      await sleep(30);
      await removeEvent(event);
      // The second call fails, as if the user had deleted the event meanwhile.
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
    await Promise.all([sync(), sync(), switchOff(), switchOff()]);
    // The callback also runs without permission, when no event can be deleted.
    mockDevice.calendar.access = false;
    await switchOff();
    jest.restoreAllMocks();
  });
});
