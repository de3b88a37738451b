import type { TakeableChannel } from '@redux-saga/core';
// oxlint-disable-next-line no-restricted-imports
import * as effects from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { currentAccountId } from '@/core/http/guardedRequest';
import { SESSION_ENDED } from '@/core/http/serviceError';

const { call, race } = effects;

/** The return type of a saga. `Result` is the type after `return`. */
export type Saga<Result = void> = Generator<any, Result, any>;

// `put` and `take` of redux-saga, but typed: a misspelt action doesn't compile.
export const put = effects.put as <Type extends ActionType>(
  action: Action<Type>,
) => effects.PutEffect<Action<Type>>;
export const take = effects.take as {
  (types: ActionType | ActionType[]): effects.TakeEffect;
  <Event>(channel: TakeableChannel<Event>): effects.ChannelTakeEffect<Event>;
};

/**
 * Like `call`, but with a typed result. Use it to read from the device: some lookups return an
 * error as a value, and the compiler then makes sure that it is checked.
 */
export function* callTyped<Args extends unknown[], Result>(
  operation: (...args: Args) => Promise<Result>,
  ...args: Args
): Saga<Result> {
  return yield call(operation, ...args);
}

/** The number of running sagas by spinner. */
const running = new Map<ActionType, number>();

/** Hides a spinner unless another saga still uses it. */
export const clearSpinner = (flag: ActionType) => {
  if (!running.get(flag)) AppStore.dispatch({ type: flag, payload: false });
};

/**
 * Shows a spinner until the steps have ended, even if they fail. `flag` is the action that shows
 * and hides it.
 */
export function* withSpinner<Result>(
  flag: ActionType,
  steps: Saga<Result> | (() => Saga<Result>),
): Saga<Result> {
  const count = (change: number) => running.set(flag, (running.get(flag) ?? 0) + change);
  // Use `dispatch` instead of `put`: if a cancelled generator yields in `finally`, its caller
  // continues.
  count(1);
  AppStore.dispatch({ type: flag, payload: true });
  try {
    return yield* typeof steps === 'function' ? steps() : steps;
  } finally {
    count(-1);
    clearSpinner(flag);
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

/** Like `fetchForAccount`, but shows a spinner while the request is running. */
export const fetchWithSpinner = <Args extends unknown[], Data>(
  flag: ActionType,
  request: (...args: Args) => Promise<Data>,
  ...args: Args
) => withSpinner(flag, fetchForAccount(request, ...args));

/** Cancels the steps when the user signs out or switches to another account. */
export function* cancelOnAccountChange(steps: () => Saga) {
  yield race([call(steps), take('ACCOUNT_LEFT')]);
}

/** Ignores responses that arrive out of order: an older one must not replace a newer one. */
export const createStaleGuard = () => {
  let lastStarted = 0;
  let lastAccepted = 0;
  return {
    /** Call it before a request. The returned function tells whether to use the response. */
    start() {
      const number = ++lastStarted;
      return () => {
        if (number <= lastAccepted) return false;
        lastAccepted = number;
        return true;
      };
    },
    /**
     * Call it after saving a change. The responses of running requests may not contain the change
     * yet, so they are ignored.
     */
    invalidate: () => void (lastAccepted = lastStarted),
  };
};

/** Runs a step that a session can do without, such as registering for push notifications. */
export function* ignoreFailure(step: () => unknown) {
  try {
    yield call(step);
  } catch {
    // Ignore the error: the session can do without this step.
  }
}

/** Runs the saga only if the user is an interpreter. */
export const interpretersOnly = <Action>(saga: (action: Action) => Saga) =>
  function* (action: Action) {
    if (AppStore.getState().user.isTranslator) yield* saga(action);
  };
