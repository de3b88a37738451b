import * as storage from '@/platform/storage';
import { until } from '../../testing/session';
import { actions, idsOf, load, loadMine, session, setFilter, state } from './testing/lists';

test.each([
  ['without a connection', 0, ''],
  ['after an empty response', 200, ''],
])('shows the cached lists instead of a spinner %s', async (_when, status, body) => {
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

test('doesn’t cache a filtered list of bookings', async () => {
  await loadMine();
  const { normal } = state().myBookings;
  setFilter({ bookingNumber: normal[0].id });
  await loadMine();
  expect(idsOf(state().myBookings.normal)).toEqual([normal[0].id]);
  setFilter(null);
  await load(actions.getLocalMyBooking(), 'BOOKING_SET_MY_BOOKINGS');
  expect(state().myBookings.normal).toEqual(normal);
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
  expect(idsOf(state().myBookings.normal)).not.toContain(id);
});

test('shows the changed status of a booking before the list is reloaded', async () => {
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
