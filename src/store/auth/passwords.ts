import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import type { ServiceError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { put, settled, showOutcome } from '../kit';
import { canSignIn } from '../user/registration';
import { AuthService, type PasswordReset } from './service';

/**
 * Back to where one signs in. Whoever is signed in already came here while adding an account, or by
 * the mailed link, and would find a login screen without a way on.
 */
export const leavePasswordScreen = () => {
  const scene = Router.currentScene();
  if (scene !== 'forgotpassword' && scene !== 'resetpassword') return;
  if (!AppStore.getState().user.isSignedIn) Router.pop();
  else Router.open(scene === 'resetpassword' ? 'todaysDashboard' : 'addAccount');
};

/** Sends a password form; on failure it stays as typed, under the reason. */
function* send(request: () => Promise<unknown>) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    yield call(request);
    showToast(get('SUCCESS'));
    leavePasswordScreen();
  } catch (error) {
    showOutcome('warning', (error as ServiceError).message);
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
