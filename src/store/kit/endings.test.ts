/*
 * Checks what the wrappers `ignoreErrors`, `alertErrors` and `surviveSignOut` do when a saga fails
 * or the account is left, and when `showSuccess` shows its message. Messages are read from the
 * scenes of the test app, and delayed ones are brought forward with fake timers. The reset before
 * each test keeps the scenes of an earlier one out of the result.
 */
import { call } from '@redux-saga/core/effects';
import { userError, SESSION_ENDED } from '@/core/http/serviceError';
import { app } from '@/core/testing/app';
import { defineModule, surviveSignOut, put, ignoreErrors, showSuccess, alertErrors } from '.';
import { openStore } from '../testing/openStore';
import { until } from '../testing/until';
import { user } from '../user';
import type { User } from '../user/records';

const open = (sagas: ReturnType<typeof ignoreErrors>) =>
  openStore(defineModule({ name: 'list', state: {}, actions: {}, mutations: {}, sagas }));

const failing = (failure: unknown) =>
  function* (): Generator<any, void, any> {
    yield call(() => Promise.reject(failure));
  };

const shown = () => app.scenes.map(({ params }) => params);
const booking = { id: 5001 };

beforeEach(() => {
  app.reset();
  // `setImmediate` stays real because the tests await it to let pending promises settle; faked,
  // those awaits would hang.
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'performance'] });
});
afterEach(() => jest.useRealTimers());

test.each([
  ['quiet', ignoreErrors, []],
  ['warning', alertErrors, []],
  ['surviveSignOut', surviveSignOut, ['BLOG_RESET']],
])('once the account is left, what %s workers still do is %j', async (_name, ending, done) => {
  let answer!: () => void;
  const work = function* (): Generator<any, void, any> {
    yield call(() => new Promise<void>((resolve) => (answer = resolve)));
    yield put({ type: 'BLOG_RESET' });
  };
  const store = open(ending({ BLOG_GET_BLOGS: work }));
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  store.dispatch({ type: 'ACCOUNT_LEFT' });
  // The request is answered only after `ACCOUNT_LEFT`, so whatever the saga still puts shows that
  // it outlived the account.
  answer();
  await new Promise((resolve) => setImmediate(resolve));
  // Skips the two actions that the test itself dispatched.
  expect(store.types().slice(2)).toEqual(done);
});

test('a warning speaks of what it is about, in its own words, and comes when it is told to', async () => {
  // The second argument builds the message from the action and the failure: booking 5001 and 'Too
  // late' become `bookingIds: [5001]` and 'Too late!'.
  const sagas = alertErrors(
    { BOOKING_REJECT_BOOKING: failing(userError('Too late')) },
    ({ payload }, { message }) => ({ bookingIds: [payload.id], label: `${message}!`, wait: 0 }),
  );
  open(sagas).dispatch({ type: 'BOOKING_REJECT_BOOKING', payload: booking });
  await until(() => app.scenes.length);
  expect(shown()).toEqual([
    { notificationType: 'warning', label: 'Too late!', renderButtons: null, bookingIds: [5001] },
  ]);
});

test.each([
  ['has ended the session', SESSION_ENDED, () => ({ label: 'Sorry' })],
  ['its worker has told itself', userError('No'), () => null],
])('nothing more is said of a failure that %s', async (_case, failure, about) => {
  const sagas = alertErrors({ BLOG_GET_BLOGS: failing(failure) }, about);
  open(sagas).dispatch({ type: 'BLOG_GET_BLOGS' });
  await new Promise((resolve) => setImmediate(resolve));
  // Without this, a message that is merely delayed would pass for one that isn't shown.
  jest.runAllTimers();
  expect(shown()).toEqual([]);
});

test('a message is not for whoever has taken the place of the one that it was for', () => {
  const store = openStore(user);
  const become = (id: number) =>
    store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id } as User });
  become(101);
  showSuccess();
  // The account changes from 101 to 102 while the message is still waiting, so running the timers
  // must show nothing.
  become(102);
  jest.runAllTimers();
  expect(shown()).toEqual([]);
});

test('a success waits for the scene that it belongs to', () => {
  openStore(user);
  showSuccess('SUCCESS', { bookingIds: [5001], wait: 1000 });
  // 999 ms is one short of the wait, and the next millisecond completes it.
  jest.advanceTimersByTime(999);
  expect(shown()).toEqual([]);
  jest.advanceTimersByTime(1);
  expect(shown()).toMatchObject([{ notificationType: 'success', bookingIds: [5001] }]);
});

test('a load that fails is named until it comes, unlike others behind the same spinner', async () => {
  let isDown = true;
  const store = open(
    ignoreErrors({
      *BLOG_GET_BLOGS() {
        yield call(() => (isDown ? Promise.reject(userError('Down')) : undefined));
      },
      *BLOG_GET_URGENT_INFO() {},
    }),
  );
  const load = async () => {
    store.dispatch({ type: 'BLOG_GET_BLOGS' });
    // This load succeeds in both rounds: it must neither be listed as failed nor clear the failure
    // of `BLOG_GET_BLOGS`.
    store.dispatch({ type: 'BLOG_GET_URGENT_INFO' });
    await new Promise((resolve) => setImmediate(resolve));
    return Object.keys(store.getState().loads.failed);
  };
  expect(await load()).toEqual(['BLOG_GET_BLOGS']);
  isDown = false;
  expect(await load()).toEqual([]);
});
