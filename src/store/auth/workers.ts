import type { AxiosResponse } from 'axios';
import { CANCEL } from '@redux-saga/core';
import { call, delay, race, select, spawn } from '@redux-saga/core/effects';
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
  showMessageDelayed,
  take,
  cancelOnAccountChange,
  waitUntilInterruptible,
} from '../kit';
import { clearAccountData, firstLoads, parkAccount, reloadUser } from '../session/account';
import { profiles } from '../session/profiles';
import { unseenSlides } from '../user/profile';
import type { Id, StoredUser, Tenant, User } from '../user/records';
import { AuthService, forgetUnused, type SignInRequest } from './service';
import { forgotPassword, resetPassword } from './passwords';

const needsLocation = (roleId: number) =>
  Config.CHECKIN === 'true' && roleId === Number(Config.TRANSLATOR_ROLE_ID);

/** Interpreters check in where they work; what they answer now is looked up again when it matters. */
function* askForLocation(): Generator<any, void, any> {
  const { always, whenInUse } = LocationPermissionType;
  try {
    yield* ignoreFailure(() => askLocationPermission(always));
    for (const kind of [whenInUse, always])
      if ((yield call(checkLocationPermission, kind)) === 'authorized')
        yield put({ type: 'APP_SET_LOCATION_PERMISSION', payload: kind });
  } catch {
    // Without an answer the permission counts as not given.
  }
}

/** Opens slides that the user hasn't seen, after the choice of a tenant if they are asked for one. */
function* welcome(isChoosing: boolean): Generator<any, void, any> {
  const { userDetails, tenant } = yield select(({ user }) => user);
  if (!unseenSlides(userDetails)) return;
  if (isChoosing && !tenant.userSelected) yield take('USER_SET_TENANT');
  yield* waitUntilInterruptible();
  Router.open('slider');
}

/** What follows the first loads, after a sign-in and after a restore alike. */
function* settleIn(roleId: number, isChoosing = false): Generator<any, void, any> {
  yield* reloadUser();
  yield spawn(cancelOnAccountChange, () => welcome(isChoosing));
  yield put({ type: 'SOCKETIO_INIT' });
  yield put({ type: 'BOOKING_GET_LAST_SESSION' });
  if (needsLocation(roleId)) yield spawn(askForLocation);
}

/** Two accounts are never current: whoever is signed in makes room, and comes back if that was in vain. */
function* takeOver(user: User) {
  let before: Id | undefined;
  try {
    before = yield* parkAccount();
    yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
    yield call(AccountStore.setUserDetails, user);
  } catch (failure) {
    fireAndForget(forgetUnused(user.id));
    if (before !== undefined) yield put({ type: 'USER_ACTIVATE_USER', payload: before });
    throw failure;
  }
}

/**
 * Settles the tenant that the user works in; true when the user is asked to choose it. No scene is
 * left open: they show what belongs to the account before.
 */
function* settleTenant(user: User) {
  const tenants = (yield* callTyped(AccountStore.getUserTenants)) as Tenant[] | Error | null;
  if (!Array.isArray(tenants) || tenants.length < 2) {
    if (Array.isArray(tenants) && tenants[0])
      yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenants[0] });
    Router.reset('todaysDashboard');
    return false;
  }
  const own = tenants.find(({ pivot }) => pivot?.user_id === user.id);
  yield put({ type: 'USER_SET_TENANTS', payload: tenants });
  if (own) yield put({ type: 'USER_SET_TENANT', payload: own });
  Router.reset('tenants');
  return true;
}

function* start(user: User) {
  const isChoosing: boolean = yield* settleTenant(user);
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* ignoreFailure(() => PushService.enabledPush(String(user.id), user.email));
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('User logged in'));
  yield* ignoreFailure(() => CrashReporter.signIn(user));
  const roleId = Number.parseInt(String(user.type), 10);
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* firstLoads();
  yield* settleIn(roleId, isChoosing);
}

/** Makes a user who has just signed in the current account, and starts the app for them. */
function* completeSignIn(user: User) {
  yield* takeOver(user);
  yield* cancelOnAccountChange(() => start(user));
}

/** Only the request for the token carries the name and the password. */
const refusesCredentials = ({ status, config, data }: AxiosResponse) =>
  !!config.url?.endsWith(ApiEndpoints.authToken) &&
  (status === 400 || status === 401) &&
  data?.error !== 'invalid_client';

/**
 * What a failed sign-in says. It comes with the back-end's answer, with nothing when there was none,
 * or with an error of the device, which could not keep the session.
 */
const signInFailure = (failure?: AxiosResponse | Error): string => {
  if (!failure) return get('NETWORK_ERROR');
  if (!('config' in failure) || failure.status >= 500) return get('SOMETHING_WENT_WRONG');
  if (refusesCredentials(failure)) return get('INVALID_CREDENTIALS');
  return parsedError({ isAxiosError: true, response: failure }).message;
};

