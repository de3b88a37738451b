import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';

/** Shows one of the module's spinners for as long as the steps take, however they end. */
export function* busy<Result>(
  flag: ActionType,
  steps: Generator<any, Result, any>,
): Generator<any, Result, any> {
  // No effects: a generator that yields while it is being cancelled lets its caller go on.
  const show = (payload: boolean) => AppStore.dispatch({ type: flag, payload });
  show(true);
  try {
    return yield* steps;
  } finally {
    show(false);
  }
}
