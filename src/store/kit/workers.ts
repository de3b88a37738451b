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
import { put, take, cancelOnAccountChange } from './effects';
import { type DelayedOptions, showMessageDelayed } from './messages';
import { openStore, type StateOf, type StoreModule, type Watcher, type Worker } from './store';
import { isRejectedByServer } from './requests';

/** Milliseconds until the workers restart after an error that one of them didn't catch. */
const RESTART_DELAY = 2000;

/**
 * Workers by action type. With "TYPE" or "TYPE.latest", a newer action cancels the running worker; with
 * "TYPE.every", both run.
 */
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

/** Ignores an action that repeats one whose worker is still running, such as a double tap. */
export const skipRepeats = (list: Watcher[]) =>
  list.map((watcher): Watcher => ({ ...watcher, isRepeatIgnored: true }));

const wrapAll = (table: Workers, wrap: (worker: Worker) => Worker) =>
  watchers(
    Object.fromEntries(
      Object.entries(table).map(([type, worker]) => [type, wrap(worker as Worker)]),
    ),
  );

const catchErrors = (
  worker: Worker,
  onFailure: (failure: unknown, action: any, sceneId?: string) => void,
): Worker =>
  function* (action) {
    const sceneId = Router.sceneId();
    try {
      yield* worker(action);
    } catch (failure) {
      // A bug in the app, not a failed request.
      if (failure instanceof TypeError) CrashReporter.recordError(failure);
      onFailure(failure, action, sceneId);
    }
  };

const catchSilently = (worker: Worker) => catchErrors(worker, () => {});

const untilAccountLeft =
  (worker: Worker): Worker =>
  (action) =>
    cancelOnAccountChange(() => worker(action));

/** Stores whether a load failed, for `useLoadFailure`. */
const noteFailure = (worker: Worker): Worker =>
  function* (action) {
    const payload: ActionType = action.type;
    try {
      yield* worker(action);
    } catch (failure) {
      if (failure !== SESSION_ENDED)
        yield put({ type: 'LOAD_FAILED', payload, isRejected: isRejectedByServer(failure) });
      throw failure;
    }
    const hasFailed = yield select(({ loads }) => payload in loads.failed);
    if (hasFailed) yield put({ type: 'LOAD_SUCCEEDED', payload });
  };

/** For loading. A failure shows no message: the old data stays. Signing out cancels the workers. */
export const ignoreErrors = (table: Workers) =>
  wrapAll(table, (worker) => catchSilently(noteFailure(untilAccountLeft(worker))));

/**
 * For workers that belong to the device or change the account, such as signing in, switching and signing
 * out. A sign-out doesn't cancel them, and a failure shows no message.
 */
export const surviveSignOut = (table: Workers) => wrapAll(table, catchSilently);

type ActionOf<Key extends keyof Workers> = {
  [Each in Key]: Parameters<NonNullable<Workers[Each]>>[0];
}[Key];

/** `label` replaces the text of the error. */
export type FailureMessage = DelayedOptions & { label?: string };

/**
 * For changes that the user makes. A failure shows a message: `describe` adds to it or replaces it, and
 * null prevents it. Repeated taps are ignored, and signing out cancels the workers.
 */
export const alertErrors = <Key extends keyof Workers>(
  table: Pick<Workers, Key>,
  describe: (action: ActionOf<Key>, failure: any) => FailureMessage | null = () => ({}),
) => {
  const showFailure = (failure: unknown, action: ActionOf<Key>, sceneId?: string) => {
    const { message } = parsedError(failure);
    // Without a text, the session has ended: the user already sees a message about that.
    const described = message ? describe(action, failure) : null;
    if (!described) return;
    const { label = message, ...options } = described;
    showMessageDelayed('warning', label, { sceneId, ...options });
  };
  return skipRepeats(
    wrapAll(table, (worker) => catchErrors(untilAccountLeft(worker), showFailure)),
  );
};

/** Like `takeLatest` or `takeEvery`, but ignores an action that repeats one whose worker is running. */
function* takeIgnoringRepeats({ type, mode, worker }: Watcher): Generator<any, void, any> {
  const running = new Map<string, Task>();
  for (;;) {
    const action: Action = yield take(type);
    // JSON leaves out callbacks, which differ from tap to tap.
    const key = JSON.stringify(action);
    for (const [other, task] of running) if (!task.isRunning()) running.delete(other);
    if (running.has(key)) continue;
    if (mode === 'latest') yield cancel([...running.values()]);
    running.set(key, yield fork(worker, action));
  }
}

const watch = (watcher: Watcher) => {
  const { type, mode, worker } = watcher;
  if (watcher.isRepeatIgnored) return fork(takeIgnoringRepeats, watcher);
  return mode === 'every' ? takeEvery(type, worker) : takeLatest(type, worker);
};

function* watchAll(list: Watcher[]) {
  yield all(list.map(watch));
}

function* keepWatching(list: Watcher[]) {
  for (;;) {
    try {
      // `call`, not `fork`: errors of forked workers don't arrive here.
      yield call(watchAll, list);
      return;
    } catch (error) {
      if (__DEV__) console.warn('A worker didn’t catch an error. All workers restart.', error);
      yield delay(RESTART_DELAY);
    }
  }
}

type OpenStore = Pick<ReturnType<typeof openStore<object>>, 'store' | 'join'>;

/** Starts the workers of these modules, and adds the modules that the store doesn't have yet. */
export const attachModules = ({ store, join }: OpenStore, modules: readonly StoreModule[]) => {
  const saga = createSagaMiddleware();
  const passToWorkers = saga(store as MiddlewareAPI)((action) => action);
  saga.run(
    keepWatching,
    modules.flatMap((module) => module.sagas),
  );
  join(
    modules.filter(({ name }) => !(name in store.getState())),
    passToWorkers,
  );
};

export function createAppStore<const Modules extends readonly StoreModule[]>(modules: Modules) {
  const opened = openStore<StateOf<Modules>>(modules);
  attachModules(opened, modules);
  return opened.store;
}
