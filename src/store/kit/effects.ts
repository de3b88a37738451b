import type { TakeableChannel } from '@redux-saga/core';
// oxlint-disable-next-line no-restricted-imports
import * as effects from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore, type Action } from '@/core/appStore';
import { currentAccountId } from '@/core/http/guardedRequest';
import { SESSION_ENDED } from '@/core/http/serviceError';

type Effect = effects.Effect;
const { call, race, select } = effects;

// As redux-saga's own, but a misspelt action doesn't compile.
export const put = effects.put as <Type extends ActionType>(
  action: Action<Type>,
) => effects.PutEffect<Action<Type>>;
export const take = effects.take as {
  (types: ActionType | ActionType[]): effects.TakeEffect;
  <Event>(channel: TakeableChannel<Event>): effects.ChannelTakeEffect<Event>;
};

/**
 * What the device keeps. `yield call` gives it untyped, and a look-up that failed, which answers with
 * an error, would pass for a record or for none.
 */
export function* callTyped<Args extends unknown[], Found>(
  lookup: (...args: Args) => Promise<Found>,
  ...args: Args
): Generator<any, Found, any> {
  return yield call(lookup, ...args);
}

type Steps<Result> = Generator<any, Result, any>;

/** How many workers each spinner stands for. */
const running = new Map<ActionType, number>();

/** Takes the spinner away, unless somebody still works behind it. */
export const clearSpinner = (flag: ActionType) => {
  if (!running.get(flag)) AppStore.dispatch({ type: flag, payload: false });
};

/** Shows one of the module's spinners for as long as the steps or the effect take, however they end. */
export function withSpinner<Result>(flag: ActionType, steps: Steps<Result>): Steps<Result>;
export function withSpinner(flag: ActionType, effect: Effect): Steps<any>;
export function* withSpinner(flag: ActionType, work: Steps<unknown> | Effect): Steps<unknown> {
  const count = (change: number) => running.set(flag, (running.get(flag) ?? 0) + change);
  // No effects: a generator that yields while it is being cancelled lets its caller go on.
  count(1);
  AppStore.dispatch({ type: flag, payload: true });
  try {
    return 'next' in work ? yield* work : yield work;
  } finally {
    count(-1);
    clearSpinner(flag);
  }
}

/**
 * Asks for something that belongs to the current account. When another has taken its place before
 * the answer comes, or none, the answer is dropped: it would mix two people, or sign one in again.
 */
export function* fetchForAccount<Args extends unknown[], Answer>(
  request: (...args: Args) => Promise<Answer>,
  ...args: Args
): Generator<any, Answer, any> {
  const id = yield call(currentAccountId);
  // Nobody waits for it any longer than that, or its spinner would cover the next account's screens.
  const [answer, left] = yield race([call(request, ...args), take('ACCOUNT_LEFT')]);
  if (left || id === undefined || id !== (yield call(currentAccountId))) throw SESSION_ENDED;
  return answer as Answer;
}

/** Asks for something of the current account's, and shows one of the module's spinners meanwhile. */
export const fetchWithSpinner = <Args extends unknown[], Answer>(
  flag: ActionType,
  request: (...args: Args) => Promise<Answer>,
  ...args: Args
) => withSpinner(flag, fetchForAccount(request, ...args));

/**
 * Works for an account, for as long as that is the one: a sign-out, a switch or somebody else's
 * sign-in ends it where it stands, or its steps would mix with what comes after.
 */
export function* cancelOnAccountChange(
  steps: () => Generator<any, void, any>,
): Generator<any, void, any> {
  yield race([call(steps), take('ACCOUNT_LEFT')]);
}

/**
 * For what is loaded from many places, whose answers may come in another order than they were asked for:
 * an older one would undo what the screens show by now.
 */
export const createStaleGuard = () => {
  let asked = 0;
  let shown = 0;
  return {
    /** Begins a load, and gives what tells at its end whether it still brings news. */
    start() {
      const turn = ++asked;
      return () => {
        if (turn <= shown) return false;
        shown = turn;
        return true;
      };
    },
    /** Whatever has been asked for by now knows nothing of a change that was just saved. */
    invalidate: () => void (shown = asked),
  };
};

/** Runs a step whose failure must not keep the next ones from running. */
export function* ignoreFailure(step: () => unknown) {
  try {
    yield call(step);
  } catch {
    // Push and crash reports serve the session; it doesn't depend on them.
  }
}

/** For what only interpreters have, such as a calendar. */
export const interpretersOnly = <Sent>(worker: (action: Sent) => Generator<any, void, any>) =>
  function* (action: Sent): Generator<any, void, any> {
    if (yield select(({ user }) => user.isTranslator)) yield* worker(action);
  };
