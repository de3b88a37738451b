import createSagaMiddleware, { type Task } from '@redux-saga/core';
import { all, call, cancel, delay, fork, select } from '@redux-saga/core/effects';
import type { MiddlewareAPI } from 'redux';
import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { parsedError, SESSION_ENDED } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { cancelOnAccountChange, put, take, type Saga } from './effects';
import { showMessageDelayed, type DelayedOptions } from './messages';
import { isRejectedByServer } from './requests';
import {
  createLazyStore,
  type ActionSaga,
  type StateOf,
  type StoreModule,
  type Watcher,
} from './store';

const RESTART_DELAY_MS = 2000;

type SagaOf<SentAction> = ((action: SentAction) => Saga) & { isParallel?: boolean };

/** Sagas by action type. A newer action cancels the running saga, except for `inParallel`. */
export type Sagas = { [Type in ActionType]?: SagaOf<Action<Type>> };

/** Like `takeEvery`: a new action doesn't cancel the running saga. */
export const inParallel = <SentAction>(saga: (action: SentAction) => Saga): SagaOf<SentAction> =>
  Object.assign((action: SentAction) => saga(action), { isParallel: true });

const createWatchers = (table: Sagas, wrap: (saga: ActionSaga) => ActionSaga): Watcher[] =>
  Object.entries(table).map(([type, saga]) => ({
    type: type as ActionType,
    saga: wrap(saga as ActionSaga),
    isParallel: !!saga.isParallel,
  }));

const catchErrors = (
  saga: ActionSaga,
  onFailure: (failure: unknown, action: any, sceneId?: string) => void = () => {},
): ActionSaga =>
  function* (action) {
    const sceneId = Router.sceneId();
    try {
      yield* saga(action);
    } catch (failure) {
      // Report a TypeError: it is a bug in the app, not a failed request.
      if (failure instanceof TypeError) CrashReporter.recordError(failure);
      onFailure(failure, action, sceneId);
    }
  };

const untilAccountLeft =
  (saga: ActionSaga): ActionSaga =>
  (action) =>
    cancelOnAccountChange(() => saga(action));

const storeLoadFailure = (saga: ActionSaga): ActionSaga =>
  function* (action) {
    const type: ActionType = action.type;
    try {
      yield* saga(action);
    } catch (failure) {
      if (failure !== SESSION_ENDED)
        yield put({ type: 'LOAD_FAILED', payload: type, isRejected: isRejectedByServer(failure) });
      throw failure;
    }
    const hasFailed = yield select(({ loads }) => type in loads.failed);
    if (hasFailed) yield put({ type: 'LOAD_SUCCEEDED', payload: type });
  };

/** For sagas that load data. A failure shows no message, and signing out cancels the sagas. */
export const ignoreErrors = (table: Sagas) =>
  createWatchers(table, (saga) => catchErrors(storeLoadFailure(untilAccountLeft(saga))));

/**
 * For sagas that don't depend on the signed-in user, or that sign users in and out. A failure shows
 * no message, and signing out doesn't cancel the sagas.
 */
export const surviveSignOut = (table: Sagas) => createWatchers(table, (saga) => catchErrors(saga));

type ActionOf<Key extends keyof Sagas> = {
  [Each in Key]: Parameters<NonNullable<Sagas[Each]>>[0];
}[Key];

/** `label` is shown instead of the error's own text. */
export type FailureMessage = DelayedOptions & { label?: string };

/**
 * For sagas that save the user's changes. Ignores repeated taps, and cancels the sagas when the
 * user signs out. If a saga fails, shows a message with the options that `describe` returns, unless
 * `describe` returns null.
 */
export const alertErrors = <Key extends keyof Sagas>(
  table: Pick<Sagas, Key>,
  describe: (action: ActionOf<Key>, failure: any) => FailureMessage | null = () => ({}),
) => {
  const showFailure = (failure: unknown, action: ActionOf<Key>, sceneId?: string) => {
    const { message } = parsedError(failure);
    // The error `SESSION_ENDED` has no message, because the user has already been informed.
    const failureMessage = message ? describe(action, failure) : null;
    if (!failureMessage) return;
    const { label = message, ...options } = failureMessage;
    showMessageDelayed('warning', label, { sceneId, ...options });
  };
  const watchers = createWatchers(table, (saga) =>
    catchErrors(untilAccountLeft(saga), showFailure),
  );
  return watchers.map((watcher): Watcher => ({ ...watcher, isRepeatIgnored: true }));
};

function* watch(watcher: Watcher) {
  const { type, saga, isParallel, isRepeatIgnored } = watcher;
  let running: { key: string; task: Task }[] = [];
  for (;;) {
    const action: Action = yield take(type);
    running = running.filter(({ task }) => task.isRunning());
    // Compare actions as JSON: it leaves out callbacks, which differ from tap to tap.
    const key = isRepeatIgnored ? JSON.stringify(action) : '';
    if (isRepeatIgnored && running.some((each) => each.key === key)) continue;
    if (!isParallel) yield cancel(running.map(({ task }) => task));
    running.push({ key, task: yield fork(saga, action) });
  }
}

function* watchAll(watchers: Watcher[]) {
  yield all(watchers.map((watcher) => fork(watch, watcher)));
}

function* keepWatching(watchers: Watcher[]) {
  for (;;) {
    try {
      // `call`, not `fork`: errors of forked sagas don't arrive here.
      yield call(watchAll, watchers);
      return;
    } catch (error) {
      if (__DEV__) console.warn('A saga didn’t catch an error. All sagas restart.', error);
      yield delay(RESTART_DELAY_MS);
    }
  }
}

type LazyStore = Pick<ReturnType<typeof createLazyStore<object>>, 'store' | 'join'>;

/** Starts the sagas of these modules, and adds the modules that the store doesn't have yet. */
export const attachModules = ({ store, join }: LazyStore, modules: readonly StoreModule[]) => {
  const middleware = createSagaMiddleware();
  const passToSagas = middleware(store as MiddlewareAPI)((action) => action);
  middleware.run(
    keepWatching,
    modules.flatMap((module) => module.sagas),
  );
  join(
    modules.filter(({ name }) => !(name in store.getState())),
    passToSagas,
  );
};

export function createAppStore<const Modules extends readonly StoreModule[]>(modules: Modules) {
  const opened = createLazyStore<StateOf<Modules>>(modules);
  attachModules(opened, modules);
  return opened.store;
}
