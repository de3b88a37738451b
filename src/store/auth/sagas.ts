import { AppStore } from '@/core/appStore';
import type { AxiosResponse } from 'axios';
import { CANCEL } from '@redux-saga/core';
import { call, delay, race, spawn } from '@redux-saga/core/effects';
import { Config } from '@/core/config';
import { LocationPermissionType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { ApiEndpoints } from '@/core/http/endpoints';
import { parsedError, throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import { AccountStore, TokenStore, fireAndForget } from '@/core/storage';
import { get } from '@/i18n';
import { cancelOpenAlerts, showAlert } from '@/platform/alert';
import { askLocationPermission, checkLocationPermission } from '@/platform/location';
import {
  ignoreFailure,
  surviveSignOut,
  put,
  callTyped,
  showMessage,
  take,
  cancelOnAccountChange,
  waitUntilInterruptible,
  type Saga,
} from '../kit';
import { clearAccountData, loadAllLists, deactivateAccount, reloadUser } from '../session/account';
import { profiles } from '../session/profiles';
import { unseenSlides } from '../user/profile';
import type { Id, StoredUser, Tenant, User } from '../user/records';
import { AuthService, deleteUnusedToken, type SignInRequest } from './service';
import { forgotPassword, resetPassword } from './passwords';

const needsLocation = (roleId: number) =>
  Config.CHECKIN === 'true' && roleId === Number(Config.TRANSLATOR_ROLE_ID);

/**
 * Asks for the location permission, which interpreters need to check in at the place of work. It is
 * checked again at each check-in.
 */
function* askForLocation(): Saga {
  const { always, whenInUse } = LocationPermissionType;
  try {
    yield* ignoreFailure(() => askLocationPermission(always));
    for (const kind of [whenInUse, always])
      if ((yield call(checkLocationPermission, kind)) === 'authorized')
        yield put({ type: 'APP_SET_LOCATION_PERMISSION', payload: kind });
  } catch {
    // If the check fails, treat the permission as not given.
  }
}

/**
 * Opens the welcome slides if the user hasn't seen them. With `isChoosingTenant`, waits until
 * they have chosen a tenant.
 */
function* showSlides(isChoosingTenant: boolean) {
  const { userDetails, tenant } = AppStore.getState().user;
  if (!unseenSlides(userDetails!)) return;
  if (isChoosingTenant && !tenant.userSelected) yield take('USER_SET_TENANT');
  yield* waitUntilInterruptible();
  Router.open('slider');
}

/** The last steps of a sign-in and of a restored session. */
function* finishStart(roleId: number, isChoosingTenant = false) {
  yield* reloadUser();
  yield spawn(cancelOnAccountChange, () => showSlides(isChoosingTenant));
  yield put({ type: 'SOCKETIO_INIT' });
  yield put({ type: 'BOOKING_GET_LAST_SESSION' });
  if (needsLocation(roleId)) yield spawn(askForLocation);
}

/**
 * Makes a user the current account. If this fails, signs the previous account in again: there must
 * never be two current accounts.
 */
function* switchTo(user: User) {
  let previous: Id | undefined;
  try {
    previous = yield* deactivateAccount();
    yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
    yield call(AccountStore.setUserDetails, user);
  } catch (failure) {
    fireAndForget(deleteUnusedToken(user.id));
    if (previous !== undefined) yield put({ type: 'USER_ACTIVATE_USER', payload: previous });
    throw failure;
  }
}

/**
 * Sets the tenant, and returns true if the user has to choose it. Resets the scenes, since open
 * ones show data of the previous account.
 */
function* setTenant(user: User) {
  const tenants = (yield* callTyped(AccountStore.getUserTenants)) as Tenant[] | Error | null;
  if (!Array.isArray(tenants) || tenants.length < 2) {
    if (Array.isArray(tenants) && tenants[0])
      yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenants[0] });
    Router.reset('todaysDashboard');
    return false;
  }
  yield put({ type: 'USER_SET_TENANTS', payload: tenants });
  // Until the user chooses a tenant, keep their earlier choice: they can leave the selection screen
  // without choosing again.
  const stored = (yield* callTyped(AccountStore.getUserTenant)) as Tenant | Error | null;
  const earlier =
    hasFields(stored) && stored.userSelected && tenants.some(({ id }) => Number(id) === stored.id);
  const tenant = earlier ? stored : tenants.find(({ pivot }) => pivot?.user_id === user.id);
  if (tenant) yield put({ type: 'USER_SET_TENANT', payload: tenant });
  Router.reset('tenants');
  return true;
}

function* loadAccount(user: User) {
  const isChoosingTenant: boolean = yield* setTenant(user);
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* ignoreFailure(() => PushService.enabledPush(String(user.id), user.email));
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('User logged in'));
  yield* ignoreFailure(() => CrashReporter.signIn(user));
  const roleId = Number.parseInt(String(user.type), 10);
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* loadAllLists();
  yield* finishStart(roleId, isChoosingTenant);
}

/** Makes a user who has just signed in the current account, and loads their data. */
function* completeSignIn(user: User) {
  yield* switchTo(user);
  yield* cancelOnAccountChange(() => loadAccount(user));
}

