import type { MiddlewareAPI } from 'redux';
import createSagaMiddleware, { type Task } from 'redux-saga';
import { all, call, cancel, delay, fork, takeEvery, takeLatest } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { take } from './effects';
import type { StateOf, StoreModule, Watcher } from './module';
import { openStore } from './openStore';

export { put, reading, take } from './effects';
export { defineFace, defineModule, type Mutations, type StateOf, type StoreModule } from './module';
export { useModule } from './useModule';

/** How long all workers rest after one of them let an error through. */
const RETRY_DELAY = 2000;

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

type OpenStore = Pick<ReturnType<typeof openStore<object>>, 'store' | 'join'>;

/** Lets the workers of these modules into an open store, and the modules that it lacks. */
export const joinStore = ({ store, join }: OpenStore, modules: readonly StoreModule[]) => {
  const saga = createSagaMiddleware();
  const tellWorkers = saga(store as MiddlewareAPI)((action) => action);
  saga.run(
    keepWatching,
    modules.flatMap((module) => module.sagas),
  );
  join(
    modules.filter(({ name }) => !(name in store.getState())),
    tellWorkers,
  );
};

export function createAppStore<const Modules extends readonly StoreModule[]>(modules: Modules) {
  const opened = openStore<StateOf<Modules>>(modules);
  joinStore(opened, modules);
  return opened.store;
}
