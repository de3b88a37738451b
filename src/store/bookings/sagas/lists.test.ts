import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as storage from '@/platform/storage';
import { mockDevice } from '@/platform/testing/mockDevice';
import { pendingPhoneBooking } from '../../../../dev-server/booking';
import { setUpSession, until } from '../../testing/session';
import { bookings as bookingsModule } from '..';
import type { Booking } from '../records';

const { actions } = bookingsModule;
const session = setUpSession({ modules: [bookingsModule] });
const state = () => session.store.getState().bookings;
const cache = new BookingCache();
const ids = (bookings: Booking[]) => bookings.map(({ id }) => id);

type Sent = Parameters<typeof session.store.dispatch>[0];

/** Dispatches an action, and waits until the list has changed. */
const load = async (action: Sent, commit: ActionType) => {
  const commits = () => session.store.types().filter((type) => type === commit).length;
  const before = commits();
  session.store.dispatch(action);
  await until(() => commits() > before);
};
const loadMine = (page?: number) => load(actions.getMyBooking({ page }), 'BOOKING_SET_MY_BOOKINGS');
const loadOffers = () => load(actions.getPotentialBooking(), 'BOOKING_SET_POTENTIAL_BOOKINGS');

/** Sets the server's response to the next request for a list. */
const respondWith = (path: string, bookings: unknown[]) =>
  session.server.respond(path, { data: { bookings }, meta: { pagination: { links: [] } } }, 1);

beforeEach(() => {
  mockDevice.watch.length = 0;
});
afterEach(() => {
  Config.TEXT_TRANSLATION = 'true';
  Config.ENV = 'QMAPP';
});

test("stores an interpreter's bookings, and sends them to the calendar and the watch", async () => {
  await loadMine();
  const { emergency, normal, meta } = state().myBookings;
  const { myEmergencyBookings: immediate } = state();
  expect(normal.length).toBeGreaterThan(2);
  expect(immediate).toHaveLength(1);
  expect(JSON.parse(((await cache.getMyBooking()) as any).data)).toEqual(state().myBookings);
  await session.store.waitForAction('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');

  await until(() => mockDevice.watch.length);
  expect(state().allMyBookings).toEqual([...immediate, ...normal]);
  const sent = mockDevice.watch[0].bookings as Record<string, any>[];
  expect(sent.map(({ id }) => id)).toEqual(ids([...immediate, ...normal]));
  const [{ due, duration, language_name }] = immediate;
  expect(sent[0]).toMatchObject({
    language: language_name,
    startTime: due!.slice(11, 16),
    endTime: dayjs(due).add(duration!, 'minutes').format('HH:mm'),
    isTranslator: true,
    translator: { name: 'Samira Haddad' },
  });

  session.store.dispatch(actions.reset());
  await load(actions.getLocalMyBooking(), 'BOOKING_SET_MY_BOOKINGS');
  expect(state().myBookings).toEqual({ emergency, normal });
  expect(meta).toBeTruthy();
});

test('shows offers before the missed bookings have loaded, and doesn’t request those for ZEBAPP', async () => {
  const release = session.server.hold('/missed');
  await loadOffers();
  const { potentialBookings, missedBookings } = state();
  expect([
    potentialBookings.normal.length > 0,
    missedBookings,
    state().isPotentialFetching,
  ]).toEqual([true, [], false]);
  release();
  await until(() => state().missedBookings.length);

  Config.ENV = 'ZEBAPP';
  const before = session.requestLines('/missed').length;
  await loadOffers();
  expect(session.requestLines('/missed')).toHaveLength(before);
});

