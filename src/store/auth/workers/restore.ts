import { call, select } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { firstLoads } from '../../session/firstLoads';
import { put } from '../../kit';
import { attempt } from '../../kit/attempt';
import { untilLeft } from '../../kit/untilLeft';
import { settleIn } from './settleIn';

function* bringBack(): Generator<any, void, any> {
  yield put({ type: 'LANGUAGES_ON_INIT' });
  const account = yield call(AccountStore.getUserDetails);
  if (!hasFields(account)) {
    yield* attempt(() => PushService.disabledPush());
    return;
  }
  // The login screen is also passed on the way back from a video meeting.
  const { userDetails, isSignedIn } = yield select(({ user }) => user);
  if (userDetails?.id === account.id && isSignedIn) return;

  // Phones can lose what their protected storage held: every list would stay empty without a word.
  const token = yield call(TokenStore.getUserToken);
  if (!(token instanceof Error) && !token.access_token) {
    yield put({ type: 'AUTH_ON_LOGOUT' });
    return;
  }

  const roleId = Number.parseInt(String(account.type), 10);
  yield put({ type: 'APP_CHECK_UNDER_MAINTENANCE' });
  yield* attempt(() => PushService.enabledPush(String(account.id), account.email));
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: account });
  const tenants = yield call(AccountStore.getUserTenants);
  if (hasFields(tenants)) yield put({ type: 'USER_SET_TENANTS', payload: tenants });
  const tenant = yield call(AccountStore.getUserTenant);
  if (hasFields(tenant)) yield put({ type: 'USER_ON_SELECT_TENANT', payload: tenant });
  yield put({ type: 'USER_GET_USER_DETAILS' });
  yield put({ type: 'USER_GET_USER_BADGE' });
  yield put({ type: 'USER_GET_CHAT_SESSION_STATUS' });
  yield* attempt(() => CrashReporter.logScreenWithAction('User already logged in'));
  yield* attempt(() => CrashReporter.signIn(account));
  yield put({ type: 'USER_SET_USER_TYPE', userType: roleId });
  yield* firstLoads({ notifications: false });
  // After a switch, the scenes that are open show what belongs to the account before.
  Router.reset('todaysDashboard');
  yield* settleIn({ roleId, intro: true });
}

/** Brings the current account back when the app starts, and after a switch. */
export function* restore() {
  yield* untilLeft(bringBack);
}
