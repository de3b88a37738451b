import { call, race, select } from '@redux-saga/core/effects';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/backend';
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

/** Milliseconds that the back-end gets to refuse somebody. Without a word from it the switch goes on. */
const TIMEOUT_MS = 3000;

/** A switch to such an account would end at the login, with the one before signed out as well. */
const isSessionOver = async (id: Id) => {
  const token = (await TokenStore.getAllUserTokens()).find((each) => each.id === id);
  if (!token?.access_token) return true;
  const headers = await authHeaders(token);
  const asked = await settled(HttpClient.get)(ApiEndpoints.profile, { headers });
  return !asked.ok && asked.failure.status === 401;
};

function* activate(id: Id): Generator<any, void, any> {
  const account = yield* callTyped(AccountStore.getUserById, id);
  if (!hasFields(account)) return;
  const { isActive, isLogout, username, email } = account;
  const isOver =
    !isActive && (isLogout || (yield call(() => withTimeout(TIMEOUT_MS, isSessionOver(id)))));
  if (isOver) Router.open('addAccount', { email: username || email || undefined });
  else yield* switchTo(id);
}

const switchingWorkers = surviveSignOut({
  *USER_GET_ALL_USERS() {
    const payload = yield call(AccountStore.getAllUsers);
    yield put({ type: 'USER_SET_ALL_USERS', payload });
  },

  *USER_ACTIVATE_USER({ payload: id }) {
    // A sign-out is final, also when it comes in the middle of a switch.
    const steps = () => withSpinner('USER_SET_LOADING', activate(id));
    yield race([call(steps), take('AUTH_ON_LOGOUT')]);
  },

  *USER_REMOVE_USER({ payload: id }) {
    const current = yield* callTyped(AccountStore.getUserDetails);
    if (hasFields(current) && current.id === id) {
      // First, as long as it is known whose push, calendar copies and lists there are to clear away.
      yield put({ type: 'AUTH_ON_LOGOUT' });
      yield take('USER_LOGOUT');
    }
    yield call(TokenStore.removeUserToken, id);
    yield call(AccountStore.removeUser, id);
    yield put({ type: 'USER_GET_ALL_USERS' });
  },

  /** Whoever is signed in makes room only for somebody who is, too: a mistyped password changes nothing. */
  *USER_ADD_USER({ payload }) {
    yield put({ type: 'AUTH_ON_LOGIN', payload });
  },
});

/**
 * Whether lists of another tenant may be about. A tenant that settles a sign-in or a restart by
 * itself finds none, and must not wipe out what is being loaded at the same time.
 */
function* replacesAnother({ id, userSelected }: Tenant): Generator<any, boolean, any> {
  const chosen = yield* callTyped(AccountStore.getUserTenant);
  const { tenant: held } = yield select(({ user }) => user);
  return id !== Number(hasFields(chosen) ? chosen.id : userSelected ? held.id : id);
}

function* ownId(): Generator<any, number, any> {
  return (yield select(({ user }) => user.userDetails)).id;
}

/** What the device keeps of the user as the state has it. */
const keepingWorkers = surviveSignOut({
  *USER_SET_USER_DETAILS({ userDetails }) {
    yield call(AccountStore.refreshUserDetails, userDetails);
  },
  *USER_SET_TENANTS({ payload: tenants }) {
    yield call(AccountStore.setUserTenants, tenants, yield* ownId());
  },
  *USER_SET_TENANT({ payload: tenant }) {
    yield call(AccountStore.setUserTenant, tenant, yield* ownId());
  },
  *USER_SET_PREFERRED_LANGUAGE({ payload: language }) {
    yield call(storeLanguage, language);
  },

  *USER_GET_PREFERRED_LANGUAGE() {
    const payload = yield call(preferredLanguage);
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload });
  },
});

const tenantWorkers = ignoreErrors({
  *USER_ON_SELECT_TENANT({ payload }) {
    const tenant: Tenant = {
      ...payload,
      id: Number.parseInt(String(payload.id), 10),
      locale: getCurrentLanguage(),
    };
    const isAnother = yield* replacesAnother(tenant);
    if (isAnother) yield* clearAccountData();
    const language = yield call(storedLanguage);
    yield put({ type: 'USER_SET_TENANT', payload: tenant });
    yield put({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language ?? tenant.locale });
    if (!isAnother || !tenant.userSelected) return;
    yield* loadAllLists();
    // The realtime channel is one tenant's.
    yield put({ type: 'SOCKETIO_INIT' });
  },
});

type Person = { id: number; name: string; [field: string]: any };

/** Who books for the same organisation. */
export const people = {
  /** The current customer's department with everybody who books for it. */
  departmentCustomers: parsed(async (): Promise<{ customers: Person[]; [field: string]: any }> => {
    const { customer_data } = await storedAccount();
    const path = `${ApiEndpoints.departments}/${pathSegment(customer_data.department_id)}`;
    const { department } = (await authorised.get(`${path}?include=customers`)).data.data;
    return { ...department, customers: recordsIn<Person>(department?.customers, 'name') };
  }),

  getUsersDepartCustomers: async (departmentId: Id): Promise<Person[]> =>
    recordsIn<Person>(
      (await authorised.get(ApiEndpoints.usersDepartmentCustomers(departmentId))).data?.data,
      'name',
    ),
};

const peopleWorkers = ignoreErrors({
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

export const accountWorkers = [
  ...switchingWorkers,
  ...keepingWorkers,
  ...tenantWorkers,
  ...peopleWorkers,
];
