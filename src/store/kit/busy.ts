import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';

/** How many workers each spinner stands for. */
const running = new Map<ActionType, number>();

/** Takes the spinner away, unless somebody still works behind it. */
export const settle = (flag: ActionType) => {
  if (!running.get(flag)) AppStore.dispatch({ type: flag, payload: false });
};

/** Shows one of the module's spinners for as long as the steps take, however they end. */
export function* busy<Result>(
  flag: ActionType,
  steps: Generator<any, Result, any>,
): Generator<any, Result, any> {
  const count = (change: number) => running.set(flag, (running.get(flag) ?? 0) + change);
  // No effects: a generator that yields while it is being cancelled lets its caller go on.
  count(1);
  AppStore.dispatch({ type: flag, payload: true });
  try {
    return yield* steps;
  } finally {
    count(-1);
    settle(flag);
  }
}
