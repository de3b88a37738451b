import { select } from 'redux-saga/effects';

type Worker = (action: any) => Generator<any, void, any>;

/** For what only interpreters have, such as a calendar. */
export const interpretersOnly = (worker: Worker): Worker =>
  function* (action) {
    if (yield select(({ user }) => user.isTranslator)) yield* worker(action);
  };
