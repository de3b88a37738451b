/*
 * Follows the booking lists from a dispatched action through the request into the store, the
 * device's cache, the calendar and the watch, and a notification to the scene it opens. A test
 * usually prepares the simulated back-end, dispatches, waits for a commit among the recorded
 * action types and compares the ids in the state. Where timing matters, an answer is held,
 * something changes meanwhile, and only then is the answer released. Config and the watch's
 * messages are shared by all tests, so they are put back around each one.
 */
import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as storage from '@/platform/storage';
import { mockDevice } from '@/platform/testing/mockDevice';
import { pendingPhoneBooking } from '../../../../dev-server/seed/booking';
import { setUpSession, until } from '../../testing/session';
import { bookings as bookingsModule } from '..';
import type { Booking } from '../records';

const { actions } = bookingsModule;
const session = setUpSession({ modules: [bookingsModule] });
const state = () => session.store.getState().bookings;
const cache = new BookingCache();
const ids = (bookings: Booking[]) => bookings.map(({ id }) => id);

/**
 * Derived from the store's own dispatch, so that the helpers below take exactly what the store
 * takes.
 */
type Sent = Parameters<typeof session.store.dispatch>[0];

/** Waits until a list has been committed anew. */
const load = async (action: Sent, commit: ActionType) => {
  const commits = () => session.store.types().filter((type) => type === commit).length;
  // Counted before the dispatch: commits of earlier loads don't end the wait, and one made during
  // the dispatch isn't missed. After two commits, for example, it waits for the third.
  const before = commits();
  session.store.dispatch(action);
  await until(() => commits() > before);
};
/**
 * Hands over an object even without a page, like show({}) in the paging tests below. A bare
 * getMyBooking() asks for something else there: all pages read so far.
 */
const loadMine = (page?: number) => load(actions.getMyBooking({ page }), 'BOOKING_SET_MY_BOOKINGS');
/**
 * Waits for the offers only; the missed bookings are committed separately and may come later.
 */
const loadOffers = () => load(actions.getPotentialBooking(), 'BOOKING_SET_POTENTIAL_BOOKINGS');

/** What the back-end answers to the next request for a list. */
const answers = (path: string, bookings: unknown[]) =>
  session.server.fail(path, 200, { data: { bookings }, meta: { pagination: { links: [] } } }, 1);

beforeEach(() => {
  // Emptied in place, because the mock keeps the same array. Tests wait for its length and read
  // its first entry, which must be their own.
  mockDevice.watch.length = 0;
});
// Some tests switch these settings. Restoring them here also works when such a test fails halfway,
// so the next one still starts from the usual edition.
afterEach(() => {
  Config.TEXT_TRANSLATION = 'true';
  Config.ENV = 'QMAPP';
});

test("an interpreter's bookings reach the screen, the device, the calendar and the watch", async () => {
  await loadMine();
  const { emergency, normal, meta } = state().myBookings;
  const { myEmergencyBookings: immediate } = state();
  expect(normal.length).toBeGreaterThan(2);
  expect(immediate).toHaveLength(1);
  // The cache keeps the list as JSON text under data, so it is parsed before it is compared, and
  // meta is part of what is kept.
  expect(JSON.parse(((await cache.getMyBooking()) as any).data)).toEqual(state().myBookings);
  await session.store.waitForAction('CALENDAR_SET_MYBOOKINGS_TO_CALENDAR');

  // The load ends with the commit to the store, and the watch is told after that, so it needs a
  // wait of its own.
  await until(() => mockDevice.watch.length);
  expect(state().allMyBookings).toEqual([...immediate, ...normal]);
  const told = mockDevice.watch[0].bookings as Record<string, any>[];
  // Immediate bookings go first, in the same order as in allMyBookings.
  expect(told.map(({ id }) => id)).toEqual(ids([...immediate, ...normal]));
  const [{ due, duration, language_name }] = immediate;
  // The immediate booking is the first one told. Characters 11 to 15 of due are its hours and
  // minutes: "2030-01-01 23:30:00" gives "23:30". The end is that time plus the duration in
  // minutes.
  expect(told[0]).toMatchObject({
    language: language_name,
    startTime: due!.slice(11, 16),
    endTime: dayjs(due).add(duration!, 'minutes').format('HH:mm'),
    isTranslator: true,
    translator: { name: 'Samira Haddad' },
  });

  // After the reset, the lists can only come from what the device kept.
  session.store.dispatch(actions.reset());
  await load(actions.getLocalMyBooking(), 'BOOKING_SET_MY_BOOKINGS');
  // No meta is expected here, although the cache holds it: reading the kept list leaves it out.
  // toEqual would accept an undefined one, but not one with a value.
  expect(state().myBookings).toEqual({ emergency, normal });
  // Shows that the first load did have a meta, without which its absence above would prove
  // nothing.
  expect(meta).toBeTruthy();
});

