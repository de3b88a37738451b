import { call, put } from 'redux-saga/effects';
import { busy } from './busy';
import { defineModule, watchers } from './kit';
import { openStore } from './testing/signedIn';

test('a worker that a newer action cancels ends there, with its spinner', async () => {
  const answers: ((answer: string) => void)[] = [];
  const load = function* (): Generator<any, string, any> {
    return yield call(() => new Promise((resolve) => answers.push(resolve)));
  };
  const store = openStore(
    defineModule({
      name: 'list',
      state: {},
      actions: {},
      mutations: {},
      sagas: watchers({
        *BLOG_GET_BLOGS() {
          const payload = yield* busy('BLOG_SET_LOADING', load());
          yield put({ type: 'BLOG_SET_BLOGS', payload });
        },
      }),
    }),
  );
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  store.dispatch({ type: 'BLOG_GET_BLOGS' });
  answers[0]('late');
  answers[1]('newest');
  await store.hears('BLOG_SET_BLOGS');
  expect(store.heard.filter(({ type }) => type !== 'BLOG_GET_BLOGS')).toEqual([
    { type: 'BLOG_SET_LOADING', payload: true },
    { type: 'BLOG_SET_LOADING', payload: false },
    { type: 'BLOG_SET_LOADING', payload: true },
    { type: 'BLOG_SET_LOADING', payload: false },
    { type: 'BLOG_SET_BLOGS', payload: 'newest' },
  ]);
});