test('skips damaged and hidden bookings, and shows the others', async () => {
  const sound = {
    id: 1,
    type: 'phone',
    status_id: 2,
    is_immediate: false,
    due: '2030-01-01 23:30:00',
  };
  const damaged = [null, {}, { id: 2, is_immediate: false }, { ...sound, id: 3, feedback: {} }];
  const hidden = { ...sound, id: 4, customer_type: null };
  const text = { ...sound, id: 5, type: 'text_translation' };
  const page = [...damaged, hidden, text, { ...sound, duration: 60 }];
  Config.TEXT_TRANSLATION = 'false';

  respondWith('filter[is_immediate]=0', page);
  await loadMine();
  expect(ids(state().myBookings.normal)).toEqual([2, 3, 1]);
  await until(() => mockDevice.watch.length);
  expect((mockDevice.watch[0].bookings as object[]).at(-1)).toMatchObject({
    endTime: '00:30',
    address: '',
    customer: {},
  });

  respondWith(
    '/historic',
    page.map(
      (each) =>
        each && {
          ...each,
          status_id: 4,
          session_time_report_counter: 0,
          translator_reported_session_time: 0,
        },
    ),
  );
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  expect(ids(state().bookingsToReport)).toEqual([2, 3, 5, 1]);
});

test.each([
  ['interpreters to review only bookings of the last 45 days', 201, [1]],
  ['customers to review all their bookings, however old', 101, [1, 2]],
])('asks %s', async (_who, id, expected) => {
  await session.signIn(id);
  const daysAgo = (days: number) => dayjs().subtract(days, 'days').format('YYYY-MM-DD HH:mm:ss');
  respondWith('needs-feedback', [
    { id: 1, due: daysAgo(45) },
    { id: 2, due: daysAgo(46) },
  ]);
  await load(actions.getNeedFeedback(), 'BOOKING_SET_NEED_FEEDBACK');
  expect(ids(state().needFeedback)).toEqual(expected);
});

test('lists past bookings that lack a review, a session time or a travel time', async () => {
  const past = {
    type: 'phone',
    status_id: 4,
    due: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    customer: { id: 101 },
  };
  const reported = {
    feedback: [{ review_from_id: 201 }],
    session_time_report_counter: 0,
    translator_reported_session_time: 1,
  };
  const travel = {
    travel_time: null,
    salary_settings: [{ salary_setting: { travel_setting: { pay_travel_time: true } } }],
  };
  const notCarriedOut = {
    ...reported,
    ...travel,
    type: 'physical',
    status_id: 10,
    translator_reported_session_time: 0,
  };
  const cases = [
    { ...past, id: 1, feedback: [] },
    { ...past, id: 2, ...reported },
    { ...past, id: 3, ...reported, translator_reported_session_time: 0 },
    { ...past, id: 4, ...reported, ...travel, type: 'physical' },
    {
      ...past,
      id: 5,
      ...reported,
      translator_reported_session_time: 0,
      session_time_report_counter: undefined,
    },
    { ...past, id: 6, ...notCarriedOut },
    { ...past, id: 7, ...reported, translator_reported_session_time: 0, status_id: 10 },
    // Booking 8 doesn't pay for travel time. For booking 9, it was already reported.
    { ...past, id: 8, ...notCarriedOut, salary_settings: null },
    { ...past, id: 9, ...notCarriedOut, travel_time: { travel_time: 30 } },
  ];
  respondWith('/historic', cases);
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  expect(ids(state().bookingsToReport)).toEqual([1, 3, 4, 6]);

  await session.signIn(101);
  respondWith('/historic', cases);
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  expect(ids(state().bookingsToReport)).toEqual([3]);
});

test.each([
  ['without a connection', 0, ''],
  ['after an empty response', 200, ''],
])('shows the cached lists and no spinner %s', async (_when, status, body) => {
  const lists = [
    [actions.getMyBooking(), actions.getLocalMyBooking(), 'BOOKING_SET_MY_BOOKINGS'],
    [
      actions.getPotentialBooking(),
      actions.getLocalPotentialBooking(),
      'BOOKING_SET_POTENTIAL_BOOKINGS',
    ],
    [
      actions.getPlannedBookings(),
      actions.getLocalPlannedBookings(),
      'BOOKING_SET_PLANNED_BOOKINGS',
    ],
    [actions.getHistory(), actions.getLocalHistory(), 'BOOKING_SET_HISTORY_BOOKINGS'],
    [
      actions.getBookingsToReport(),
      actions.getLocalBookingsToReport(),
      'BOOKING_SET_BOOKINGS_TO_REPORT',
    ],
  ] as const;
  for (const [fetch, , commit] of lists) await load(fetch, commit);
  const shown = () => {
    const { myBookings, potentialBookings, plannedBookings, historyBookings, bookingsToReport } =
      state();
    return {
      ...myBookings,
      meta: null,
      potentialBookings,
      plannedBookings,
      historyBookings,
      bookingsToReport,
    };
  };
  const before = shown();
  session.server.fail('/core/', status, body);
  session.store.dispatch(actions.reset());
  for (const [fetch, read, commit] of lists) {
    await load(read, commit);
    session.store.dispatch(fetch);
  }
  const isBusy = () =>
    state().isFetching || state().isPotentialFetching || state().isFetchingBookingsToReport;
  await until(() => !isBusy());
  expect(shown()).toEqual(before);
});

