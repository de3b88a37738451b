/*
 * Both password workers wrap their AuthService call in a function and hand it to `send`, which
 * turns the loading flag on, waits for the answer, and then either leaves the screen or shows the
 * reason.
 */
import { call } from 'redux-saga/effects';
import type { ServiceError } from '@/core/http/serviceError';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { put } from '../../kit';
import { showOutcome } from '../../kit/outcomes';
import { leavePasswordScreen } from '../leavePasswordScreen';
import { AuthService, type PasswordReset } from '../services';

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
    // Runs after success, failure and cancellation alike, so the flag can't stay on.
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}

export function* forgotPassword({ email }: { email: string }) {
  yield* send(() => AuthService.forgotPassword(email));
}

export function* resetPassword({ payload }: { payload: PasswordReset }) {
  yield* send(() => AuthService.resetPassword(payload));
}
