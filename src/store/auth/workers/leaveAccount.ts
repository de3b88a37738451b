import { call, put } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';
import { parkAccount } from '../../user/workers/parkAccount';

/** Makes room for another user, if anybody is signed in. */
export function* leaveAccount(): Generator<any, void, any> {
  if (!hasFields(yield call(AccountStore.getUserDetails))) return;
  yield* parkAccount();
  yield put({ type: 'USER_LOGOUT' });
}
