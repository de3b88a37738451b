import { delay } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { callTyped, cancelOnAccountChange, ignoreFailure, put, type Saga } from '../kit';
import { loadAllLists } from '../session/account';
import type { StoredUser, Tenant } from '../user/records';
import { finishStart } from './finishStart';

const RETRY_DELAY_MS = 300;

/**
 * Retries while the device's storage is unavailable: a notification can start the app on a
 * restarted iPhone that hasn't been unlocked yet.
 */
function* readCurrentAccount(): Saga<StoredUser | null> {
  for (;;) {
    const account = yield* callTyped(AccountStore.getUserDetails);
    if (!(account instanceof Error)) return account as StoredUser | null;
    yield delay(RETRY_DELAY_MS);
  }
}

function* restoreAccount() {
  yield put({ type: 'LANGUAGES_ON_INIT' });
  const account = yield* readCurrentAccount();
  if (!hasFields(account)) {
    yield* ignoreFailure(() => PushService.disabledPush());
    return;
  }
  // After a video meeting, the login screen can open although the user is still signed in. It
  // starts this saga, but there is nothing to restore.
  const { userDetails, isSignedIn } = AppStore.getState().user;
  if (userDetails?.id === account.id && isSignedIn) return;

  // Phones can lose their secure storage. Without a token, sign out: otherwise all lists would stay
  // empty without an error.
  const token = yield* callTyped(TokenStore.getUserToken);
  if (!(token instanceof Error) && !token.access_token) {
    yield put({ type: 'AUTH_ON_LOGOUT' });
    return;
  }

  const roleId = Number.parseInt(String(account.type), 10);
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* ignoreFailure(() => PushService.enabledPush(String(account.id), account.email));
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: account });
  const tenants = yield* callTyped(AccountStore.getUserTenants);
  if (hasFields(tenants)) yield put({ type: 'USER_SET_TENANTS', payload: tenants as Tenant[] });
  const tenant = yield* callTyped(AccountStore.getUserTenant);
  if (hasFields(tenant))
    yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenant as unknown as Tenant });
  yield put({ type: 'USER_GET_USER_DETAILS' });
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('User already logged in'));
  yield* ignoreFailure(() => CrashReporter.signIn(account));
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* loadAllLists({ notifications: false });
  // After an account switch, the open scenes show data of the previous account: close them.
  Router.reset('todaysDashboard');
  yield* finishStart(roleId);
}

export function* restoreSession() {
  yield* cancelOnAccountChange(restoreAccount);
}
