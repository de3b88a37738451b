import { call, race } from 'redux-saga/effects';
import { take } from './effects';

/**
 * Works for an account, for as long as that is the one: a sign-out, a switch or somebody else's
 * sign-in ends it where it stands, or its steps would mix with what comes after.
 */
export function* untilLeft(steps: () => Generator<any, void, any>): Generator<any, void, any> {
  yield race([call(steps), take('ACCOUNT_LEFT')]);
}
