import { call } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { readable } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { AccountStore } from '@/core/storage';
import { put } from '../kit';
import { attempt } from '../kit/attempt';
import type { Id } from '../user/records';
import { clearAccountData } from './clearAccountData';

/**
 * Makes room for another account. The current one, whose id is given, stays on the device and can
 * be taken up again without its password. Every step runs also without one: an earlier switch may
 * have been broken off after the first.
 */
export function* parkAccount(): Generator<any, Id | undefined, any> {
  yield* attempt(() => PushService.disabledPush());
  // The stored one: while a switch is under way, the state still holds the account before.
  const current = readable(yield call(AccountStore.getUserDetails));
  if (hasFields(current)) yield call(AccountStore.deactivate, current.id);
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  yield put({ type: 'USER_LOGOUT' });
  return current?.id;
}
