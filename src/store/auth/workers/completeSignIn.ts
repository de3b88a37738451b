import { call } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, unwatched } from '@/core/storage';
import type { Id, Tenant, User } from '../../user/records';
import { parkAccount } from '../../session/parkAccount';
import { firstLoads } from '../../session/firstLoads';
import { forgetUnused } from '../services';
import { put } from '../../kit';
import { attempt } from '../../kit/attempt';
import { untilLeft } from '../../kit/untilLeft';
import { settleIn } from './settleIn';

/** Two accounts are never current: whoever is signed in makes room, and comes back if that was in vain. */
function* takeOver(user: User) {
  let before: Id | undefined;
  try {
    before = yield* parkAccount();
    yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
    yield call(AccountStore.setUserDetails, user);
  } catch (failure) {
    unwatched(forgetUnused(user.id));
    if (before !== undefined) yield put({ type: 'USER_ACTIVATE_USER', payload: before });
    throw failure;
  }
}

/**
 * Settles the tenant that the user works in; true when the user is asked to choose it. No scene is
 * left open: they show what belongs to the account before.
 */
function* settleTenant(user: User) {
  const tenants: Tenant[] | Error | null = yield call(AccountStore.getUserTenants);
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
  yield* attempt(() => PushService.enabledPush(String(user.id), user.email));
  yield* attempt(() => CrashReporter.logScreenWithAction('User logged in'));
  yield* attempt(() => CrashReporter.signIn(user));
  const roleId = Number.parseInt(String(user.type), 10);
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* firstLoads();
  yield* settleIn({ roleId, intro: !isChoosing });
}

/** Makes a user who has just signed in the current account, and starts the app for them. */
export function* completeSignIn(user: User) {
  yield* takeOver(user);
  yield* untilLeft(() => start(user));
}
