import { call, select } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { hasFields } from '@/core/hasFields';
import { readable } from '@/core/http/serviceError';
import { PushService } from '@/core/pushService';
import { AccountStore, forgetAccountItems, unwatched } from '@/core/storage';
import { leaveQuestions } from '@/platform/alert';
import { forgetDocuments } from '@/platform/files';
import { attempt, fetchOwn, put, reading, sendWhole } from '../kit';
import type { Id, User } from '../user/records';
import { profiles } from './profiles';

let asked = 0;
let shown = 0;

export function* loadUser() {
  const turn = ++asked;
  const { user } = yield* fetchOwn(profiles.user);
  // What was asked for before the held profile was knows less: it would undo a change on the screens.
  if (turn < shown) return;
  shown = turn;
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
}

/** Brings the held profile up to date if that can be done. */
export function* reloadUser() {
  try {
    yield* loadUser();
  } catch {
    // The one that is held still serves.
  }
}

/**
 * Brings a change that was saved to the screens, also when the profile can't be read again: from one
 * without it, the next change would undo it.
 */
export function* showSaved(change: (held: User) => Partial<User>): Generator<any, void, any> {
  try {
    yield* loadUser();
  } catch {
    const held: User | null = yield select(({ user }) => user.userDetails);
    if (held)
      yield put({ type: 'USER_SET_USER_DETAILS', userDetails: { ...held, ...change(held) } });
  }
}

type Fields = Record<string, any>;

const isRecord = (value: unknown) => hasFields(value) && !Array.isArray(value);

/** What stands of these fields, and of no others. */
const standing = (sent: Fields, held?: Fields | null): Fields =>
  Object.fromEntries(
    Object.entries(sent).map(([field, value]) => [
      field,
      isRecord(value) ? standing(value, held?.[field]) : held?.[field],
    ]),
  );

/** The same of a profile, by the names and in the shapes in which a change of it is sent. */
const standingIn = (user: User, sent: Fields): Fields => {
  const isForLanguages = sent.disallowed_customer_types?.some(hasFields);
  const types = user.disallowed_customer_types
    ?.filter(hasFields)
    .map(({ customer_type_id, language_id }) =>
      isForLanguages ? { customer_type_id, language_id } : customer_type_id,
    );
  const places = user.black_listed_municipalities?.filter(hasFields);
  const templates = user.user_notification_preference?.map((entry) => [
    entry?.template?.template_name,
    entry,
  ]);
  return standing(sent, {
    ...user,
    disallowed_customer_types: types,
    translator_data: {
      ...user.translator_data,
      blacklisted_municipalities: places?.map(({ municipality_id }) => municipality_id),
    },
    templates: Object.fromEntries(templates ?? []),
  });
};

/** Sends a change of the profile. Lists and settings go out whole, and another phone may have changed them. */
export function* sendToProfile<Sent extends object>(
  changes: Sent,
  send: (whole: Sent) => Promise<unknown>,
): Generator<any, Sent, any> {
  const held: User | null = yield select(({ user }) => user.userDetails);
  const isWhole = Object.values(changes).some((value) => typeof value === 'object');
  return yield* sendWhole(
    ['profile', Object.keys(changes)],
    changes,
    held && isWhole ? standingIn(held, changes) : undefined,
    async () => standingIn((await profiles.user()).user, changes),
    send,
  );
}

/** What events bring up to date, wherever somebody is in the app. */
export const lists: ActionType[] = [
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
  for (const type of lists) if (notifications || type !== 'GET_NOTIFICATIONS') yield put({ type });
}

/** Removes the current account's lists and papers from the device and from the screens. */
export function* clearAccountData() {
  forgetAccountItems();
  leaveQuestions();
  unwatched(forgetDocuments());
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
  yield* attempt(() => PushService.disabledPush());
  // The stored one: while a switch is under way, the state still holds the account before.
  const current = readable(yield* reading(AccountStore.getUserDetails));
  if (hasFields(current)) yield call(AccountStore.deactivate, current.id!);
  yield put({ type: 'ACCOUNT_LEFT' });
  yield* clearAccountData();
  yield put({ type: 'USER_LOGOUT' });
  return current?.id;
}
