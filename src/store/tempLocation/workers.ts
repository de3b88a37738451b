import { put } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { busy } from '../busy';
import { quiet } from '../endings';
import { fetchOwn } from '../fetchOwn';
import { TempLocationService } from './service';

const { getTempLocations, newTempLocation, updateTempLocation, deleteTempLocation } =
  TempLocationService;

function* change(request: Generator<any, unknown, any>) {
  yield* busy('TEMPLOC_SET_LOADING', request);
  yield put({ type: 'TEMPLOC_GET_TEMP_LOCATION' });
}

// After a failure the list, and the editor with what was typed, are as they were.
export const sagas = quiet({
  *TEMPLOC_GET_TEMP_LOCATION() {
    const data = yield* busy('TEMPLOC_SET_LOADING', fetchOwn(getTempLocations));
    yield put({ type: 'TEMPLOC_SET_DATA', data });
  },

  *TEMPLOC_NEW_TEMP_LOCATION({ payload: location }) {
    yield* change(fetchOwn(newTempLocation, location));
    Router.pop();
    showToast(get('SUCCESS_CREATE_ITEM'));
  },

  *TEMPLOC_UPDATE_TEMP_LOCATION({ payload: location }) {
    yield* change(fetchOwn(updateTempLocation, location));
    Router.pop();
    showToast(get('SUCCESS_UPDATE_ITEM'));
  },

  *TEMPLOC_DELETE_TEMP_LOCATION({ id }) {
    yield* change(fetchOwn(deleteTempLocation, id));
    showToast(get('SUCCESS_DELETE_ITEM'));
  },
});
