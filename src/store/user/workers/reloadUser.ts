import { put } from 'redux-saga/effects';
import { UserService } from '../services';
import { fetchOwn } from '../../fetchOwn';

export function* loadUser() {
  const { user } = yield* fetchOwn(UserService.user);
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
