import { call } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, warning } from '../../kit/endings';
import { loading } from '../../kit/loading';

/** The back-end needs a moment before it gives out the new picture. */
const PICTURE_READY = 4000;

export const pictureSagas = [
  ...quiet({
    *USER_GET_USER_BADGE() {
      const payload = yield* loading('USER_SET_LOADING_PROFILE', UserService.badge);
      yield put({ type: 'USER_SET_TRANSLATOR_BADGE', payload });
    },
  }),

  ...warning({
    *USER_UPLOAD_BADGE({ payload: file }) {
      yield* busy('USER_SET_LOADING', call(UserService.uploadBadge, file));
      yield put({ type: 'USER_GET_USER_DETAILS' });
      setTimeout(() => AppStore.dispatch({ type: 'USER_GET_USER_BADGE' }), PICTURE_READY);
    },
  }),
];
