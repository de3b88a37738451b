import type { TakeableChannel } from '@redux-saga/core';
// oxlint-disable-next-line no-restricted-imports -- this file adds types to `put` and `take`
import * as effects from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { SESSION_ENDED } from '@/core/http/serviceError';
import { currentAccountId } from '@/core/http/session';

const { call, race } = effects;

export type Saga<Result = void> = Generator<any, Result, any>;

// With these types for `put` and `take`, a misspelt action doesn't compile.
export const put = effects.put as <Type extends ActionType>(
  action: Action<Type>,
) => effects.PutEffect<Action<Type>>;
export const take = effects.take as {
  (types: ActionType | ActionType[]): effects.TakeEffect;
  <Event>(channel: TakeableChannel<Event>): effects.ChannelTakeEffect<Event>;
};

/**
 * Like `call`, but with a typed result. Use it to read from the device's storage, which can return
 * an `Error` as a value: the compiler then makes sure that the value is checked.
 */
export function* callTyped<Args extends unknown[], Result>(
  operation: (...args: Args) => Promise<Result>,
  ...args: Args
): Saga<Result> {
  return yield call(operation, ...args);
}

/** How many running sagas need each spinner. */
const sagaCounts = new Map<ActionType, number>();

export const clearSpinner = (setSpinner: ActionType) => {
  if (!sagaCounts.get(setSpinner)) AppStore.dispatch({ type: setSpinner, payload: false });
};

/**
 * Shows a spinner until the steps have ended, even if they fail. `setSpinner` is the action that
 * shows and hides the spinner.
 */
export function* withSpinner<Result>(
  setSpinner: ActionType,
  steps: Saga<Result> | (() => Saga<Result>),
): Saga<Result> {
  const changeCount = (change: number) =>
    sagaCounts.set(setSpinner, (sagaCounts.get(setSpinner) ?? 0) + change);
  changeCount(1);
  AppStore.dispatch({ type: setSpinner, payload: true });
  try {
    return yield* typeof steps === 'function' ? steps() : steps;
  } finally {
    changeCount(-1);
    // Don't yield an effect such as `put` here: after a cancellation, the calling saga would
    // continue instead of stopping.
    clearSpinner(setSpinner);
  }
}

/**
 * Sends a request for the current account. If the account changes before the response arrives, the
 * response is dropped: it must not appear in the next account.
 */
export function* fetchForAccount<Args extends unknown[], Data>(
  request: (...args: Args) => Promise<Data>,
  ...args: Args
): Saga<Data> {
  const id = yield call(currentAccountId);
  const data: Data = yield call(request, ...args);
  if (id === undefined || id !== (yield call(currentAccountId))) throw SESSION_ENDED;
  return data;
}

export const fetchWithSpinner = <Args extends unknown[], Data>(
  setSpinner: ActionType,
  request: (...args: Args) => Promise<Data>,
  ...args: Args
) => withSpinner(setSpinner, fetchForAccount(request, ...args));

export function* cancelOnAccountChange(steps: () => Saga) {
  yield race([call(steps), take('ACCOUNT_LEFT')]);
}

/** Recognises responses that arrive out of order: an older one must not replace a newer one. */
export const createStaleGuard = () => {
  let lastStarted = 0;
  let lastAccepted = 0;
  return {
    /**
     * Call this before a request, and the returned function when the response arrives: it returns
     * false if the response is out of date.
     */
    start() {
      const request = ++lastStarted;
      return () => {
        if (request <= lastAccepted) return false;
        lastAccepted = request;
        return true;
      };
    },
    /**
     * Ignores the responses of running requests. Call it after saving a change, which these
     * responses may not contain yet.
     */
    invalidate: () => void (lastAccepted = lastStarted),
  };
};

/** Runs a step whose failure doesn't matter, such as registering for push notifications. */
export function* ignoreFailure(step: () => unknown) {
  try {
    yield call(step);
  } catch {}
}

export const interpretersOnly = <Action>(saga: (action: Action) => Saga) =>
  function* (action: Action) {
    if (AppStore.getState().user.isTranslator) yield* saga(action);
  };
