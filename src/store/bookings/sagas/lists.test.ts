import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { pendingPhoneBooking } from '../../../../dev-server/seed/booking';
import { until } from '../../testing/session';
import { actions, idsOf, load, loadMine, session, setFilter, state } from './testing/lists';

const cache = new BookingCache();
const loadOffers = () => load(actions.getPotentialBooking(), 'BOOKING_SET_POTENTIAL_BOOKINGS');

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
  expect(sent.map(({ id }) => id)).toEqual(idsOf([...immediate, ...normal]));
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

test('shows offers before the missed bookings have loaded', async () => {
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
});

test('doesn’t request missed bookings for the brand ZEBAPP', async () => {
  Config.ENV = 'ZEBAPP';
  await loadOffers();
  expect(session.requestLines('/missed')).toEqual([]);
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
  expect(idsOf(state().myBookings.normal)).toEqual([2, 3, 1]);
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
  expect(idsOf(state().bookingsToReport)).toEqual([2, 3, 5, 1]);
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
  expect(idsOf(state().needFeedback)).toEqual(expected);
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
  expect(idsOf(state().bookingsToReport)).toEqual([1, 3, 4, 6]);

  await session.signIn(101);
  respondWith('/historic', cases);
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  expect(idsOf(state().bookingsToReport)).toEqual([3]);
});

test('loads the bookings for the calendars separately only if the list is filtered', async () => {
  const requestCount = () => session.requestLines('/core/bookings?').length;
  // Add a booking that starts before the immediate ones: they must still come first in both lists.
  session.addBooking({
    status_id: 2,
    translator_id: 201,
    due: `${dayjs().format('YYYY-MM-DD')} 00:00:00`,
  });
  await loadMine();
  await until(() => mockDevice.watch.length === 1);
  expect(requestCount()).toBe(2);
  const all = idsOf(state().allMyBookings!);
  setFilter({ bookingNumber: state().myBookings.normal[0].id });
  await loadMine();
  await until(() => mockDevice.watch.length === 2);
  expect(requestCount()).toBe(5);
  expect(idsOf(state().allMyBookings!)).toEqual(all);
});

describe('when the filter changes', () => {
  const shown = () => idsOf(state().historyBookings.data.bookings);
  const loadHistory = () => load(actions.getHistory(), 'BOOKING_SET_HISTORY_BOOKINGS');

  test('removes the past bookings when the filter changes, even if loading new ones fails', async () => {
    await loadHistory();
    expect(shown().length).toBeGreaterThan(1);
    setFilter({ bookingNumber: shown()[0] });
    session.server.fail('/historic', 500);
    await load(actions.getHistory(), 'LOAD_FAILED');
    expect(shown()).toEqual([]);
    expect(state().historyBookings.meta).toBeNull();
  });

  test('reloads past bookings when the filter changes while they are loading', async () => {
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
    expect(idsOf(state().myEmergencyBookings)).toEqual([immediate.id]);
    setFilter({ bookingNumber: immediate.id + 1 });
    await loadMine();
    expect(state().myEmergencyBookings).toEqual([]);
  });
});

test('ignores lists of bookings that arrive after the account has changed', async () => {
  const release = session.server.hold('/core/bookings');
  session.store.dispatch(actions.getMyBooking());
  await until(() => session.requestLines('/core/bookings').length);
  await session.signIn(101);
  release();
  await until(() => !state().isFetching);
  expect(state().myBookings.normal).toEqual([]);
});

test('loads no offers for customers', async () => {
  await session.signIn(101);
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

test('signs the user out once if the session has expired', async () => {
  session.server.data.tokens.clear();
  for (const load of [actions.getMyBooking, actions.getPotentialBooking, actions.getNeedFeedback])
    session.store.dispatch(load());
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ params: { label: 'Please signin again' } }]);
  expect(session.store.types().filter((type) => type === 'AUTH_ON_LOGOUT')).toHaveLength(1);
});

describe('with several pages', () => {
  const replaceBookings = (count: number, status_id: number, daysFromNow: (id: number) => number) =>
    session.server.data.bookings.splice(
      0,
      Infinity,
      ...Array.from({ length: count }, (_, index) => {
        const due = dayjs()
          .add(daysFromNow(index + 1), 'days')
          .format('YYYY-MM-DD HH:mm:ss');
        return pendingPhoneBooking({ id: index + 1, due, status_id, translator_id: 201 });
      }),
    );
  const idsFrom = (first: number, last: number) =>
    Array.from({ length: last - first + 1 }, (_, index) => first + index);

  test('reloads every loaded page of upcoming bookings in one request', async () => {
    replaceBookings(120, 2, (id) => id);
    await loadMine();
    // Wait until the app has loaded all pages for the calendars, without any scrolling.
    await until(() => state().allMyBookings?.length === 120);
    await loadMine(2);
    session.server.data.bookings[0].status_id = 4;
    const before = session.requestLines('is_immediate]=0').length;
    await load(actions.getMyBooking(), 'BOOKING_SET_MY_BOOKINGS');
    expect(session.requestLines('is_immediate]=0')).toHaveLength(before + 1);
    expect(idsOf(state().myBookings.normal)).toEqual(idsFrom(2, 101));
    await loadMine(3);
    expect(idsOf(state().myBookings.normal).at(-1)).toBe(120);
  });

  test('lists all bookings although one is cancelled before the next page loads', async () => {
    replaceBookings(120, 2, (id) => id);
    await loadMine();
    session.server.data.bookings[0].status_id = 5;
    await loadMine(2);
    expect(idsOf(state().myBookings.normal)).toEqual(idsFrom(2, 101));
    await loadMine(3);
    expect(idsOf(state().myBookings.normal)).toEqual(idsFrom(2, 120));
  });

  test('reloads every loaded page of past bookings in one request', async () => {
    replaceBookings(40, 4, (id) => -id);
    const shown = () => idsOf(state().historyBookings.data.bookings);
    const loadHistory = (options?: { page?: number }) =>
      load(actions.getHistory(options), 'BOOKING_SET_HISTORY_BOOKINGS');
    await loadHistory({});
    await loadHistory({ page: 2 });
    expect(shown()).toHaveLength(30);
    session.server.data.bookings.shift();
    const before = session.requestLines('historic').length;
    await loadHistory();
    expect(session.requestLines('historic')).toHaveLength(before + 1);
    expect(shown()).toEqual(idsFrom(2, 31));
    await loadHistory({ page: 3 });
    expect(shown().at(-1)).toBe(40);
  });
});
