import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, warning } from '../../kit/endings';
import { fetchOwn } from '../../kit/fetchOwn';

/** The back-end needs a moment before it gives out the new picture. */
const PICTURE_READY = 4000;

export const pictureSagas = [
  ...quiet({
    *USER_GET_USER_BADGE() {
      const payload = yield* busy('USER_SET_LOADING_PROFILE', fetchOwn(UserService.badge));
      yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload });
    },
  }),

  ...warning({
    *USER_UPLOAD_BADGE({ payload: file }) {
      const upload = function* () {
        yield call(UserService.uploadBadge, file);
      };
      yield* busy('USER_SET_LOADING', upload());
      yield put({ type: 'USER_GET_USER_DETAILS' });
      setTimeout(() => AppStore.dispatch({ type: 'USER_GET_USER_BADGE' }), PICTURE_READY);
    },
  }),
];