test('offers are there without the list of what was missed, which only some editions have', async () => {
  // Keeps the answer about missed bookings back until letGo is called. The offers must be
  // committed and their spinner stopped before that.
  const letGo = session.server.hold('/missed');
  await loadOffers();
  const { potentialBookings: offered, missedBookings: missed } = state();
  expect([offered.normal.length > 0, missed, state().isPotentialFetching]).toEqual([
    true,
    [],
    false,
  ]);
  letGo();
  await until(() => state().missedBookings.length);

  Config.ENV = 'ZEBAPP';
  // Requests of the first half are in the log already, so only the difference counts: this edition
  // must add none.
  const before = session.requestLines('/missed').length;
  await loadOffers();
  expect(session.requestLines('/missed')).toHaveLength(before);
});

test('a damaged record leaves the others in every list, and some records are not for the eyes', async () => {
  const whole = {
    id: 1,
    type: 'phone',
    status_id: 2,
    is_immediate: false,
    due: '2030-01-01 23:30:00',
  };
  // Two of these have no id and can't be kept. Booking 2 lacks nearly everything, and the feedback
  // of booking 3 is an object where a list belongs, yet both have to survive.
  const damaged = [null, {}, { id: 2, is_immediate: false }, { ...whole, id: 3, feedback: {} }];
  const hidden = { ...whole, id: 4, customer_type: null };
  const text = { ...whole, id: 5, type: 'text_translation' };
  // The whole record stands last, so it is reached only if none of the damaged ones before it
  // breaks the loop.
  const page = [...damaged, hidden, text, { ...whole, duration: 60 }];
  Config.TEXT_TRANSLATION = 'false';

  answers('filter[is_immediate]=0', page);
  await loadMine();
  // Left out are the two without an id, booking 4 without a customer type, and the text
  // translation 5, because that setting is off.
  expect(ids(state().myBookings.normal)).toEqual([2, 3, 1]);
  await until(() => mockDevice.watch.length);
  // The last one told is booking 1. It begins at 23:30 and takes 60 minutes, so its end passes
  // midnight and reads 00:30. A missing address or customer becomes an empty value instead of an
  // error.
  expect((mockDevice.watch[0].bookings as object[]).at(-1)).toMatchObject({
    endTime: '00:30',
    address: '',
    customer: {},
  });

  answers(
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
  // With status 4 and both counters at 0, each record has a time left to report. The text
  // translation 5 does appear in this list, while booking 4 stays hidden here too.
  expect(ids(state().bookingsToReport)).toEqual([2, 3, 5, 1]);
});

test.each([
  ['an interpreter, whose time for it ends,', 201, [1]],
  ['a customer', 101, [1, 2]],
])('the reviews that wait for %s can all be given', async (_who, id, expected) => {
  await session.signIn(id);
  // The limit for interpreters includes day 45 and excludes day 46, so the two bookings stand on
  // either side of it. A customer gets both.
  const over = (days: number) => dayjs().subtract(days, 'days').format('YYYY-MM-DD HH:mm:ss');
  answers('needs-feedback', [
    { id: 1, due: over(45) },
    { id: 2, due: over(46) },
  ]);
  await load(actions.getNeedFeedback(), 'BOOKING_SET_NEED_FEEDBACK');
  expect(ids(state().needFeedback)).toEqual(expected);
});

test('what is over is to be reviewed, reported or neither', async () => {
  const over = {
    type: 'phone',
    status_id: 4,
    due: dayjs().format('YYYY-MM-DD HH:mm:ss'),
    customer: { id: 101 },
  };
  // A review by interpreter 201 and a reported session time leave that interpreter nothing to do,
  // unless a case below overrides one of the fields.
  const reported = {
    feedback: [{ review_from_id: 201 }],
    session_time_report_counter: 0,
    translator_reported_session_time: 1,
  };
  // The way is paid and has not been reported yet.
  const travel = {
    travel_time: null,
    salary_settings: [{ salary_setting: { travel_setting: { pay_travel_time: true } } }],
  };
  // Status 10 counts as over only for an interpreter and only for a physical booking, see isOver.
  const nothing = {
    ...reported,
    ...travel,
    type: 'physical',
    status_id: 10,
    translator_reported_session_time: 0,
  };
  // Booking 1 lacks the review, 3 the session time and 4 the travel time, while 2 has everything.
  // In 5 the counter is undefined, which is not the 0 that isToReport asks for. Booking 7 has
  // status 10 but was held by phone, so it is not over.
  const cases = [
    { ...over, id: 1, feedback: [] },
    { ...over, id: 2, ...reported },
    { ...over, id: 3, ...reported, translator_reported_session_time: 0 },
    { ...over, id: 4, ...reported, ...travel, type: 'physical' },
    {
      ...over,
      id: 5,
      ...reported,
      translator_reported_session_time: 0,
      session_time_report_counter: undefined,
    },
    { ...over, id: 6, ...nothing },
    { ...over, id: 7, ...reported, translator_reported_session_time: 0, status_id: 10 },
    // The way isn't paid, or was reported.
    { ...over, id: 8, ...nothing, salary_settings: null },
    { ...over, id: 9, ...nothing, travel_time: { travel_time: 30 } },
  ];
  answers('/historic', cases);
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  expect(ids(state().bookingsToReport)).toEqual([1, 3, 4, 6]);

  await session.signIn(101);
  answers('/historic', cases);
  await load(actions.getBookingsToReport(), 'BOOKING_SET_BOOKINGS_TO_REPORT');
  // The same records read differently for a customer. Booking 6 drops out, since its status is
  // over for interpreters only, and 3 stays because its session time is still unreported.
  expect(ids(state().bookingsToReport)).toEqual([3]);
});

test.each([
  ['a lost network', 0, ''],
  ['an empty answer', 200, ''],
])('%s leaves the lists readable and every spinner at rest', async (_what, status, answer) => {
  // Each row holds the request, the read from the device and the commit that both of them end in.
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
  // One full round while the back-end still answers, so that the device has every list to fall
  // back on.
  for (const [fetch, , commit] of lists) await load(fetch, commit);
  // Leaves the meta of the own bookings out of the comparison, since a list read from the device
  // comes without it.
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
  // Set after the first round and before the reset: from here on the lists can only be filled from
  // the device.
  session.server.fail('/core/', status, answer);
  session.store.dispatch(actions.reset());
  for (const [fetch, read, commit] of lists) {
    // The read is awaited first, so the failing request meets a filled list and has to leave it
    // alone. The request itself isn't awaited here, because a failed one has no commit to wait
    // for.
    await load(read, commit);
    session.store.dispatch(fetch);
  }
  const isBusy = () =>
    state().isFetching || state().isPotentialFetching || state().isFetchingBookingsToReport;
  // Three flags cover the five lists. Once all are down, the requests have ended and the
  // comparison is final.
  await until(() => !isBusy());
  expect(shown()).toEqual(before);
});

test('calendars and the watch are told of every booking, at one more request only where the list lacks some', async () => {
  const asked = () => session.requestLines('/core/bookings?').length;
  // Immediate ones come first, also where another begins earlier.
  session.addBooking({
    status_id: 2,
    translator_id: 201,
    due: `${dayjs().format('YYYY-MM-DD')} 00:00:00`,
  });
  await loadMine();
  await until(() => mockDevice.watch.length === 1);
  // One request for the immediate bookings and one for the others. Together they are the whole
  // list, so calendars need no third.
  expect(asked()).toBe(2);
  const whole = ids(state().allMyBookings!);
  // A filter on a single booking, which makes the list on screen shorter than what the calendars
  // need.
  const payload = { bookingNumber: state().myBookings.normal[0].id };
  session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
  await loadMine();
  await until(() => mockDevice.watch.length === 2);
  // Two requests for the filtered lists and one without the filter for calendars and the watch: 2
  // + 3 = 5.
  expect(asked()).toBe(5);
  // The filter narrows what is on screen, never what calendars and the watch are told.
  expect(ids(state().allMyBookings!)).toEqual(whole);
});

test('a filtered list doesn’t pass for the whole one at the next start', async () => {
  await loadMine();
  const { normal } = state().myBookings;
  const filterBy = (payload: object | null) =>
    session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
  filterBy({ bookingNumber: normal[0].id });
  await loadMine();
  expect(ids(state().myBookings.normal)).toEqual([normal[0].id]);
  // The filter is lifted before the read, as at a start without one. Had the filtered list been
  // kept, a single booking would come back here.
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
    // A failed load ends in another action than the usual commit, so this is the one to wait for.
    await load(actions.getHistory(), 'LOAD_FAILED');
    // The old list went with the old filter, so the failure leaves nothing on screen that doesn't
    // match the new one.
    expect(shown()).toEqual([]);
    expect(state().historyBookings.meta).toBeNull();
  });

  test('replaces a response that was requested with the old filter', async () => {
    await loadHistory();
    const [, second] = shown();
    const release = session.server.hold('/historic');
    // Not awaited yet, because its answer is held and the filter has to change while it is on the
    // way.
    const loading = loadHistory();
    // The first request belongs to the load above. Only the second one shows that the old filter
    // has really been sent before it changes.
    await until(() => session.requestLines('/historic').length === 2);
    setFilter({ bookingNumber: second });
    release();
    await loading;
    // The late answer contains the whole history. Seeing just the one booking means it was not
    // left standing.
    expect(shown()).toEqual([second]);
  });

  test('applies it to immediate bookings as well', async () => {
    await loadMine();
    const [immediate] = state().myEmergencyBookings;
    setFilter({ bookingNumber: immediate.id });
    await loadMine();
    expect(ids(state().myEmergencyBookings)).toEqual([immediate.id]);
    // One higher than the only immediate booking, so the filter matches none of them and the list
    // has to be empty.
    setFilter({ bookingNumber: immediate.id + 1 });
    await loadMine();
    expect(state().myEmergencyBookings).toEqual([]);
  });
});

