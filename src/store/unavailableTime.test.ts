import { UnavailableTimeStorage } from '@/core/storage';
import { setUpSession, until } from './testing/session';
import { unavailableTime } from './unavailableTime';

const { actions } = unavailableTime;
const session = setUpSession({ modules: [unavailableTime] });
const state = () => session.store.getState().unavailableTime;

test('stores unavailable times on the device, and shows them in the calendar', async () => {
  session.store.dispatch(actions.getUnavailableTime());
  await session.store.waitForAction('CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR');
  expect(state().data).toHaveLength(1);
  expect(await new UnavailableTimeStorage().getUnavailableTime()).toEqual(state().data);
});

test('keeps unavailable times when a response contains damaged records or no data', async () => {
  const [whole] = session.server.data.unavailableTimes;
  const damaged = { id: 99, unavailable_until: 5, translator_unavailable_booking_types: [null] };
  const respondWith = (data: object) =>
    session.server.respond('GET /api/v3/core/translator', { data });
  respondWith({ translator_unavailable_times: [null, damaged, whole] });
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  expect(state().data).toMatchObject([
    { id: 99, unavailable_from: '', translator_unavailable_booking_types: [] },
    { id: whole.id },
  ]);
  session.server.respond('GET /api/v3/core/translator', {});
  session.store.dispatch(actions.getUnavailableTime());
  await session.store.waitForAction('LOAD_FAILED');
  expect(state().data).toHaveLength(2);
});

test('forgets the unavailable times when the tenant changes', async () => {
  session.store.dispatch(actions.getUnavailableTime());
  await until(() => state().data.length);
  session.store.dispatch({ type: 'BOOKING_RESET' });
  expect(state().data).toEqual([]);
});

test('loads no unavailable times for customers', async () => {
  await session.signIn(101);
  const count = session.requests().length;
  session.store.dispatch(actions.getUnavailableTime());
  expect([state().isFetching, session.requests().length]).toEqual([false, count]);
});
