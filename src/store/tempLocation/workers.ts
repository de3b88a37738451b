/*
 * Runs the requests for temporary locations when their actions are dispatched. Loading fills the
 * storage and then the state; the edits are built by `editing`, which gets the action that loads
 * the list again.
 */
import { Router } from '@/core/router';
import { put } from '../kit';
import { editing } from '../kit/editing';
import { quiet, warning } from '../kit/endings';
import { loading } from '../kit/loading';
import { TempLocationService } from './service';
import { TempLocationStorage } from './tempLocationStorage';

const { getTempLocations, newTempLocation, updateTempLocation, deleteTempLocation } =
  TempLocationService;

const change = editing('TEMPLOC_SET_LOADING', 'TEMPLOC_GET_TEMP_LOCATION');
const remove = change(deleteTempLocation, 'SUCCESS_DELETE_ITEM');

export const sagas = [
  ...quiet({
    // An error from `loading` ends the saga here, so the stored list and the state keep their
    // previous content.
    *TEMPLOC_GET_TEMP_LOCATION() {
      const data = yield* loading('TEMPLOC_SET_LOADING', getTempLocations);
      TempLocationStorage.setTempLocation(data);
      yield put({ type: 'TEMPLOC_SET_DATA', data });
    },
  }),

  ...warning({
    TEMPLOC_NEW_TEMP_LOCATION: change(newTempLocation, 'SUCCESS_CREATE_ITEM', Router.pop),
    TEMPLOC_UPDATE_TEMP_LOCATION: change(updateTempLocation, 'SUCCESS_UPDATE_ITEM', Router.pop),
    // The handler made by `change` expects the id in `payload`.
    TEMPLOC_DELETE_TEMP_LOCATION: ({ id }) => remove({ payload: id }),
  }),
];
