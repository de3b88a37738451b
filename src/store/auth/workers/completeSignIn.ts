import { call, put } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { PushService } from '@/core/pushService';
import { closeLoadingScreen, Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { AccountStore } from '@/core/storage';
import type { Tenant, User } from '../../user/records';
import { firstLoads } from '../firstLoads';
import { attempt } from './attempt';
import { settleIn } from './settleIn';

const openFirst = (scene: SceneKey) => {
  closeLoadingScreen();
  Router.open(scene);
};

/** Settles the tenant that the user works in; true when the user is asked to choose it. */
function* settleTenant(user: User) {
  const tenants: Tenant[] | Error | null = yield call(AccountStore.getUserTenants);
  if (!Array.isArray(tenants) || tenants.length < 2) {
    if (Array.isArray(tenants) && tenants[0])
      yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenants[0] });
    openFirst('todaysDashboard');
    return false;
  }
  const own = tenants.find(({ pivot }) => pivot?.user_id === user.id);
  yield put({ type: 'USER_SET_TENANTS', payload: tenants });
  if (own) yield put({ type: 'USER_SET_TENANT', payload: own });
  openFirst('tenants');
  return true;
}

/** Makes a user who has just signed in the current account, and starts the app for them. */
export function* completeSignIn(user: User | undefined) {
  if (!user) return;
  const roleId = Number.parseInt(String(user.type), 10);
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
  yield call(AccountStore.setUserDetails, user);
  const isChoosing: boolean = yield* settleTenant(user);
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* attempt(() => PushService.enabledPush(String(user.id), user.email));
  yield* attempt(() => CrashReporter.logScreenWithAction('User logged in'));
  yield* attempt(() => CrashReporter.signIn(user));
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* firstLoads();
  yield* settleIn({ roleId, intro: !isChoosing });
}