test('lists of the account before are never seen by the next', async () => {
  const answer = session.server.hold('/core/bookings');
  session.store.dispatch(actions.getMyBooking());
  // The request must be under way before the account is left; otherwise no answer could arrive
  // late.
  await until(() => session.requestLines('/core/bookings').length);
  session.store.dispatch({ type: 'ACCOUNT_LEFT' });
  await session.signIn(101);
  // Released only after the next user has signed in, which is the moment when a careless commit
  // would show them foreign bookings.
  answer();
  await loadMine();
  expect(state().myBookings.normal.every(({ customer_id }) => customer_id === 101)).toBe(true);
  // The single commit is that of the new account. The late answer made none, not even one that was
  // overwritten at once.
  expect(session.store.types().filter((type) => type === 'BOOKING_SET_MY_BOOKINGS')).toHaveLength(
    1,
  );

  // Offers, missed and planned bookings belong to interpreters. For a customer, these actions send
  // no request and start no spinner.
  const asked = session.requestLines().length;
  for (const list of [
    actions.getPotentialBooking(),
    actions.getMissedBooking(),
    actions.getPlannedBookings(),
    actions.getLocalPotentialBooking(),
  ])
    session.store.dispatch(list);
  expect(session.requestLines()).toHaveLength(asked);
  expect(state().isPotentialFetching).toBe(false);
});

