import { call, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/api';
import { ApiEndpoints } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { getCurrentLanguage } from '@/i18n';
import {
  callTyped,
  ignoreErrors,
  ignoreFailure,
  put,
  settled,
  surviveSignOut,
  take,
  withSpinner,
  withTimeout,
  type Saga,
} from '../kit';
import { clearAccountData, deactivateAccount, loadAllLists } from '../session/account';
import { preferredLanguage, storedLanguage, storeLanguage } from './language';
import { photoOf } from './picture';
import type { Id, StoredUser, Tenant, User } from './records';

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_ALL_USERS: { payload: StoredUser[] };
    USER_ACTIVATE_USER: { payload: Id };
    USER_REMOVE_USER: { payload: Id };
    USER_ADD_USER: { payload: { email: string; password: string } };
    USER_SET_USER_DETAILS: { userDetails: User };
    USER_SET_TENANTS: { payload: Tenant[] };
    USER_SET_TENANT: { payload: Tenant };
    USER_ON_SELECT_TENANT: { payload: Tenant };
    USER_SET_PREFERRED_LANGUAGE: { payload: string };
  }
}

function* switchTo(id: Id) {
  yield* deactivateAccount();
  yield call(AccountStore.login, id);
  const account = throwIfError(yield* callTyped(AccountStore.getUserDetails)) as StoredUser;
  yield* ignoreFailure(() => PushService.enabledPush(String(account.id), account.email));
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: account });
  yield put({ type: 'GET_FEEDBACKS' });
  yield put({ type: 'AUTH_ON_INIT' });
  yield put({ type: 'GET_NOTIFICATIONS' });
}

/** If the server doesn't respond in this time, the account's token counts as valid. */
const TOKEN_CHECK_TIMEOUT_MS = 3000;

/**
 * Whether the token of an account is missing or expired. Switching to such an account would also
 * sign out the current one.
 */
const hasExpired = async (id: Id) => {
  const token = (await TokenStore.getAllUserTokens()).find((each) => each.id === id);
  if (!token?.access_token) return true;
  const headers = await authHeaders(token);
  const response = await settled(HttpClient.get)(ApiEndpoints.profile, { headers });
  return !response.ok && response.failure.status === 401;
};

function* activateAccount(id: Id) {
  const account = yield* callTyped(AccountStore.getUserById, id);
  if (!hasFields(account)) return;
  const { isActive, isLogout, username, email } = account;
  const needsPassword =
    !isActive &&
    (isLogout || (yield call(() => withTimeout(TOKEN_CHECK_TIMEOUT_MS, hasExpired(id)))));
  if (needsPassword) Router.open('addAccount', { email: username || email || undefined });
  else yield* switchTo(id);
}

const switchingSagas = surviveSignOut({
  *USER_GET_ALL_USERS() {
    const payload = yield call(AccountStore.getAllUsers);
    yield put({ type: 'USER_SET_ALL_USERS', payload });
  },

  *USER_ACTIVATE_USER({ payload: id }) {
    // If the user signs out during the switch to another account, cancel the switch.
    const activation = () => withSpinner('USER_SET_LOADING', activateAccount(id));
    yield race([call(activation), take('AUTH_ON_LOGOUT')]);
  },

  *USER_REMOVE_USER({ payload: id }) {
    const current = yield* callTyped(AccountStore.getUserDetails);
    if (hasFields(current) && current.id === id) {
      // Sign out first: the sign-out needs the stored account to delete its push registration,
      // calendar entries and lists.
      yield put({ type: 'AUTH_ON_LOGOUT' });
      yield take('USER_LOGOUT');
    }
    yield call(TokenStore.removeUserToken, id);
    yield call(AccountStore.removeUser, id);
    yield put({ type: 'USER_GET_ALL_USERS' });
  },

  /**
   * Keeps the current account until the new one has signed in, because the password can be wrong.
   */
  *USER_ADD_USER({ payload }) {
    yield put({ type: 'AUTH_ON_LOGIN', payload });
  },
});

function* isTenantChange({ id, userSelected }: Tenant): Saga<boolean> {
  const stored = yield* callTyped(AccountStore.getUserTenant);
  if (hasFields(stored)) return id !== Number(stored.id);
  // After a sign-in, no tenant is stored yet, and the app sets one itself. Only a different tenant
  // that the user selects counts as a change.
  return !!userSelected && id !== Number(AppStore.getState().user.tenant.id);
}

const userId = () => AppStore.getState().user.userDetails!.id;

const storageSagas = surviveSignOut({
  *USER_SET_USER_DETAILS({ userDetails }) {
    const before = yield* callTyped(AccountStore.getUserById, userDetails.id);
    yield call(AccountStore.refreshUserDetails, userDetails);
    // The user may have changed their picture on another device.
    if (hasFields(before) && !before.isLogout && photoOf(before) !== photoOf(userDetails))
      yield put({ type: 'USER_GET_USER_BADGE' });
  },
  *USER_SET_TENANTS({ payload: tenants }) {
    yield call(AccountStore.setUserTenants, tenants, userId());
  },
  *USER_SET_TENANT({ payload: tenant }) {
    yield call(AccountStore.setUserTenant, tenant, userId());
  },
  *USER_SET_PREFERRED_LANGUAGE({ payload: language }) {
    yield call(storeLanguage, language);
  },

  *USER_GET_PREFERRED_LANGUAGE() {
    const payload = yield call(preferredLanguage);
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload });
  },
});

const tenantSagas = ignoreErrors({
  *USER_ON_SELECT_TENANT({ payload }) {
    const tenant: Tenant = {
      ...payload,
      id: Number.parseInt(String(payload.id), 10),
      locale: getCurrentLanguage(),
    };
    const isChange = yield* isTenantChange(tenant);
    if (isChange) yield* clearAccountData();
    const language = yield call(storedLanguage);
    yield put({ type: 'USER_SET_TENANT', payload: tenant });
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language ?? tenant.locale });
    if (!isChange || !tenant.userSelected) return;
    yield* loadAllLists();
    // Reconnect the realtime channel, because it belongs to one tenant.
    yield put({ type: 'SOCKETIO_INIT' });
  },
});

export const accountSagas = [...switchingSagas, ...storageSagas, ...tenantSagas];
