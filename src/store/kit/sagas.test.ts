import { call, delay } from '@redux-saga/core/effects';
import { SESSION_ENDED, userError } from '@/core/http/serviceError';
import { app } from '@/core/testing/app';
import { openStore } from '../testing/openStore';
import { until } from '../testing/until';
import { user } from '../user';
import type { User } from '../user/records';
import {
  alertErrors,
  defineModule,
  ignoreErrors,
  inParallel,
  put,
  showSuccess,
  surviveSignOut,
  type Saga,
  type Watcher,
} from '.';

const open = (sagas: Watcher[]) =>
  openStore(defineModule({ name: 'list', state: {}, actions: {}, reducers: {}, sagas }));

const messages = () => app.scenes.map(({ params }) => params);
/** Lets all sagas finish that don't wait for a timer. */
const runSagas = () => new Promise((resolve) => setImmediate(resolve));

beforeEach(() => {
  app.reset();
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'performance'] });
});
afterEach(() => jest.useRealTimers());

describe('the sagas of a module', () => {
  /**
   * Dispatches one action for each payload. Returns the sagas' log, and a function that dispatches
   * the actions again.
   */
  const run = async (wrap: typeof surviveSignOut, isParallel: boolean, payloads: string[]) => {
    const log: string[] = [];
    const saga = function* ({ payload }: { payload: unknown }): Saga {
      log.push(`${payload} starts`);
      yield delay(20);
      log.push(`${payload} ends`);
    };
    const store = open(wrap({ USER_REMOVE_USER: isParallel ? inParallel(saga) : saga }));
    const send = () => {
      for (const payload of payloads)
        store.dispatch({ type: 'USER_REMOVE_USER', payload, cb: () => {} } as never);
    };
    send();
    await jest.advanceTimersByTimeAsync(30);
    return { log, send };
  };

  test.each([
    ['cancels the running saga on a newer action', false, ['A starts', 'B starts', 'B ends']],
    [
      'lets the running saga finish with inParallel',
      true,
      ['A starts', 'B starts', 'A ends', 'B ends'],
    ],
  ])('%s', async (_outcome, isParallel, expected) => {
    expect((await run(surviveSignOut, isParallel, ['A', 'B'])).log).toEqual(expected);
  });

  test.each([
    [false, ['A starts', 'B starts', 'B ends']],
    [true, ['A starts', 'B starts', 'A ends', 'B ends']],
  ])(
    'ignores a repeated user action until its saga has ended (with `inParallel`: %s)',
    async (isParallel, expected) => {
      const { log, send } = await run(alertErrors, isParallel, ['A', 'B', 'B']);
      expect(log).toEqual(expected);
      send();
      expect(log.length).toBeGreaterThan(expected.length);
    },
  );

  test('restarts all sagas two seconds after an uncaught error', async () => {
    jest.spyOn(console, 'warn').mockImplementation();
    const received: unknown[] = [];
    const store = open(
      alertErrors(
        {
          *AUTH_ON_LOGOUT() {
            throw userError('No');
          },
          *USER_REMOVE_USER({ payload }) {
            received.push(payload);
          },
        },
        () => {
          throw new Error('not caught');
        },
      ),
    );
    store.dispatch({ type: 'AUTH_ON_LOGOUT' });
    store.dispatch({ type: 'USER_REMOVE_USER', payload: 1 });
    await jest.advanceTimersByTimeAsync(2010);
    store.dispatch({ type: 'USER_REMOVE_USER', payload: 2 });
    expect(received).toEqual([2]);
  });
});

test.each([
  ['cancels sagas wrapped in `ignoreErrors`', ignoreErrors, []],
  ['cancels sagas wrapped in `alertErrors`', alertErrors, []],
  ['continues sagas wrapped in `surviveSignOut`', surviveSignOut, ['BLOG_RESET']],
])('%s when the user signs out', async (_what, wrapper, expected) => {
  let finish!: () => void;
  const work = function* (): Saga {
    yield call(() => new Promise<void>((resolve) => (finish = resolve)));
    yield put({ type: 'BLOG_RESET' });
  };
  const store = open(wrapper({ BLOG_GET_BLOGS: work }));
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  store.dispatch({ type: 'ACCOUNT_LEFT' });
  finish();
  await runSagas();
  expect(store.types().slice(2)).toEqual(expected);
});

test('remembers the failed actions of `ignoreErrors` until they succeed', async () => {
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
    store.dispatch({ type: 'BLOG_GET_URGENT_INFO' });
    await runSagas();
    return Object.keys(store.getState().loads.failed);
  };
  expect(await load()).toEqual(['BLOG_GET_BLOGS']);
  isDown = false;
  expect(await load()).toEqual([]);
});

describe('alertErrors', () => {
  const fail = (failure: unknown) =>
    function* (): Saga {
      yield call(() => Promise.reject(failure));
    };

  test('shows the message that `describe` returns when an action fails', async () => {
    const sagas = alertErrors(
      { BOOKING_REJECT_BOOKING: fail(userError('Too late')) },
      ({ payload }, { message }) => ({ bookingIds: [payload.id], label: `${message}!`, wait: 0 }),
    );
    open(sagas).dispatch({ type: 'BOOKING_REJECT_BOOKING', payload: { id: 5001 } });
    await until(() => app.scenes.length);
    expect(messages()).toEqual([
      { notificationType: 'warning', label: 'Too late!', renderButtons: null, bookingIds: [5001] },
    ]);
  });

  test.each([
    ['the session has ended', SESSION_ENDED, () => ({ label: 'Sorry' })],
    ['`describe` returns null', userError('No'), () => null],
  ])('shows no message about a failure when %s', async (_when, failure, describeFailure) => {
    open(alertErrors({ BLOG_GET_BLOGS: fail(failure) }, describeFailure)).dispatch({
      type: 'BLOG_GET_BLOGS',
    });
    await runSagas();
    jest.runAllTimers();
    expect(messages()).toEqual([]);
  });
});

describe('showSuccess', () => {
  test('drops a success message when another user has signed in', () => {
    const store = openStore(user);
    const signIn = (id: number) =>
      store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id } as User });
    signIn(101);
    showSuccess();
    signIn(102);
    jest.runAllTimers();
    expect(messages()).toEqual([]);
  });

  test('shows a success message after the given delay', () => {
    openStore(user);
    showSuccess('SUCCESS', { bookingIds: [5001], wait: 1000 });
    jest.advanceTimersByTime(999);
    expect(messages()).toEqual([]);
    jest.advanceTimersByTime(1);
    expect(messages()).toMatchObject([{ notificationType: 'success', bookingIds: [5001] }]);
  });
});