test('loads all bookings for the calendars separately only if the list is incomplete', async () => {
  const requestCount = () => session.requestLines('/core/bookings?').length;
  // Immediate bookings come first, even if another one starts earlier.
  session.addBooking({
    status_id: 2,
    translator_id: 201,
    due: `${dayjs().format('YYYY-MM-DD')} 00:00:00`,
  });
  await loadMine();
  await until(() => mockDevice.watch.length === 1);
  expect(requestCount()).toBe(2);
  const all = ids(state().allMyBookings!);
  const payload = { bookingNumber: state().myBookings.normal[0].id };
  session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
  await loadMine();
  await until(() => mockDevice.watch.length === 2);
  expect(requestCount()).toBe(5);
  expect(ids(state().allMyBookings!)).toEqual(all);
});

test('doesn’t cache a filtered list', async () => {
  await loadMine();
  const { normal } = state().myBookings;
  const filterBy = (payload: object | null) =>
    session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
  filterBy({ bookingNumber: normal[0].id });
  await loadMine();
  expect(ids(state().myBookings.normal)).toEqual([normal[0].id]);
  filterBy(null);
  await load(actions.getLocalMyBooking(), 'BOOKING_SET_MY_BOOKINGS');
  expect(state().myBookings.normal).toEqual(normal);
});

describe('when the filter changes', () => {
  const setFilter = (payload: object | null) =>
    session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
  const shown = () => ids(state().historyBookings.data.bookings);
  const loadHistory = () => load(actions.getHistory(), 'BOOKING_SET_HISTORY_BOOKINGS');

  test('shows no bookings of the old filter, even if the next request fails', async () => {
    await loadHistory();
    expect(shown().length).toBeGreaterThan(1);
    setFilter({ bookingNumber: shown()[0] });
    session.server.fail('/historic', 500);
    await load(actions.getHistory(), 'LOAD_FAILED');
    expect(shown()).toEqual([]);
    expect(state().historyBookings.meta).toBeNull();
  });

  test('replaces a response that was requested with the old filter', async () => {
    await loadHistory();
    const [, second] = shown();
    const release = session.server.hold('/historic');
    const loading = loadHistory();
    await until(() => session.requestLines('/historic').length === 2);
    setFilter({ bookingNumber: second });
    release();
    await loading;
    expect(shown()).toEqual([second]);
  });

  test('applies the new filter to immediate bookings as well', async () => {
    await loadMine();
    const [immediate] = state().myEmergencyBookings;
    setFilter({ bookingNumber: immediate.id });
    await loadMine();
    expect(ids(state().myEmergencyBookings)).toEqual([immediate.id]);
    setFilter({ bookingNumber: immediate.id + 1 });
    await loadMine();
    expect(state().myEmergencyBookings).toEqual([]);
  });
});

test('drops responses for the previous account, and loads only what the new one may see', async () => {
  const release = session.server.hold('/core/bookings');
  session.store.dispatch(actions.getMyBooking());
  await until(() => session.requestLines('/core/bookings').length);
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  await session.signIn(101);
  release();
  await loadMine();
  expect(state().myBookings.normal.every(({ customer_id }) => customer_id === 101)).toBe(true);
  expect(session.store.types().filter((type) => type === 'BOOKING_SET_MY_BOOKINGS')).toHaveLength(
    1,
  );

  const before = session.requestLines().length;
  for (const list of [
    actions.getPotentialBooking(),
    actions.getMissedBooking(),
    actions.getPlannedBookings(),
    actions.getLocalPotentialBooking(),
  ])
    session.store.dispatch(list);
  expect(session.requestLines()).toHaveLength(before);
  expect(state().isPotentialFetching).toBe(false);
});

