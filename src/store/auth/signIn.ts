import { CANCEL } from '@redux-saga/core';
import { call, race } from '@redux-saga/core/effects';
import type { AxiosResponse } from 'axios';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints } from '@/core/http/endpoints';
import { parsedError, throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import { AccountStore, fireAndForget, TokenStore } from '@/core/storage';
import { get } from '@/i18n';
import { cancelOpenAlerts, showAlert } from '@/platform/alert';
import {
  callTyped,
  cancelOnAccountChange,
  ignoreFailure,
  put,
  showMessage,
  take,
  type Saga,
} from '../kit';
import { deactivateAccount, loadAllLists } from '../session/account';
import { profiles } from '../session/profiles';
import type { Id, Tenant, User } from '../user/records';
import { finishStart } from './finishStart';
import { AuthService, deleteUnusedToken, type SignInRequest } from './service';

/**
 * Makes a user the current account. If this fails, signs the previous account in again: there must
 * never be two current accounts.
 */
function* makeCurrent(user: User) {
  let previousId: Id | undefined;
  try {
    previousId = yield* deactivateAccount();
    yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
    yield call(AccountStore.setUserDetails, user);
  } catch (failure) {
    fireAndForget(deleteUnusedToken(user.id));
    if (previousId !== undefined) yield put({ type: 'USER_ACTIVATE_USER', payload: previousId });
    throw failure;
  }
}

/**
 * Sets the user's tenant. If there are several, opens the screen to choose one. Closes all other
 * scenes, because they show data of the previous account.
 */
function* setTenant(user: User) {
  const tenants = (yield* callTyped(AccountStore.getUserTenants)) as Tenant[] | Error | null;
  if (!Array.isArray(tenants) || tenants.length < 2) {
    if (Array.isArray(tenants) && tenants[0])
      yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenants[0] });
    Router.reset('todaysDashboard');
    return;
  }
  yield put({ type: 'USER_SET_TENANTS', payload: tenants });
  // Set the tenant that the user chose last time: they can leave the selection screen without
  // choosing one.
  const stored = (yield* callTyped(AccountStore.getUserTenant)) as Tenant | Error | null;
  const hasChosen =
    hasFields(stored) && stored.userSelected && tenants.some(({ id }) => Number(id) === stored.id);
  const tenant = hasChosen ? stored : tenants.find(({ pivot }) => pivot?.user_id === user.id);
  if (tenant) yield put({ type: 'USER_SET_TENANT', payload: tenant });
  Router.reset('tenants');
}

function* loadAccount(user: User) {
  yield* setTenant(user);
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* ignoreFailure(() => PushService.enabledPush(String(user.id), user.email));
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('User logged in'));
  yield* ignoreFailure(() => CrashReporter.signIn(user));
  const roleId = Number.parseInt(String(user.type), 10);
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* loadAllLists();
  yield* finishStart(roleId);
}

function* completeSignIn(user: User) {
  yield* makeCurrent(user);
  yield* cancelOnAccountChange(() => loadAccount(user));
}

/**
 * Whether the user name or password is wrong. Only the request for a token contains them: other
 * requests fail for other reasons.
 */
const hasWrongCredentials = ({ status, config, data }: AxiosResponse) =>
  !!config.url?.endsWith(ApiEndpoints.authToken) &&
  (status === 400 || status === 401) &&
  data?.error !== 'invalid_client';

/**
 * What `AuthService.login` rejects with: the server's response, undefined without a connection, or
 * an error of the device, which couldn't store the session.
 */
type SignInFailure = AxiosResponse | Error | undefined;

const signInErrorText = (failure: SignInFailure): string => {
  if (!failure) return get('NETWORK_ERROR');
  if (!('config' in failure) || failure.status >= 500) return get('SOMETHING_WENT_WRONG');
  if (hasWrongCredentials(failure)) return get('INVALID_CREDENTIALS');
  return parsedError({ isAxiosError: true, response: failure }).message;
};

/**
 * Aborts the request when the saga that called it is cancelled. Otherwise, the device would store a
 * token for a user who isn't signed in.
 */
const login = (request: SignInRequest) => {
  const controller = new AbortController();
  const response = AuthService.login(request, controller.signal);
  return Object.assign(response, { [CANCEL]: () => controller.abort() });
};

/** Returns undefined if the request fails, or the user leaves the form before the response. */
function* requestUser(request: SignInRequest): Saga<User | undefined> {
  try {
    const [profile] = yield race([call(login, request), take('AUTH_RESET_STATES')]);
    return profile?.user;
  } catch (failure) {
    yield put({ type: 'AUTH_SET_IS_FAIL', value: true });
    yield put({ type: 'AUTH_SET_IS_SUCCESS', value: false });
    yield put({ type: 'AUTH_SET_LOADING', value: false });
    showMessage('danger', signInErrorText(failure as SignInFailure));
    return undefined;
  }
}

export function* signIn({ payload }: { payload: SignInRequest }) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    const user = yield* requestUser(payload);
    if (user) yield* completeSignIn(user);
  } catch {
    // The device couldn't store the account, and the app returns to the previous one. Don't use
    // `showMessageDelayed`: it drops messages when the account changes.
    setTimeout(showMessage, 500, 'danger', get('SOMETHING_WENT_WRONG'));
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}

/**
 * Asks before a link signs in to another account. Any web page can contain such a link: without the
 * question, the user might order in another person's name.
 */
const confirmSwitch = async ({ id, name, email }: User) => {
  const current = throwIfError(await AccountStore.getUserDetails());
  if (current?.id === id) return true;
  return new Promise<boolean>((resolve) =>
    showAlert(`${get('CHANGE_USER')}?`, `${name} (${email})`, [
      { text: get('NO'), style: 'cancel', onPress: () => resolve(false) },
      { text: get('YES'), onPress: () => resolve(true) },
    ]),
  );
};

export function* signInFromAdmin({ payload }: { payload: string }): Saga {
  // An earlier sign-in link may have opened the question whether to switch accounts. Close it: only
  // the latest link counts.
  cancelOpenAlerts();
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('Login as from Admin app'));
  openLoadingScreen();
  try {
    const { user } = yield call(profiles.userByToken, payload);
    if (!(yield call(confirmSwitch, user))) return;
    yield call(TokenStore.setUserToken, {
      id: user.id,
      access_token: payload,
      expires_in: 0,
      refresh_token: '',
      token_type: 'Bearer',
    });
    yield* completeSignIn(user);
  } catch {
    // The link has expired or belongs to another server: the current user stays signed in.
  } finally {
    closeLoadingScreen();
  }
}
