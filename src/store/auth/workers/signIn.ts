import { CANCEL } from 'redux-saga';
import { call, race } from 'redux-saga/effects';
import { get } from '@/i18n';
import { put, take } from '../../kit';
import { showOutcome, showOutcomeSoon } from '../../kit/outcomes';
import type { User } from '../../user/records';
import { AuthService, type SignInRequest } from '../services';
import { completeSignIn } from './completeSignIn';
import { signInFailure } from './signInFailure';

/** Ends with the worker that waits for it: nobody would use the token that still came. */
const login = (request: SignInRequest) => {
  const leaving = new AbortController();
  const answer = AuthService.login(request, leaving.signal);
  return Object.assign(answer, { [CANCEL]: () => leaving.abort() });
};

export function* signIn({ payload }: { payload: SignInRequest }) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    let user: User;
    try {
      const [answer] = yield race([call(login, payload), take('AUTH_RESET_STATES')]);
      // The form was left before the answer: nobody wants to be taken to another account then.
      if (!answer) return;
      ({ user } = answer);
    } catch (failure) {
      yield put({ type: 'AUTH_SET_IS_FAIL', value: true });
      yield put({ type: 'AUTH_SET_IS_SUCCESS', value: false });
      yield put({ type: 'AUTH_SET_LOADING', value: false });
      showOutcome('danger', signInFailure(failure as Parameters<typeof signInFailure>[0]));
      return;
    }
    yield* completeSignIn(user);
  } catch {
    // Signed in, but the device could not keep the account.
    showOutcomeSoon('danger', get('SOMETHING_WENT_WRONG'));
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}
