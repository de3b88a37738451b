import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { UnavailableTimeStorage } from '@/core/storage';
import { AvailableTimeStorage } from '../availableTime/service';
import type { Booking } from '../bookings/records';
import { until } from '../testing/session';
import { calendar as calendarModule } from '.';
import {
  booking,
  cache,
  days,
  ids,
  later,
  on,
  put,
  session,
  showMine,
  state,
  year,
} from './testing/calendarSession';

const { actions } = calendarModule;

test('moves a rescheduled booking to its new day in the calendar', async () => {
  await showMine(booking(1, on('03-01')), booking(2, on('03-01')));
  expect(days()).toEqual({ '03-01': [1, 2] });
  await showMine(booking(1, on('03-02')), booking(2, on('03-01')));
  expect(days()).toEqual({ '03-01': [2], '03-02': [1] });
});

test('removes single bookings from the calendar', async () => {
  await showMine(booking(1, on('03-02')), booking(2, on('03-01')));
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

test('removes jobs from the calendar that a newer list lacks, except started ones', async () => {
  const jobs = [1, 2, 3].map((id) => booking(id, later(id)));
  await showMine(booking(5, later(-1)), ...jobs);
  await showMine(jobs[1]);
  expect(ids().sort()).toEqual([2, 5]);
  session.store.dispatch(actions.updateCalenderEvents({ id: 2, due: jobs[1].due }));
  await put('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');
  expect(ids()).toEqual([5]);
});

test('removes a planned booking from the calendar when no list contains it any more', async () => {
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
  ['05-04 10:00:00', 'an invalid date', {}],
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

test('shows the available hours of weekly schedules in the calendar', async () => {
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
])(
  'shows the bookings of all lists in the calendar (translations enabled: %s)',
  async (offered, expected) => {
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
  },
);

test('shows a spinner while past bookings are loading', async () => {
  session.store.dispatch(actions.showHistoricToCalendar());
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  await until(() => Object.keys(state().calendarEvents).length);
  expect(Object.values(state().calendarEvents).flat()[0].eventType).toBe('EventTypeHistoric');
});

test('shows past bookings in the calendar if their customer is an object or an array', async () => {
  const customers = [{ customer_data: {} }, [{ customer_data: {} }], null];
  const bookings = customers.map((customer, id) =>
    booking(id + 1, later(-1), { customer } as Partial<Booking>),
  );
  session.server.respond('/historic', { data: { bookings } });
  session.store.dispatch(actions.showHistoricToCalendar());
  await until(() => ids().length);
  expect(ids()).toEqual([1, 2]);
});

test('shows completed jobs in the calendar at once, but cancelled ones only after their time is over', async () => {
  const due = dayjs().add(1, 'hour').format('YYYY-MM-DD HH:mm:ss');
  const bookings = [
    booking(1, due, { status_id: 5 }),
    booking(2, later(-1), { status_id: 5 }),
    booking(3, due, { status_id: 4 }),
  ];
  session.server.respond('/historic', { data: { bookings } });
  session.store.dispatch(actions.showHistoricToCalendar());
  await until(() => ids().length);
  expect(ids().sort()).toEqual([2, 3]);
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
