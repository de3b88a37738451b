import { select } from 'redux-saga/effects';

/** For what only interpreters have, such as a calendar. */
export const interpretersOnly = <Sent>(worker: (action: Sent) => Generator<any, void, any>) =>
  function* (action: Sent): Generator<any, void, any> {
    if (yield select(({ user }) => user.isTranslator)) yield* worker(action);
  };
