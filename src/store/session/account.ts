import { call } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { AccountStore, fireAndForget, forgetAccountItems } from '@/core/storage';
import { cancelOpenAlerts } from '@/platform/alert';
import { clearDocumentCache } from '@/platform/files';
import {
  callTyped,
  createStaleGuard,
  fetchForAccount,
  ignoreFailure,
  put,
  type Saga,
} from '../kit';
import type { Id, User } from '../user/records';
import { profiles } from './profiles';

const staleGuard = createStaleGuard();

export function* loadUser() {
  const isLatest = staleGuard.start();
  const { user } = yield* fetchForAccount(profiles.user);
  if (isLatest()) yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
}

/** Reloads the profile. If that fails, the current profile stays. */
export function* reloadUser() {
  try {
    yield* loadUser();
  } catch {}
}

/** Updates the profile in the state after a change was saved, in case a reload fails. */
export function* showSaved(change: (shown: User) => Partial<User>) {
  staleGuard.invalidate();
  const shown = AppStore.getState().user.userDetails;
  if (shown)
    yield put({ type: 'USER_SET_USER_DETAILS', userDetails: { ...shown, ...change(shown) } });
}

/** The most urgent lists come first: on a slow connection, the requests wait for each other. */
export const listLoadActions: ActionType[] = [
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'BOOKING_GET_PLANNED_BOOKINGS',
  'GET_NOTIFICATIONS',
  'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
  'AVAILABLETIME_GET_AVAILABLE_TIME',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
  'BOOKING_GET_NEED_FEEDBACK',
  'BLOG_GET_BLOGS',
  'USER_GET_MY_ISSUES',
];

export function* loadAllLists({ notifications = true } = {}) {
  for (const type of listLoadActions)
    if (notifications || type !== 'GET_NOTIFICATIONS') yield put({ type });
}

export function* clearAccountData() {
  forgetAccountItems();
  cancelOpenAlerts();
  fireAndForget(clearDocumentCache());
  yield put({ type: 'BOOKING_RESET' });
  yield put({ type: 'CALENDAR_RESET' });
  yield put({ type: 'BLOG_RESET' });
}

/**
 * Deactivates the current account and returns its id. The account stays on the device, so that the
 * user can return to it without a password.
 */
export function* deactivateAccount(): Saga<Id | undefined> {
  yield* ignoreFailure(() => PushService.disabledPush());
  // Use the stored account: during an account switch, the state still contains the previous one.
  const current = throwIfError(yield* callTyped(AccountStore.getUserDetails));
  if (hasFields(current)) yield call(AccountStore.deactivate, current.id!);
  // Clear the state even if no account is current: an earlier account switch may have stopped
  // halfway.
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  yield put({ type: 'USER_LOGOUT' });
  return current?.id;
}
