import { call, race } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { Router } from '@/core/router';
import { AccountStore, TokenStore } from '@/core/storage';
import { put, take } from '../../kit';
import { attempt } from '../../kit/attempt';
import type { Id, StoredUser } from '../records';
import { busy } from '../../kit/busy';
import { lasting } from '../../kit/endings';
import { parkAccount } from '../../session/parkAccount';

function* switchTo(id: Id) {
  yield* parkAccount();
  yield call(AccountStore.login, id);
  const account: StoredUser = yield call(AccountStore.getUserDetails);
  yield* attempt(() => PushService.enabledPush(String(account.id), account.email));
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: account });
  yield put({ type: 'GET_FEEDBACKS' });
  yield put({ type: 'AUTH_ON_INIT' });
  yield put({ type: 'GET_NOTIFICATIONS' });
}

function* activate(id: Id) {
  const account: StoredUser = yield call(AccountStore.getUserById, id);
  if (!hasFields(account)) return;
  const { isActive, isLogout, username, email } = account;
  if (isLogout && !isActive) Router.open('addAccount', { email: username || email });
  else yield* busy('USER_SET_LOADING', switchTo(id));
}

export const accountSagas = lasting({
  *USER_GET_ALL_USERS() {
    const payload = yield call(AccountStore.getAllUsers);
    yield put({ type: 'USER_SET_ALL_USERS', payload });
  },

  *USER_ACTIVATE_USER({ payload: id }) {
    // A sign-out is final, also when it comes in the middle of a switch.
    yield race([call(activate, id), take('AUTH_ON_LOGOUT')]);
  },

  *USER_REMOVE_USER({ payload: id }) {
    const current = yield call(AccountStore.getUserDetails);
    yield call(TokenStore.removeUserToken, id);
    yield call(AccountStore.removeUser, id);
    yield put({ type: 'USER_GET_ALL_USERS' });
    if (current?.id === id) yield put({ type: 'AUTH_ON_LOGOUT' });
  },

  /** Whoever is signed in makes room only for somebody who is, too: a mistyped password changes nothing. */
  *USER_ADD_USER({ payload }) {
    yield put({ type: 'AUTH_ON_LOGIN', payload });
  },
});
