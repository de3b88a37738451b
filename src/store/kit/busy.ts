import type { Effect } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';

/** How many workers each spinner stands for. */
const running = new Map<ActionType, number>();

/** Takes the spinner away, unless somebody still works behind it. */
export const settle = (flag: ActionType) => {
  if (!running.get(flag)) AppStore.dispatch({ type: flag, payload: false });
};

type Steps<Result> = Generator<any, Result, any>;

/** Shows one of the module's spinners for as long as the steps or the effect take, however they end. */
export function busy<Result>(flag: ActionType, steps: Steps<Result>): Steps<Result>;
export function busy(flag: ActionType, effect: Effect): Steps<any>;
export function* busy(flag: ActionType, work: Steps<unknown> | Effect): Steps<unknown> {
  const count = (change: number) => running.set(flag, (running.get(flag) ?? 0) + change);
  // No effects: a generator that yields while it is being cancelled lets its caller go on.
  count(1);
  AppStore.dispatch({ type: flag, payload: true });
  try {
    return 'next' in work ? yield* work : yield work;
  } finally {
    count(-1);
    settle(flag);
  }
}
