import { configureStore, createAction, createReducer, type Reducer } from '@reduxjs/toolkit';
import { useMemo } from 'react';
import { useDispatch, useSelector } from 'react-redux';
import { bindActionCreators, type ActionCreatorsMapObject, type Store } from 'redux';
import createSagaMiddleware, { type Task } from 'redux-saga';
import { all, call, cancel, delay, fork, takeEvery, takeLatest } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { take } from './effects';

export { put, take } from './effects';

/** How long all workers rest after one of them let an error through. */
const RETRY_DELAY = 2000;

type Watcher = { type: ActionType; mode: 'latest' | 'every'; isOnce?: boolean; worker: Worker };
type Worker = (action: any) => Generator<any, void, any>;

/** One worker an action type; "TYPE" and "TYPE.latest" cancel a running one, "TYPE.every" doesn't. */
export type Workers = {
  [Type in ActionType as Type | `${Type}.latest` | `${Type}.every`]?: (
    action: Action<Type>,
  ) => Generator<any, void, any>;
};

export const watchers = (table: Workers): Watcher[] =>
  Object.entries(table).map(([key, worker]) => {
    const [type, mode = 'latest'] = key.split('.');
    if (mode !== 'latest' && mode !== 'every') throw new Error(`"${key}" has no such mode`);
    return { type: type as ActionType, mode, worker };
  });

/** What sends something: a second tap on the same button must not send it twice. */
export const once = (list: Watcher[]) =>
  list.map((watcher): Watcher => ({ ...watcher, isOnce: true }));

export type Mutations<State> = {
  [Type in ActionType]?: (state: State, action: Action<Type>) => void;
};

export type StoreModule<
  Name extends string = string,
  State extends object = any,
  Actions extends ActionCreatorsMapObject<Action> = ActionCreatorsMapObject<Action>,
> = {
  name: Name;
  state: State;
  actions: Actions;
  mutations: Mutations<State>;
  sagas: Watcher[];
};

/** Ties a module's pieces together, so that mutations know the state that they change. */
export const defineModule = <
  const Name extends string,
  State extends object,
  Actions extends ActionCreatorsMapObject<Action>,
>(
  module: StoreModule<Name, State, Actions>,
) => module;

export type StateOf<Modules extends readonly StoreModule[]> = {
  [Module in Modules[number] as Module['name']]: Module['state'];
};

const reducerOf = (module: StoreModule): Reducer =>
  createReducer(module.state, (builder) => {
    for (const [type, mutate] of Object.entries(module.mutations))
      builder.addCase(createAction<any>(type), (state, action) => {
        // A mutation changes its draft; what it happens to return is no new state.
        mutate!(state, action as never);
      });
  });

/** As without it, but an action that repeats one under way is passed over. */
function* takeOnce({ type, mode, worker }: Watcher): Generator<any, void, any> {
  const running = new Map<string, Task>();
  for (;;) {
    const action: Action = yield take(type);
    // Without the callbacks, which are new ones each time.
    const text = JSON.stringify(action);
    for (const [sent, task] of running) if (!task.isRunning()) running.delete(sent);
    if (running.has(text)) continue;
    if (mode === 'latest') yield cancel([...running.values()]);
    running.set(text, yield fork(worker, action));
  }
}

const watch = (watcher: Watcher) => {
  const { type, mode, worker } = watcher;
  if (watcher.isOnce) return fork(takeOnce, watcher);
  return mode === 'every' ? takeEvery(type, worker) : takeLatest(type, worker);
};

function* watchAll(list: Watcher[]) {
  yield all(list.map(watch));
}

function* keepWatching(list: Watcher[]) {
  for (;;) {
    try {
      // Called, not forked: only so does an error of a worker arrive here.
      yield call(watchAll, list);
      return;
    } catch (error) {
      if (__DEV__) console.warn('A worker let an error through; all workers start anew', error);
      yield delay(RETRY_DELAY);
    }
  }
}

export function createAppStore<const Modules extends readonly StoreModule[]>(modules: Modules) {
  const saga = createSagaMiddleware();
  const store = configureStore({
    reducer: Object.fromEntries(modules.map((module) => [module.name, reducerOf(module)])),
    // Actions carry callbacks and files, and lists are large: no checks on every dispatch.
    middleware: (defaults) =>
      defaults({ thunk: false, serializableCheck: false, immutableCheck: false }).concat(saga),
    devTools: false,
  });
  saga.run(
    keepWatching,
    modules.flatMap((module) => module.sagas),
  );
  return store as Store<StateOf<Modules>, Action>;
}

type Bound<Module extends StoreModule> = Module['state'] & Module['actions'];

/** A module's state together with its action creators, already bound to dispatching. */
export function useModule<Module extends StoreModule>(module: Module): Bound<Module> {
  const dispatch = useDispatch();
  const state = useSelector((root: Record<string, any>) => root[module.name]);
  const actions = useMemo(() => bindActionCreators(module.actions, dispatch), [module, dispatch]);
  return useMemo(() => ({ ...state, ...actions }), [state, actions]);
}
