import { call, put } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { AccountStore } from '@/core/storage';
import { clearAccountData } from '../../user/workers/clearAccountData';
import { attempt } from './attempt';

/** Makes room for another user. The current account stays on the device, to be switched back to. */
export function* leaveAccount(): Generator<any, void, any> {
  const current = yield call(AccountStore.getUserDetails);
  if (!hasFields(current)) return;
  yield* attempt(() => PushService.disabledPush());
  yield call(AccountStore.deactivate, current.id!);
  yield* clearAccountData();
  yield put({ type: 'USER_LOGOUT' });
}