/** Ends with the worker that waits for it: nobody would use the token that still came. */
const login = (request: SignInRequest) => {
  const leaving = new AbortController();
  const answer = AuthService.login(request, leaving.signal);
  return Object.assign(answer, { [CANCEL]: () => leaving.abort() });
};

function* signIn({ payload }: { payload: SignInRequest }) {
  yield put({ type: 'AUTH_SET_LOADING', value: true });
  try {
    let user: User;
    try {
      const [answer] = yield race([call(login, payload), take('AUTH_RESET_STATES')]);
      // The form was left before the answer: nobody wants to be taken to another account then.
      if (!answer) return;
      ({ user } = answer);
    } catch (failure) {
      yield put({ type: 'AUTH_SET_IS_FAIL', value: true });
      yield put({ type: 'AUTH_SET_IS_SUCCESS', value: false });
      yield put({ type: 'AUTH_SET_LOADING', value: false });
      showMessage('danger', signInFailure(failure as Parameters<typeof signInFailure>[0]));
      return;
    }
    yield* completeSignIn(user);
  } catch {
    // Signed in, but the device could not keep the account.
    showMessageDelayed('danger', get('SOMETHING_WENT_WRONG'));
  } finally {
    yield put({ type: 'AUTH_SET_LOADING', value: false });
  }
}

/** Any page can hold such a link: nobody is to become somebody else unasked, and order in their name. */
const isWanted = async ({ id, name, email }: User) => {
  const current = throwIfError(await AccountStore.getUserDetails());
  if (current?.id === id) return true;
  return new Promise<boolean>((answer) =>
    showAlert(`${get('CHANGE_USER')}?`, `${name} (${email})`, [
      { text: get('NO'), style: 'cancel', onPress: () => answer(false) },
      { text: get('YES'), onPress: () => answer(true) },
    ]),
  );
};

/** Signs in with the access token that the agency's admin app handed over in a link. */
function* signInFromAdmin({ payload }: { payload: string }): Generator<any, void, any> {
  // Nobody would hear what is answered to that of an earlier link.
  cancelOpenAlerts();
  yield* ignoreFailure(() => CrashReporter.logScreenWithAction('Login as from Admin app'));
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

const READ_AGAIN = 300;

/**
 * A device can fail to answer for a moment, and an iPhone that was restarted does until it is unlocked,
 * while a notification starts the app: who is signed in would find a login, and hear no alert.
 */
function* currentAccount(): Generator<any, StoredUser | null, any> {
  for (;;) {
    const account = yield* callTyped(AccountStore.getUserDetails);
    if (!(account instanceof Error)) return account as StoredUser | null;
    yield delay(READ_AGAIN);
  }
}

function* bringBack(): Generator<any, void, any> {
  yield put({ type: 'LANGUAGES_ON_INIT' });
  const account = yield* currentAccount();
  if (!hasFields(account)) {
    yield* ignoreFailure(() => PushService.disabledPush());
    return;
  }
  // The login screen is also passed on the way back from a video meeting.
  const { userDetails, isSignedIn } = yield select(({ user }) => user);
  if (userDetails?.id === account.id && isSignedIn) return;

  // Phones can lose what their protected storage held: every list would stay empty without a word.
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
  yield* firstLoads({ notifications: false });
  // After a switch, the scenes that are open show what belongs to the account before.
  Router.reset('todaysDashboard');
  yield* settleIn(roleId);
}

/** Brings the current account back when the app starts, and after a switch. */
function* restore() {
  yield* cancelOnAccountChange(bringBack);
}

/** Every step runs, however the others end: nothing of the account may stay behind. */
function* signOut(): Generator<any, void, any> {
  yield* ignoreFailure(() => PushService.disabledPush());
  yield put({ type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR' });
  // The stored one: while a switch is under way, the state still holds the account before.
  const current = yield* callTyped(AccountStore.getUserDetails);
  const { userDetails } = yield select(({ user }) => user);
  const id = hasFields(current) ? current.id : userDetails?.id;
  yield* ignoreFailure(() => AccountStore.logout(id));
  // The back-end would still take it, from whoever uses this device next.
  yield* ignoreFailure(() => TokenStore.removeUserToken(id));
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  // A new login screen would restore anew, and for ever where the device can't write.
  if (Router.currentScene() !== 'login') Router.replace('login');
  yield put({ type: 'USER_LOGOUT' });
}

export const sagas = surviveSignOut({
  AUTH_ON_INIT: restore,
  AUTH_ON_LOGIN: signIn,
  AUTH_LOGIN_FROM_ADMIN: signInFromAdmin,
  AUTH_ON_LOGOUT: signOut,
  AUTH_FORGOT_PASSWORD: forgotPassword,
  AUTH_RESET_PASSWORD: resetPassword,
});