test('what the device keeps never takes the place of what the back-end has just said', async () => {
  await loadMine();
  // Taken before the spy replaces it, because the mock still has to read the real storage.
  const { getItem } = storage;
  const [{ id }] = state().myBookings.normal;
  let read = () => {};
  // Hands its resolve function to read, so that the test decides when the device has finished
  // reading.
  const isRead = new Promise<void>((resolve) => (read = resolve));
  jest.spyOn(storage, 'getItem').mockImplementation(async (key) => {
    // The text is read before the pause, so what is delivered later is the old content, even
    // though a newer list has been saved meanwhile.
    const text = await getItem(key);
    if (key.includes('MY_BOOKING')) await isRead;
    return text;
  });
  session.store.dispatch(actions.getLocalMyBooking());
  // The slow read has to be in progress before the back-end changes anything.
  await until(() => state().isFetching);
  session.server.advance(id, 'cancelled');
  await loadMine();
  // Lets the old text arrive after the newer answer has been committed. It still contains the
  // cancelled booking and must be dropped.
  read();
  await until(() => !state().isFetching);
  // Gives the other tests the real storage back.
  jest.restoreAllMocks();
  expect(ids(state().myBookings.normal)).not.toContain(id);
});

test('lists that are refused find out that the session is over, and say so once', async () => {
  // Without tokens the back-end recognises nobody, so each of the three requests below is refused.
  session.server.data.tokens.clear();
  for (const load of [actions.getMyBooking, actions.getPotentialBooking, actions.getNeedFeedback])
    session.store.dispatch(load());
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ params: { label: 'Please signin again' } }]);
  // Three refusals lead to one logout and one message, not to three of each.
  expect(session.store.types().filter((type) => type === 'AUTH_ON_LOGOUT')).toHaveLength(1);
});

