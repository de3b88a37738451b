import { call } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { closeLoadingScreen, openLoadingScreen } from '@/core/router';
import { TokenStore } from '@/core/storage';
import { UserService } from '../../user/services';
import { attempt } from '../../kit/attempt';
import { completeSignIn } from './completeSignIn';

/** Signs in with the access token that the agency's admin app handed over in a link. */
export function* signInFromAdmin({ payload }: { payload: string }) {
  yield* attempt(() => CrashReporter.logScreenWithAction('Login as from Admin app'));
  openLoadingScreen();
  try {
    const { user } = yield call(UserService.userByToken, payload);
    yield call(TokenStore.setUserToken, {
      id: user.id,
      access_token: payload,
      expires_in: 0,
      refresh_token: '',
      token_type: 'Bearer',
    });
    yield* completeSignIn(user);
  } catch {
    // The link is old or not meant for this back-end: the app stays as it was.
  } finally {
    closeLoadingScreen();
  }
}
