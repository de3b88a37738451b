import { select } from 'redux-saga/effects';
import { profiles } from './profiles';
import { put } from '../kit';
import { fetchOwn } from '../kit/fetchOwn';
import type { User } from '../user/records';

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
