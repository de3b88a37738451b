import type { MiddlewareAPI } from 'redux';
import createSagaMiddleware, { type Task } from '@redux-saga/core';
import { all, call, cancel, delay, fork, select } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { parsedError, SESSION_ENDED } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { put, take, cancelOnAccountChange, type Saga } from './effects';
import { type DelayedOptions, showMessageDelayed } from './messages';
import { openStore, type StateOf, type StoreModule, type Watcher, type Worker } from './store';
import { isRejectedByServer } from './requests';

/** Milliseconds until the workers restart after an error that one of them didn't catch. */
const RESTART_DELAY = 2000;

/**
 * Workers by action type. A newer action cancels the running worker; with the key "TYPE.every", both
 * run.
 */
export type Workers = {
  [Type in ActionType as Type | `${Type}.every`]?: (action: Action<Type>) => Saga;
};

const watchers = (table: Workers, wrap: (worker: Worker) => Worker): Watcher[] =>
  Object.entries(table).map(([key, worker]) => {
    const [type, mode] = key.split('.');
    return {
      type: type as ActionType,
      worker: wrap(worker as Worker),
      isParallel: mode === 'every',
    };
  });

const catchErrors = (
  worker: Worker,
  onFailure: (failure: unknown, action: any, sceneId?: string) => void = () => {},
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
  watchers(table, (worker) => catchErrors(noteFailure(untilAccountLeft(worker))));

/**
 * For workers that belong to the device or change the account, such as signing in, switching and signing
 * out. A sign-out doesn't cancel them, and a failure shows no message.
 */
export const surviveSignOut = (table: Workers) => watchers(table, (worker) => catchErrors(worker));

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
  const list = watchers(table, (worker) => catchErrors(untilAccountLeft(worker), showFailure));
  return list.map((watcher): Watcher => ({ ...watcher, isRepeatIgnored: true }));
};

function* watch(watcher: Watcher) {
  const { type, worker, isParallel, isRepeatIgnored } = watcher;
  let running: { key: string; task: Task }[] = [];
  for (;;) {
    const action: Action = yield take(type);
    running = running.filter(({ task }) => task.isRunning());
    // JSON leaves out callbacks, which differ from tap to tap.
    const key = isRepeatIgnored ? JSON.stringify(action) : '';
    if (isRepeatIgnored && running.some((each) => each.key === key)) continue;
    if (!isParallel) yield cancel(running.map(({ task }) => task));
    running.push({ key, task: yield fork(worker, action) });
  }
}

function* watchAll(list: Watcher[]) {
  yield all(list.map((watcher) => fork(watch, watcher)));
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
