import { call } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import type { ServiceError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { put, settled, showMessage } from '../kit';
import { canSignIn } from '../session/tokens';
import { AuthService, type PasswordReset } from './service';

/** Closes a password screen. Users who aren't signed in go to the login. */
export const leavePasswordScreen = () => {
  const scene = Router.currentScene();
  if (scene !== 'forgotpassword' && scene !== 'resetpassword') return;
  if (AppStore.getState().user.isSignedIn) Router.pop();
  else Router.open('login');
};

/** Sends a password form, and closes it on success. */
function* sendForm(request: () => Promise<unknown>) {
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
  yield* sendForm(() => AuthService.forgotPassword(email));
}

export function* resetPassword({ payload }: { payload: PasswordReset }) {
  yield* sendForm(async () => {
    try {
      await AuthService.resetPassword(payload);
    } catch (failure) {
      // The response to an earlier attempt may have been lost. The mailed link works only once, so
      // check whether the new password is already valid.
      const signIn = await settled(canSignIn)(payload.email, payload.password);
      if (!signIn.ok || !signIn.data) throw failure;
    }
  });
}
