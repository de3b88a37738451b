import { put } from 'redux-saga/effects';
import { SESSION_ENDED } from '@/core/serviceError';
import { UserService } from '../services';
import { fetchOwn } from '../../fetchOwn';

export function* loadUser() {
  const { user } = yield* fetchOwn(UserService.user);
  yield put({ type: 'USER_SET_USER_DETAILS', userDetails: user });
}

/** Brings the held profile up to date if that can be done; "dropped" when the account has changed. */
export function* reloadUser(): Generator<any, 'dropped' | void, any> {
  try {
    yield* loadUser();
  } catch (failure) {
    if (failure === SESSION_ENDED) return 'dropped';
  }
}
