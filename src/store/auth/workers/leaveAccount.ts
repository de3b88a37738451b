import { call, put } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';
import type { Id } from '../../user/records';
import { parkAccount } from '../../user/workers/parkAccount';

/** Makes room for another user; gives the id of whoever was signed in. */
export function* leaveAccount(): Generator<any, Id | undefined, any> {
  const account = yield call(AccountStore.getUserDetails);
  if (!hasFields(account)) return undefined;
  yield* parkAccount();
  yield put({ type: 'USER_LOGOUT' });
  return account.id;
}
