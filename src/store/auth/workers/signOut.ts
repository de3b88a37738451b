import { call, select } from 'redux-saga/effects';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { clearAccountData } from '../../session/clearAccountData';
import { put } from '../../kit';
import { attempt } from '../../kit/attempt';

/** Every step runs, however the others end: nothing of the account may stay behind. */
export function* signOut(): Generator<any, void, any> {
  yield* attempt(() => PushService.disabledPush());
  yield put({ type: 'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR' });
  // The stored one: while a switch is under way, the state still holds the account before.
  const current = yield call(AccountStore.getUserDetails);
  const { userDetails } = yield select(({ user }) => user);
  const id = current?.id ?? userDetails?.id;
  yield* attempt(() => AccountStore.logout(id));
  // The back-end would still take it, from whoever uses this device next.
  yield* attempt(() => TokenStore.removeUserToken(id));
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  // A new login screen would restore anew, and for ever where the device can't write.
  if (Router.currentScene() !== 'login') Router.replace('login');
  yield put({ type: 'USER_LOGOUT' });
}
