import type { MiddlewareAPI } from 'redux';
import createSagaMiddleware, { type Task } from '@redux-saga/core';
import {
  all,
  call,
  cancel,
  delay,
  fork,
  select,
  takeEvery,
  takeLatest,
} from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { parsedError, SESSION_ENDED } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { put, take, cancelOnAccountChange } from './effects';
import { sameAccount, showMessageDelayed, type MessageOptions } from './scenes';
import { openStore, type StateOf, type StoreModule, type Watcher, type Worker } from './store';
import { isRejectedByServer } from './requests';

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
export const skipRepeats = (list: Watcher[]) =>
  list.map((watcher): Watcher => ({ ...watcher, isOnce: true }));

const ending = (table: Workers, wrap: (worker: Worker) => Worker) =>
  watchers(
    Object.fromEntries(
      Object.entries(table).map(([type, worker]) => [type, wrap(worker as Worker)]),
    ),
  );

const caught = (
  worker: Worker,
  onFailure: (failure: unknown, action: any, formId?: string) => void,
): Worker =>
  function* (action) {
    const formId = Router.sceneId();
    try {
      yield* worker(action);
    } catch (failure) {
      // A mistake of ours, unlike a failed request, must not pass unseen.
      if (failure instanceof TypeError) CrashReporter.recordError(failure);
      onFailure(failure, action, formId);
    }
  };

const silently = (worker: Worker) => caught(worker, () => {});

const untilAccountLeft =
  (worker: Worker): Worker =>
  (action) =>
    cancelOnAccountChange(() => worker(action));

/** Notes whether a load failed, for lists that show what it brings (`useLoadFailure`). */
const noted = (worker: Worker): Worker =>
  function* (action) {
    const payload: ActionType = action.type;
    try {
      yield* worker(action);
    } catch (failure) {
      if (failure !== SESSION_ENDED)
        yield put({ type: 'LOAD_FAILED', payload, isRefused: isRejectedByServer(failure) });
      throw failure;
    }
    const hasFailed = yield select(({ loads }) => payload in loads.failed);
    if (hasFailed) yield put({ type: 'LOAD_SUCCEEDED', payload });
  };

/** Workers that leave what was there before when they fail. They end with the account. */
export const ignoreErrors = (table: Workers) =>
  ending(table, (worker) => silently(noted(untilAccountLeft(worker))));

/**
 * The same for what belongs to the device or changes the account itself: a sign-in, a switch, a
 * sign-out and what has to be cleared away after it would else break off in the middle.
 */
export const surviveSignOut = (table: Workers) => ending(table, silently);

/** The `wait` of a message that gives the scenes time to change, in milliseconds. */
export const LATER = 1000;

/** What is said of somebody's bookings is not for whoever takes their place before it comes. */
export const showMessageForAccount = (
  ...[outcome, usual, about]: Parameters<typeof showMessageDelayed>
) => showMessageDelayed(outcome, usual, about, sameAccount());

type Sent<Key extends keyof Workers> = {
  [Each in Key]: Parameters<NonNullable<Workers[Each]>>[0];
}[Key];

/**
 * Workers that change something for the user, once for each wish, and say why they failed. They end
 * with the account: their next step would be taken for somebody else. `about` adds to that message,
 * or replaces it; with null nothing more is said.
 */
export const alertErrors = <Key extends keyof Workers>(
  table: Pick<Workers, Key>,
  about?: (action: Sent<Key>, failure: any) => MessageOptions | null,
) => {
  const tell = (failure: unknown, action: Sent<Key>, formId?: string) => {
    const { message } = parsedError(failure);
    // Without a text the session has ended, and the user is being told already.
    const said = message ? (about ? about(action, failure) : {}) : null;
    if (said) showMessageForAccount('warning', message, { formId, ...said });
  };
  return skipRepeats(ending(table, (worker) => caught(untilAccountLeft(worker), tell)));
};

export const showSuccess = (key = 'SUCCESS', about?: MessageOptions) =>
  showMessageForAccount('success', get(key), about);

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
export const attachModules = ({ store, join }: OpenStore, modules: readonly StoreModule[]) => {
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
  attachModules(opened, modules);
  return opened.store;
}