test('a change from elsewhere shows at once in the kept list, before everything is loaded', async () => {
  await loadMine();
  const [{ id, updated_at }] = state().myBookings.normal;
  const status = { code: 'started', name: 'Started' };
  // Only a part of a booking, as a change from elsewhere brings it; the other fields have to
  // remain from the kept list.
  const change = {
    id,
    is_immediate: false,
    status,
    status_id: 3,
    updated_at: '2030-01-01 10:00:00',
  };
  // Holds the reload back, so that the next commit can only come from merging the change into the
  // kept list.
  const answer = session.server.hold('/core/bookings');
  await load(actions.updateMyBooking(change), 'BOOKING_SET_MY_BOOKINGS');
  expect(state().myBookings.normal[0]).toMatchObject(change);
  answer();
  // The back-end never had this change. When the old updated_at returns, the reload has taken its
  // place, which shows that the back-end has the last word.
  await until(() => state().myBookings.normal[0].updated_at === updated_at);
});

test.each([
  ['its details', undefined, 0, 'bookingDetailsModal', {}],
  ['a review in time', 'feedback', 45, 'feedback', {}],
  ['a review too late', 'feedback', 46, 'notificationModal', { label: get('FEEDBACK_DISABLE') }],
  [
    'its report',
    'sessionAndTravelTime',
    0,
    'sessionAndTravelTime',
    { isSessionTime: true, isTravelTime: false },
  ],
] as const)('a notification opens %s', async (_what, route, days, scene, params) => {
  const { id } = session.server.data.bookings.find(({ translator_id }) => translator_id === 201)!;
  // Days 45 and 46 lie on either side of the time for a review, as in the list of reviews above.
  // The date is changed at the back-end, since the booking is fetched by its id.
  const due = dayjs().subtract(days, 'days').format('YYYY-MM-DD HH:mm:ss');
  session.server.data.bookings.find((each) => each.id === id)!.due = due;
  session.store.dispatch(actions.getBookingById({ id, route }));
  await until(() => app.scenes.length);
  // An array matches only at the same length, so this also says that exactly one scene was opened.
  expect(app.scenes).toMatchObject([{ key: scene, params }]);
  if (scene !== 'notificationModal') expect(app.scenes[0].params!.booking.id).toBe(id);
});

test('a reminder of a review that was given opens no form for another', async () => {
  const [{ booking_id: id, review_from_id }] = session.server.data.feedback;
  // Signs in whoever wrote the review, so that the booking is one this user has already reviewed.
  await session.signIn(review_from_id);
  session.store.dispatch(actions.getBookingById({ id, route: 'feedback' }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ params: { label: get('FEEDBACK_SUCCESS') } }]);
});

test('what a notification is about opens over nothing that was turned to meanwhile', async () => {
  const { id } = session.server.data.bookings[0];
  // The scene in front when the notification is opened. It is compared with what is in front once
  // the answer is there.
  app.scenes.push({ key: 'tabnotification' });
  const answer = session.server.hold(`/bookings/${id}`);
  session.store.dispatch(actions.getBookingById({ id }));
  // The user moves on while the answer is held.
  app.scenes.push({ key: 'subCustomerBooking' });
  answer();
  const spinner = () =>
    session.store.types().filter((type) => type === 'NOTIFICATIONS_SET_LOADING');
  // The spinner is set once at the start and once at the end. Waiting for the second time makes
  // sure that nothing can still open afterwards.
  await until(() => spinner().length === 2);
  expect(app.scenes.at(-1)).toEqual({ key: 'subCustomerBooking' });
});

