import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { callTyped, ignoreFailure, put } from '../kit';
import { clearAccountData } from '../session/account';

/** Runs all steps even if some fail, so that no data of the account is left on the device. */
export function* signOut() {
  yield* ignoreFailure(() => PushService.disabledPush());
  yield put({ type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR' });
  // Use the stored account: during an account switch, the state still contains the previous one.
  const current = yield* callTyped(AccountStore.getUserDetails);
  const { userDetails } = AppStore.getState().user;
  const id = (hasFields(current) ? current.id : userDetails?.id)!;
  yield* ignoreFailure(() => AccountStore.logout(id));
  // Delete the token: the server still accepts it, so the next user of the device could sign in
  // with it.
  yield* ignoreFailure(() => TokenStore.removeUserToken(id));
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  // Keep a login screen that is already open: a new one would restore the session. If the device
  // couldn't store the sign-out, that would sign out again, in an endless loop.
  if (Router.currentScene() !== 'login') Router.replace('login');
  yield put({ type: 'USER_LOGOUT' });
}
