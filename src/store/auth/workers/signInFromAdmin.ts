import { call } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { readable } from '@/core/http/serviceError';
import { closeLoadingScreen, openLoadingScreen } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { User } from '../../user/records';
import { profiles } from '../../session/profiles';
import { attempt } from '../../kit/attempt';
import { completeSignIn } from './completeSignIn';

/** Any page can hold such a link: whoever is signed in isn't to become somebody else unasked. */
const isWanted = async ({ id, name, email }: User) => {
  const current = readable(await AccountStore.getUserDetails());
  if (!hasFields(current) || current.id === id) return true;
  return new Promise<boolean>((answer) =>
    showAlert(`${get('CHANGE_USER')}?`, `${name} (${email})`, [
      { text: get('NO'), style: 'cancel', onPress: () => answer(false) },
      { text: get('YES'), onPress: () => answer(true) },
    ]),
  );
};

/** Signs in with the access token that the agency's admin app handed over in a link. */
export function* signInFromAdmin({ payload }: { payload: string }): Generator<any, void, any> {
  yield* attempt(() => CrashReporter.logScreenWithAction('Login as from Admin app'));
  openLoadingScreen();
  try {
    const { user } = yield call(profiles.userByToken, payload);
    if (!(yield call(isWanted, user))) return;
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