test.each([
  ['gone', undefined, 'There is no booking #4711'],
  ['missing in its answer', { data: { booking: null } }, get('SOMETHING_WENT_WRONG')],
])('a notification about a booking that is %s says so', async (_what, answer, label) => {
  // The second case is an answer that succeeds and yet has no booking in it. In the first, the
  // back-end's own message is shown.
  if (answer) session.server.fail('/bookings/4711', 200, answer);
  session.store.dispatch(actions.getBookingById({ id: 4711 }));
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ key: 'notificationModal', params: { label } }]);
});

test('a planned booking reads as assigned, unless it is looked at behind the scenes', async () => {
  const { id } = session.server.data.bookings.find(({ status_id }) => status_id === 15)!;
  const code = () => state().bookingDetails?.status?.code;
  session.store.dispatch(actions.getBookingDetailsById({ id }));
  // Checked right after the dispatch: the spinner has to start at once, not when the answer comes.
  expect(state().loading).toBe(true);
  await until(() => code() === 'assigned');
  session.store.dispatch(actions.getBookingDetailsByIdWithoutLoading({ id }));
  // The quiet variant fetches the same booking without a spinner and keeps the status as the
  // back-end gave it.
  expect(state().loading).toBe(false);
  await until(() => code() === 'planned');
});

test('a reload that nobody asked for brings all pages that were read, in one request', async () => {
  // Only the bookings made below may count, because the pages are checked by their exact ids.
  session.server.data.bookings.length = 0;
  for (let id = 1; id <= 120; id += 1) {
    // Each booking is due one day after the one before, so the order by date is also the order by
    // id.
    const due = dayjs().add(id, 'days').format('YYYY-MM-DD HH:mm:ss');
    session.server.data.bookings.push(
      pendingPhoneBooking({ id, due, status_id: 2, translator_id: 201 }),
    );
  }
  // An empty object asks for the first page, a number for that page, and nothing at all for a
  // reload of what has been read.
  const show = (options?: { page?: number }) =>
    load(actions.getMyBooking(options), 'BOOKING_SET_MY_BOOKINGS');
  await show({});
  // Calendars don't wait for somebody to read on.
  await until(() => state().allMyBookings?.length === 120);
  await show({ page: 2 });
  const [first] = session.server.data.bookings;
  // Status 4 takes booking 1 off the list, so everything after it moves up by one place.
  first.status_id = 4;
  const before = session.requestLines('is_immediate]=0').length;
  await show();
  expect(session.requestLines('is_immediate]=0')).toHaveLength(before + 1);
  // Two pages of 50 were read, so the reload brings 100 bookings again, now 2 to 101. Keeping the
  // old length matters: page 3 must continue at 102 without a gap.
  expect(ids(state().myBookings.normal)).toEqual(Array.from({ length: 100 }, (_, at) => at + 2));
  await show({ page: 3 });
  expect(ids(state().myBookings.normal).at(-1)).toBe(120);
});

test('so does one of the past bookings, whose pages are as long as the back-end makes them', async () => {
  const { bookings } = session.server.data;
  bookings.length = 0;
  for (let id = 1; id <= 40; id += 1) {
    // Counted backwards, so that booking 1 is the most recent and again comes first.
    const due = dayjs().subtract(id, 'days').format('YYYY-MM-DD HH:mm:ss');
    bookings.push(pendingPhoneBooking({ id, due, status_id: 4, translator_id: 201 }));
  }
  const show = (options?: { page?: number }) =>
    load(actions.getHistory(options), 'BOOKING_SET_HISTORY_BOOKINGS');
  const shown = () => ids(state().historyBookings.data.bookings);
  await show({});
  await show({ page: 2 });
  // Two pages make 30, so a page of the history has 15 bookings, unlike the 50 above.
  expect(shown()).toHaveLength(30);
  // Removes the newest booking at the back-end, which moves all others up by one place.
  bookings.shift();
  const before = session.requestLines('historic').length;
  await show();
  expect(session.requestLines('historic')).toHaveLength(before + 1);
  // One request brings both pages at their old length: 30 bookings, now 2 to 31.
  expect(shown()).toEqual(Array.from({ length: 30 }, (_, at) => at + 2));
  await show({ page: 3 });
  // Page 3 adds the remaining 32 to 40, so reading on still works after such a reload.
  expect(shown().at(-1)).toBe(40);
});
