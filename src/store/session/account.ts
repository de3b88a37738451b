import { call, select } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { hasFields } from '@/core/hasFields';
import { throwIfError } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { AccountStore, forgetAccountItems, fireAndForget } from '@/core/storage';
import { cancelOpenAlerts } from '@/platform/alert';
import { clearDocumentCache } from '@/platform/files';
import { ignoreFailure, fetchForAccount, createStaleGuard, put, callTyped } from '../kit';
import type { Id, User } from '../user/records';
import { profiles } from './profiles';

const loads = createStaleGuard();

export function* loadUser() {
  const isNews = loads.start();
  const { user } = yield* fetchForAccount(profiles.user);
  if (isNews()) yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
}

/** Brings the held profile up to date if that can be done. */
export function* reloadUser() {
  try {
    yield* loadUser();
  } catch {
    // The one that is held still serves.
  }
}

/** Brings a change that was saved to the screens, whatever becomes of the reload that follows. */
export function* showSaved(change: (held: User) => Partial<User>): Generator<any, void, any> {
  loads.invalidate();
  const held: User | null = yield select(({ user }) => user.userDetails);
  if (held) yield put({ type: 'USER_SET_USER_DETAILS', userDetails: { ...held, ...change(held) } });
}

/** What events bring up to date, wherever somebody is in the app. */
export const listLoadActions: ActionType[] = [
  'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
  'AVAILABLETIME_GET_AVAILABLE_TIME',
  'GET_NOTIFICATIONS',
  'BOOKING_GET_PLANNED_BOOKINGS',
  'BOOKING_GET_MY_BOOKING',
  'BOOKING_GET_POTENTIAL_BOOKING',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
  'BOOKING_GET_NEED_FEEDBACK',
  'BLOG_GET_BLOGS',
  'USER_GET_MY_ISSUES',
];

/** Loads every list of the account that has just become the current one. */
export function* firstLoads({ notifications = true } = {}) {
  for (const type of listLoadActions)
    if (notifications || type !== 'GET_NOTIFICATIONS') yield put({ type });
}

/** Removes the current account's lists and papers from the device and from the screens. */
export function* clearAccountData() {
  forgetAccountItems();
  cancelOpenAlerts();
  fireAndForget(clearDocumentCache());
  yield put({ type: 'BOOKING_RESET' });
  yield put({ type: 'CALENDAR_RESET' });
  yield put({ type: 'BLOG_RESET' });
}

/**
 * Makes room for another account. The current one, whose id is given, stays on the device and can
 * be taken up again without its password. Every step runs also without one: an earlier switch may
 * have been broken off after the first.
 */
export function* parkAccount(): Generator<any, Id | undefined, any> {
  yield* ignoreFailure(() => PushService.disabledPush());
  // The stored one: while a switch is under way, the state still holds the account before.
  const current = throwIfError(yield* callTyped(AccountStore.getUserDetails));
  if (hasFields(current)) yield call(AccountStore.deactivate, current.id!);
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  yield put({ type: 'USER_LOGOUT' });
  return current?.id;
}