/**
 * Whether the server rejected the e-mail address or password. Only the token request contains them.
 */
const hasWrongCredentials = ({ status, config, data }: AxiosResponse) =>
  !!config.url?.endsWith(ApiEndpoints.authToken) &&
  (status === 400 || status === 401) &&
  data?.error !== 'invalid_client';

/**
 * The message after a failed sign-in. `failure` is the server's response, undefined without a
 * connection, or an error of the device, which couldn't store the session.
 */
const signInError = (failure?: AxiosResponse | Error): string => {
  if (!failure) return get('NETWORK_ERROR');
  if (!('config' in failure) || failure.status >= 500) return get('SOMETHING_WENT_WRONG');
  if (hasWrongCredentials(failure)) return get('INVALID_CREDENTIALS');
  return parsedError({ isAxiosError: true, response: failure }).message;
};

/**
 * Aborts the request when the saga that called it is cancelled. Otherwise an unused token would
 * be stored.
 */
const login = (request: SignInRequest) => {
  const controller = new AbortController();
  const response = AuthService.login(request, controller.signal);
  return Object.assign(response, { [CANCEL]: () => controller.abort() });
};

function* signIn({ payload }: { payload: SignInRequest }) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    let user: User;
    try {
      const [profile] = yield race([call(login, payload), take('AUTH_RESET_STATES')]);
      // The user left the form before the response arrived: don't switch accounts.
      if (!profile) return;
      ({ user } = profile);
    } catch (failure) {
      yield put({ type: 'AUTH_SET_IS_FAIL', value: true });
      yield put({ type: 'AUTH_SET_IS_SUCCESS', value: false });
      yield put({ type: 'AUTH_SET_LOADING', value: false });
      showMessage('danger', signInError(failure as Parameters<typeof signInError>[0]));
      return;
    }
    yield* completeSignIn(user);
  } catch {
    // The sign-in succeeded, but the device couldn't store the account. The app returns to the
    // previous account, so `showMessageDelayed` would drop this message.
    setTimeout(showMessage, 500, 'danger', get('SOMETHING_WENT_WRONG'));
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}

/**
 * Asks before a link signs in to another account. Any web page can contain such a link, and the
 * user might order in another person's name without noticing.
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

/** Signs in with the access token in a link from the admin app. */
function* signInFromAdmin({ payload }: { payload: string }): Saga {
  // Close the question of an earlier link: its saga has been cancelled.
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
    // The link has expired or belongs to another server: nothing changes.
  } finally {
    closeLoadingScreen();
  }
}

const RETRY_DELAY = 300;

/**
 * Reads the stored account, and retries while the device's storage is unavailable. A restarted
 * iPhone can't read it until it is unlocked, but a notification can start the app before that.
 */
function* currentAccount(): Saga<StoredUser | null> {
  for (;;) {
    const account = yield* callTyped(AccountStore.getUserDetails);
    if (!(account instanceof Error)) return account as StoredUser | null;
    yield delay(RETRY_DELAY);
  }
}

function* restoreAccount() {
  yield put({ type: 'LANGUAGES_ON_INIT' });
  const account = yield* currentAccount();
  if (!hasFields(account)) {
    yield* ignoreFailure(() => PushService.disabledPush());
    return;
  }
  // Stop if the session is already restored: the login screen calls this saga again when the user
  // returns from a video meeting.
  const { userDetails, isSignedIn } = AppStore.getState().user;
  if (userDetails?.id === account.id && isSignedIn) return;

  // Sign out if the token is missing, because phones can lose their secure storage. Otherwise all
  // lists would stay empty without an error.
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
  // Close all scenes: after an account switch, they still show data of the previous account.
  Router.reset('todaysDashboard');
  yield* finishStart(roleId);
}

/** Restores the current account at the start of the app and after an account switch. */
function* restoreSession() {
  yield* cancelOnAccountChange(restoreAccount);
}

/** Runs all steps even if some fail, so that no data of the account is left on the device. */
function* signOut() {
  yield* ignoreFailure(() => PushService.disabledPush());
  yield put({ type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR' });
  // Use the stored account: during an account switch, the state still contains the previous one.
  const current = yield* callTyped(AccountStore.getUserDetails);
  const { userDetails } = AppStore.getState().user;
  const id = (hasFields(current) ? current.id : userDetails?.id)!;
  yield* ignoreFailure(() => AccountStore.logout(id));
  // Delete the token from the device: the server still accepts it, so the next user of the device
  // could sign in with it.
  yield* ignoreFailure(() => TokenStore.removeUserToken(id));
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  // Don't replace an open login screen: a new one would try to restore the session, in an endless
  // loop if the device couldn't store the sign-out.
  if (Router.currentScene() !== 'login') Router.replace('login');
  yield put({ type: 'USER_LOGOUT' });
}

export const sagas = surviveSignOut({
  AUTH_ON_INIT: restoreSession,
  AUTH_ON_LOGIN: signIn,
  AUTH_LOGIN_FROM_ADMIN: signInFromAdmin,
  AUTH_ON_LOGOUT: signOut,
  AUTH_FORGOT_PASSWORD: forgotPassword,
  AUTH_RESET_PASSWORD: resetPassword,
});
