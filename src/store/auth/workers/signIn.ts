import { call, put } from 'redux-saga/effects';
import { PushService } from '@/core/pushService';
import { AccountStore } from '@/core/storage';
import { get } from '@/i18n';
import { showOutcome } from '../../outcomes';
import type { Id, User } from '../../user/records';
import { firstLoads } from '../firstLoads';
import { AuthService, type SignInRequest } from '../services';
import { attempt } from './attempt';
import { completeSignIn } from './completeSignIn';
import { leaveAccount } from './leaveAccount';
import { signInFailure } from './signInFailure';

/** Gives the device back to the account that made room for one which could not be signed in. */
function* goBackTo(id: Id) {
  yield call(AccountStore.login, id);
  const { email } = yield call(AccountStore.getUserDetails);
  yield* attempt(() => PushService.enabledPush(String(id), email));
  yield* firstLoads();
  yield put({ type: 'SOCKETIO_INIT' });
}

export function* signIn({ payload, goBack }: { payload: SignInRequest; goBack?: Id }) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    let user: User;
    try {
      ({ user } = yield call(AuthService.login, payload));
    } catch (failure) {
      yield put({ type: 'AUTH_SET_IS_FAIL', value: true });
      yield put({ type: 'AUTH_SET_IS_SUCCESS', value: false });
      yield put({ type: 'AUTH_SET_LOADING', value: false });
      if (goBack !== undefined) yield* attempt(() => goBackTo(goBack));
      showOutcome('danger', get(signInFailure(failure as { status?: number } | undefined)));
      return;
    }
    // Somebody may be signed in still, and two accounts must never be current.
    yield* leaveAccount();
    yield* completeSignIn(user);
  } catch {
    // Signed in, but the device could not keep the account.
    showOutcome('danger', get('SOMETHING_WENT_WRONG'));
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}
