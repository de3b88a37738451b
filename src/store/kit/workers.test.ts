import { delay } from '@redux-saga/core/effects';
import {
  createAppStore,
  defineModule,
  attachModules,
  skipRepeats,
  openStore,
  put,
  watchers,
} from '.';

const counterModule = () => {
  const seen: string[] = [];
  const module = defineModule({
    name: 'counter',
    state: { count: 0, done: [] as string[] },
    actions: {},
    mutations: {
      AUTH_SET_MESSAGE: (state, { message }) => {
        state.done.push(message);
      },
      AUTH_SET_LOADING: (state) => ++state.count as never,
    },
    sagas: [
      ...watchers({
        BOOKING_GET_MY_BOOKING: function* ({ payload }) {
          yield delay(20);
          yield put({ type: 'AUTH_SET_MESSAGE', message: String(payload) });
        },
        'USER_REMOVE_USER.every': function* ({ payload }) {
          yield delay(20);
          seen.push(String(payload));
        },
        // oxlint-disable-next-line require-yield
        AUTH_ON_LOGOUT: function* () {
          throw new Error('not caught');
        },
      }),
      ...skipRepeats(
        watchers({
          'USER_ACTIVATE_USER.every': function* ({ payload }) {
            yield delay(20);
            seen.push(`${payload} ends`);
          },
          CONTACTS_SEND_INQUIRY: function* ({ payload }) {
            seen.push(`${payload} begins`);
            yield delay(20);
            seen.push(`${payload} ends`);
          },
        }),
      ),
    ],
  });
  return { module, seen };
};

const counter = () => {
  const { module, seen } = counterModule();
  return { store: createAppStore([module]), seen };
};

const wait = (ms: number) => new Promise((done) => setTimeout(done, ms));

test('a module forgets what nobody names: a tenant’s lists with the tenant, and an account’s own with that', () => {
  const start = { list: 'none', person: 'nobody', language: 'none' };
  const module = defineModule({
    name: 'held',
    state: start,
    actions: {},
    mutations: {
      AUTH_SET_MESSAGE: (state) =>
        void Object.assign(state, { list: 'ten jobs', person: 'Karin', language: 'Danish' }),
    },
    sagas: [],
    keepOnSignOut: ['language'],
    keepOnTenantChange: ['language', 'person'],
  });
  const store = createAppStore([module]);
  store.dispatch({ type: 'AUTH_SET_MESSAGE', message: '' });
  store.dispatch({ type: 'BOOKING_RESET' });
  expect(store.getState().held).toEqual({ list: 'none', person: 'Karin', language: 'Danish' });
  store.dispatch({ type: 'USER_LOGOUT' });
  expect(store.getState().held).toEqual({ ...start, language: 'Danish' });
});

test('a newer action cancels the running worker, unless its key says every', async () => {
  const { store, seen } = counter();
  for (const payload of ['first', 'second']) {
    store.dispatch({ type: 'BOOKING_GET_MY_BOOKING', payload });
    store.dispatch({ type: 'USER_REMOVE_USER', payload });
  }
  await wait(60);
  expect(store.getState().counter.done).toEqual(['second']);
  expect(seen).toEqual(['first', 'second']);
});

test('what is sent once is not begun anew by a second tap, but by another wish or later', async () => {
  const { store, seen } = counter();
  const send = (payload: string) =>
    store.dispatch({ type: 'CONTACTS_SEND_INQUIRY', payload, cb: () => {} });
  ['first', 'second', 'second'].forEach(send);
  await wait(60);
  expect(seen).toEqual(['first begins', 'second begins', 'second ends']);
  send('second');
  expect(seen).toHaveLength(4);
});

test('wishes that each have an end of their own are sent once each', async () => {
  const { store, seen } = counter();
  for (const payload of [1, 2, 1, 2]) store.dispatch({ type: 'USER_ACTIVATE_USER', payload });
  await wait(60);
  expect(seen).toEqual(['1 ends', '2 ends']);
});

test('after an error that no worker caught, mutations go on and workers rest for two seconds', async () => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation();
  const { store } = counter();
  store.dispatch({ type: 'AUTH_ON_LOGOUT' });
  store.dispatch({ type: 'BOOKING_GET_MY_BOOKING', payload: 'lost' });
  store.dispatch({ type: 'AUTH_SET_LOADING' });
  await jest.advanceTimersByTimeAsync(1990);
  expect(store.getState().counter).toEqual({ count: 1, done: [] });
  await jest.advanceTimersByTimeAsync(20);
  store.dispatch({ type: 'BOOKING_GET_MY_BOOKING', payload: 'kept' });
  await jest.advanceTimersByTimeAsync(30);
  expect(store.getState().counter.done).toEqual(['kept']);
  jest.useRealTimers();
});

test('an action that no module knows changes nothing', () => {
  const { store } = counter();
  const before = store.getState();
  store.dispatch({ type: 'USER_GET_TENANTS' });
  expect(store.getState()).toBe(before);
});

test('a module that joins later takes up what was sent before it came, once', async () => {
  const { module, seen } = counterModule();
  const language = defineModule({
    name: 'language',
    state: { code: 'sv' },
    actions: {},
    mutations: { USER_SET_PREFERRED_LANGUAGE: (state, { payload }) => void (state.code = payload) },
    sagas: [],
  });
  const opened = openStore<{ language: { code: string }; counter: { count: number } }>([language]);
  const { store } = opened;
  store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'da' });
  store.dispatch({ type: 'AUTH_SET_LOADING', value: true });
  store.dispatch({ type: 'USER_REMOVE_USER', payload: 'early' });
  expect(opened.isWaiting()).toBe(true);

  attachModules(opened, [language, module]);
  expect(opened.isWaiting()).toBe(false);
  store.dispatch({ type: 'USER_REMOVE_USER', payload: 'late' });
  await wait(60);
  expect(seen).toEqual(['early', 'late']);
  expect(store.getState()).toMatchObject({ language: { code: 'da' }, counter: { count: 1 } });
});
