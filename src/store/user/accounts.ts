import { AppStore } from '@/core/appStore';
import { call, race } from '@redux-saga/core/effects';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/api';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { getCurrentLanguage } from '@/i18n';
import {
  ignoreFailure,
  authorised,
  withSpinner,
  withTimeout,
  surviveSignOut,
  fetchWithSpinner,
  parsed,
  put,
  ignoreErrors,
  callTyped,
  recordsIn,
  settled,
  take,
  type Saga,
} from '../kit';
import { clearAccountData, loadAllLists, deactivateAccount } from '../session/account';
import { storedAccount } from '../session/profiles';
import { preferredLanguage, storedLanguage, storeLanguage } from './language';
import type { Id, StoredUser, Tenant } from './records';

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

/** How long to wait for the server's check of a token. Without a response, the switch continues. */
const TIMEOUT_MS = 3000;

/**
 * Whether an account's token is missing or rejected. Switching to it would sign out the current
 * account as well.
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
    !isActive && (isLogout || (yield call(() => withTimeout(TIMEOUT_MS, hasExpired(id)))));
  if (needsPassword) Router.open('addAccount', { email: username || email || undefined });
  else yield* switchTo(id);
}

const switchingSagas = surviveSignOut({
  *USER_GET_ALL_USERS() {
    const payload = yield call(AccountStore.getAllUsers);
    yield put({ type: 'USER_SET_ALL_USERS', payload });
  },

  *USER_ACTIVATE_USER({ payload: id }) {
    // A sign-out cancels a switch that is still running.
    const activation = () => withSpinner('USER_SET_LOADING', activateAccount(id));
    yield race([call(activation), take('AUTH_ON_LOGOUT')]);
  },

  *USER_REMOVE_USER({ payload: id }) {
    const current = yield* callTyped(AccountStore.getUserDetails);
    if (hasFields(current) && current.id === id) {
      // Sign out before the account is deleted: its push registration, calendar copies and lists
      // are found by its id.
      yield put({ type: 'AUTH_ON_LOGOUT' });
      yield take('USER_LOGOUT');
    }
    yield call(TokenStore.removeUserToken, id);
    yield call(AccountStore.removeUser, id);
    yield put({ type: 'USER_GET_ALL_USERS' });
  },

  /**
   * Keeps the current account until the other one has signed in, so that a mistyped password
   * changes nothing.
   */
  *USER_ADD_USER({ payload }) {
    yield put({ type: 'AUTH_ON_LOGIN', payload });
  },
});

/**
 * Whether the app may still show another tenant's lists. False for the tenant that is set
 * automatically after a sign-in or a restart: clearing the lists would remove what is being loaded.
 */
function* isTenantChange({ id, userSelected }: Tenant): Saga<boolean> {
  const stored = yield* callTyped(AccountStore.getUserTenant);
  const { tenant: current } = AppStore.getState().user;
  return id !== Number(hasFields(stored) ? stored.id : userSelected ? current.id : id);
}

const userId = () => AppStore.getState().user.userDetails!.id;

/** Sagas that store changes of the state on the device. */
const storageSagas = surviveSignOut({
  *USER_SET_USER_DETAILS({ userDetails }) {
    yield call(AccountStore.refreshUserDetails, userDetails);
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
    // The realtime channel belongs to one tenant: reconnect it.
    yield put({ type: 'SOCKETIO_INIT' });
  },
});

type Person = { id: number; name: string; [field: string]: any };

/** Users of the same organisation. */
export const people = {
  /** The current customer's department with all its customers. */
  departmentCustomers: parsed(async (): Promise<{ customers: Person[]; [field: string]: any }> => {
    const { customer_data } = await storedAccount();
    const path = `${ApiEndpoints.departments}/${pathSegment(customer_data.department_id)}`;
    const { department } = (await authorised.get(`${path}?include=customers`)).data;
    return { ...department, customers: recordsIn<Person>(department?.customers, 'name') };
  }),

  getUsersDepartCustomers: async (departmentId: Id): Promise<Person[]> =>
    recordsIn<Person>(
      (await authorised.get(ApiEndpoints.usersDepartmentCustomers(departmentId))).data,
      'name',
    ),
};

const peopleSagas = ignoreErrors({
  *GET_USER_DEPARTMENT_CUSTUMER({ payload: departmentId, cb }) {
    const customers = yield* fetchWithSpinner(
      'USER_SET_LOADING',
      people.getUsersDepartCustomers,
      departmentId,
    );
    yield put({ type: 'SET_USER_DEPARTMENT_CUSTOMER', payload: customers });
    if (typeof cb === 'function') cb(customers);
  },
});

export const accountSagas = [...switchingSagas, ...storageSagas, ...tenantSagas, ...peopleSagas];
