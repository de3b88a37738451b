/*
 * Runs small modules through a store, to check which state fields survive the two reset actions,
 * and how modules and sagas catch up when they join after actions were dispatched. The second test
 * depends on its order: dispatch, attach, then dispatch again.
 */
import {
  attachModules,
  createAppStore,
  createLazyStore,
  defineModule,
  inParallel,
  surviveSignOut,
} from '.';

test('resets a module on a change of tenant and on sign-out, except for the fields it keeps', () => {
  const initial = { list: 'none', person: 'none', language: 'none' };
  const module = defineModule({
    name: 'settings',
    state: initial,
    actions: {},
    reducers: {
      AUTH_SET_MESSAGE: (state) =>
        void Object.assign(state, { list: 'ten jobs', person: 'Karin', language: 'Danish' }),
    },
    sagas: [],
    keepOnSignOut: ['language'],
    keepOnTenantChange: ['language', 'person'],
  });
  const store = createAppStore([module]);
  store.dispatch({ type: 'AUTH_SET_MESSAGE', message: '' });
  // Keeps `language` and `person`, so only `list` returns to 'none'.
  store.dispatch({ type: 'BOOKING_RESET' });
  expect(store.getState().settings).toEqual({ list: 'none', person: 'Karin', language: 'Danish' });
  // `keepOnSignOut` names only `language`, so now `person` is reset too.
  store.dispatch({ type: 'USER_LOGOUT' });
  expect(store.getState().settings).toEqual({ ...initial, language: 'Danish' });
});

test('replays earlier actions once to a module that is loaded later', () => {
  const received: string[] = [];
  const language = defineModule({
    name: 'language',
    state: { code: 'sv' },
    actions: {},
    reducers: { USER_SET_PREFERRED_LANGUAGE: (state, { payload }) => void (state.code = payload) },
    sagas: [],
  });
  const counter = defineModule({
    name: 'counter',
    state: { count: 0 },
    actions: {},
    reducers: { AUTH_SET_LOADING: (state) => void (state.count += 1) },
    sagas: surviveSignOut({
      USER_REMOVE_USER: inParallel(function* ({ payload }) {
        received.push(String(payload));
      }),
    }),
  });
  const opened = createLazyStore<{ language: { code: string }; counter: { count: number } }>([
    language,
  ]);
  const { store } = opened;
  store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'da' });
  // No reducer in the store handles this yet: it waits in the queue until `counter` joins.
  store.dispatch({ type: 'AUTH_SET_LOADING', value: true });
  store.dispatch({ type: 'USER_REMOVE_USER', payload: 'early' });
  expect(opened.isWaiting()).toBe(true);

  // Only `counter` gets a new reducer, because the state already has `language`. The three queued
  // actions run through that reducer first, then go to the sagas.
  attachModules(opened, [language, counter]);
  expect(opened.isWaiting()).toBe(false);
  store.dispatch({ type: 'USER_REMOVE_USER', payload: 'late' });
  expect(received).toEqual(['early', 'late']);
  // One of the three replayed actions is AUTH_SET_LOADING, hence a count of 1. `toMatchObject`
  // allows for the `loads` state, which every store has.
  expect(store.getState()).toMatchObject({ language: { code: 'da' }, counter: { count: 1 } });
});
