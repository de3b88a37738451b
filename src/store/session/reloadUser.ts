import { profiles } from './profiles';
import { put } from '../kit';
import { fetchOwn } from '../kit/fetchOwn';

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
