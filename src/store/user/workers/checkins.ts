import { call } from 'redux-saga/effects';
import { get } from '@/i18n';
import type { Position } from '@/platform/location';
import { UserService } from '../services';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { quiet, showSuccess, warning } from '../../kit/endings';
import { loading } from '../../kit/loading';

/** What devices say about a position that they don't give is for developers. */
function* findPosition(): Generator<any, Position, any> {
  try {
    return yield call(UserService.currentCoordinates);
  } catch (cause) {
    throw new Error(get('POSITION_NOT_FOUND'), { cause });
  }
}

export const checkinSagas = [
  ...quiet({
    *USER_GET_PREVIOUS_CHECKINS() {
      const payload = yield* loading('USER_SET_IS_FETCHING', UserService.previousCheckins);
      yield put({ type: 'USER_SET_PREVIOUS_CHECKINS', payload });
    },
  }),
  ...warning({
    *USER_GET_AND_SAVE_CURRENT_COORDINATES({ payload: { booking_id, manualSave } }) {
      const checkIn = function* () {
        const { coords } = yield* findPosition();
        const coordinates = `${coords.latitude},${coords.longitude}`;
        yield call(UserService.saveCoordinates, { booking_id, coordinates });
      };
      try {
        yield* busy('USER_SET_LOADING', checkIn());
      } catch (failure) {
        // Nobody waits for the one that the app makes by itself.
        if (manualSave) throw failure;
        return;
      }
      if (manualSave) showSuccess();
    },

    *USER_DELETE_CHECKIN({ payload: checkin }) {
      yield* busy('USER_SET_LOADING', call(UserService.deleteCheckin, checkin));
      yield put({ type: 'USER_GET_PREVIOUS_CHECKINS' });
      showSuccess();
    },
  }),
];
