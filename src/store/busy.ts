import { put } from 'redux-saga/effects';
import type { ActionType } from '@/core/actionTypes';

/** Shows one of the module's spinners for as long as the steps take, however they end. */
export function* busy<Result>(
  flag: ActionType,
  steps: Generator<any, Result, any>,
): Generator<any, Result, any> {
  yield put({ type: flag, payload: true });
  try {
    return yield* steps;
  } finally {
    yield put({ type: flag, payload: false });
  }
}
