import { select } from 'redux-saga/effects';

type Worker = (action: any) => Generator<any, void, any>;

/** Only interpreters have a calendar. */
export const interpretersOnly = (worker: Worker): Worker =>
  function* (action) {
    if (yield select(({ user }) => user.isTranslator)) yield* worker(action);
  };
