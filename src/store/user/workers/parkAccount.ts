import { call } from 'redux-saga/effects';
import { hasFields } from '@/core/hasFields';
import { PushService } from '@/core/pushService';
import { AccountStore } from '@/core/storage';
import { attempt } from '../../auth/workers/attempt';
import type { StoredUser } from '../records';
import { clearAccountData } from './clearAccountData';

/** The current account stays on the device, and can be taken up again without its password. */
export function* parkAccount() {
  yield* attempt(() => PushService.disabledPush());
  // The stored one: while a switch is under way, the state still holds the account before.
  const current: StoredUser | null = yield call(AccountStore.getUserDetails);
  if (hasFields(current)) yield call(AccountStore.deactivate, current.id);
  yield* clearAccountData();
}
