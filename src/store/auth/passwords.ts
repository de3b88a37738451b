import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import type { ServiceError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { put, settled, showMessage } from '../kit';
import { canSignIn } from '../user/registration';
import { AuthService, type PasswordReset } from './service';

/** Back to where one signs in. Over what somebody does who is signed in, it only closes. */
export const leavePasswordScreen = () => {
  const scene = Router.currentScene();
  if (scene !== 'forgotpassword' && scene !== 'resetpassword') return;
  if (AppStore.getState().user.isSignedIn) Router.pop();
  else Router.open('login');
};

/** Sends a password form; on failure it stays as typed, under the reason. */
function* send(request: () => Promise<unknown>) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    yield call(request);
    showToast(get('SUCCESS'));
    leavePasswordScreen();
  } catch (error) {
    showMessage('warning', (error as ServiceError).message);
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}

export function* forgotPassword({ email }: { email: string }) {
  yield* send(() => AuthService.forgotPassword(email));
}

export function* resetPassword({ payload }: { payload: PasswordReset }) {
  yield* send(async () => {
    try {
      await AuthService.resetPassword(payload);
    } catch (failure) {
      // Where only the answer was lost the link is spent, and would be refused for good.
      const isInForce = await settled(canSignIn)(payload.email, payload.password);
      if (!isInForce.ok || !isInForce.answer) throw failure;
    }
  });
}