test('doesn’t replace a loaded list by the cached one, if the device is slower than the server', async () => {
  await loadMine();
  const { getItem } = storage;
  const [{ id }] = state().myBookings.normal;
  let finishReading = () => {};
  const reading = new Promise<void>((resolve) => (finishReading = resolve));
  jest.spyOn(storage, 'getItem').mockImplementation(async (key) => {
    const text = await getItem(key);
    if (key.includes('MY_BOOKING')) await reading;
    return text;
  });
  session.store.dispatch(actions.getLocalMyBooking());
  await until(() => state().isFetching);
  session.server.advance(id, 'cancelled');
  await loadMine();
  finishReading();
  await until(() => !state().isFetching);
  jest.restoreAllMocks();
  expect(ids(state().myBookings.normal)).not.toContain(id);
});

test('signs the user out once if the session has expired', async () => {
  session.server.data.tokens.clear();
  for (const load of [actions.getMyBooking, actions.getPotentialBooking, actions.getNeedFeedback])
    session.store.dispatch(load());
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ params: { label: 'Please signin again' } }]);
  expect(session.store.types().filter((type) => type === 'AUTH_ON_LOGOUT')).toHaveLength(1);
});

test('shows a changed status at once, before the list is reloaded', async () => {
  await loadMine();
  const [{ id, updated_at }] = state().myBookings.normal;
  const status = { code: 'started', name: 'Started' };
  const change = {
    id,
    is_immediate: false,
    status,
    status_id: 3,
    updated_at: '2030-01-01 10:00:00',
  };
  const release = session.server.hold('/core/bookings');
  await load(actions.updateMyBooking(change), 'BOOKING_SET_MY_BOOKINGS');
  expect(state().myBookings.normal[0]).toMatchObject(change);
  release();
  await until(() => state().myBookings.normal[0].updated_at === updated_at);
});

test('reloads every loaded page of upcoming bookings in one request', async () => {
  session.server.data.bookings.length = 0;
  for (let id = 1; id <= 120; id += 1) {
    const due = dayjs().add(id, 'days').format('YYYY-MM-DD HH:mm:ss');
    session.server.data.bookings.push(
      pendingPhoneBooking({ id, due, status_id: 2, translator_id: 201 }),
    );
  }
  const show = (options?: { page?: number }) =>
    load(actions.getMyBooking(options), 'BOOKING_SET_MY_BOOKINGS');
  await show({});
  // Calendars need all bookings: they load before the user scrolls to the next page.
  await until(() => state().allMyBookings?.length === 120);
  await show({ page: 2 });
  const [first] = session.server.data.bookings;
  first.status_id = 4;
  const before = session.requestLines('is_immediate]=0').length;
  await show();
  expect(session.requestLines('is_immediate]=0')).toHaveLength(before + 1);
  expect(ids(state().myBookings.normal)).toEqual(Array.from({ length: 100 }, (_, at) => at + 2));
  await show({ page: 3 });
  expect(ids(state().myBookings.normal).at(-1)).toBe(120);
});

test('reloads every loaded page of past bookings in one request', async () => {
  const { bookings } = session.server.data;
  bookings.length = 0;
  for (let id = 1; id <= 40; id += 1) {
    const due = dayjs().subtract(id, 'days').format('YYYY-MM-DD HH:mm:ss');
    bookings.push(pendingPhoneBooking({ id, due, status_id: 4, translator_id: 201 }));
  }
  const show = (options?: { page?: number }) =>
    load(actions.getHistory(options), 'BOOKING_SET_HISTORY_BOOKINGS');
  const shown = () => ids(state().historyBookings.data.bookings);
  await show({});
  await show({ page: 2 });
  expect(shown()).toHaveLength(30);
  bookings.shift();
  const before = session.requestLines('historic').length;
  await show();
  expect(session.requestLines('historic')).toHaveLength(before + 1);
  expect(shown()).toEqual(Array.from({ length: 30 }, (_, at) => at + 2));
  await show({ page: 3 });
  expect(shown().at(-1)).toBe(40);
});
