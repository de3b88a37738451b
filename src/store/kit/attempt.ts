import { call } from 'redux-saga/effects';

/** Runs a step whose failure must not keep the next ones from running. */
export function* attempt(step: () => unknown) {
  try {
    yield call(step);
  } catch {
    // Push and crash reports serve the session; it doesn't depend on them.
  }
}
