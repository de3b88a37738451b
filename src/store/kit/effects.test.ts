/*
 * Checks `withSpinner` by the order of the actions that a test store records. The sagas wait on
 * promises that the tests resolve by hand, which fixes when each one can go on. One test lets a
 * newer action cancel a running saga, the other has two sagas share a spinner.
 */
import { call } from '@redux-saga/core/effects';
import type { NewsList } from '../blogs';
import { openStore } from '../testing/openStore';
import { until } from '../testing/until';
import { defineModule, put, surviveSignOut, withSpinner, type Saga } from '.';

const storeOf = (table: Parameters<typeof surviveSignOut>[0]) =>
  openStore(
    defineModule({
      name: 'list',
      state: {},
      actions: {},
      reducers: {},
      sagas: surviveSignOut(table),
    }),
  );

test('hides the spinner of a saga that a newer action cancels', async () => {
  const newest = { items: [] };
  const requests: { respond: (news: NewsList) => void }[] = [];
  const load = function* (): Saga<NewsList> {
    return yield call(() => new Promise((respond) => requests.push({ respond })));
  };
  const store = storeOf({
    *BLOG_GET_BLOGS() {
      const payload = yield* withSpinner('BLOG_SET_LOADING', load());
      yield put({ type: 'BLOG_SET_BLOGS', payload });
    },
  });
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  // This answer belongs to the cancelled saga, so it must not lead to a `BLOG_SET_BLOGS`: the list
  // below has just one.
  requests[0].respond({ items: [] });
  requests[1].respond(newest);
  await store.waitForAction('BLOG_SET_BLOGS');
  // The first false comes before the second true: the cancelled saga cleans up before its
  // successor shows the spinner.
  expect(store.dispatched.filter(({ type }) => type !== 'BLOG_GET_BLOGS')).toEqual([
    { type: 'BLOG_SET_LOADING', payload: true },
    { type: 'BLOG_SET_LOADING', payload: false },
    { type: 'BLOG_SET_LOADING', payload: true },
    { type: 'BLOG_SET_LOADING', payload: false },
    { type: 'BLOG_SET_BLOGS', payload: newest },
  ]);
});

test('shows a spinner until the last saga that uses it has ended', async () => {
  const sagas: { finish: () => void }[] = [];
  const work = function* () {
    yield* withSpinner('BLOG_SET_LOADING', function* () {
      yield call(() => new Promise<void>((finish) => sagas.push({ finish })));
    });
    yield put({ type: 'BLOG_RESET' });
  };
  // Two action types, so that neither saga cancels the other: the count behind the spinner goes
  // from 2 to 1 to 0.
  const store = storeOf({ BLOG_GET_BLOGS: work, BLOG_GET_BLOG: work });
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  store.dispatch({ type: 'BLOG_GET_BLOG' });
  const isShown = () =>
    store.dispatched.findLast(({ type }) => type === 'BLOG_SET_LOADING')!.payload;
  sagas[0].finish();
  // `BLOG_RESET` is put after `withSpinner` has returned, so by now the first saga has given up
  // its share.
  await store.waitForAction('BLOG_RESET');
  expect(isShown()).toBe(true);
  sagas[1].finish();
  await until(() => !isShown());
});
