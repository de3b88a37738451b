import { put } from 'redux-saga/effects';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { busy } from '../busy';
import { quiet, warning } from '../endings';
import { fetchOwn } from '../fetchOwn';
import { interpretersOnly } from '../interpretersOnly';
import { UnavailableTimeService } from './service';

const { getUnavailabeTime, newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
  UnavailableTimeService;

/** Makes a change, and then loads the list as it has become. */
function* change(request: Generator<any, unknown, any>) {
  yield* busy('UNAVAILABLETIME_SET_LOADING', request);
  yield put({ type: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME' });
}

export const sagas = [
  ...quiet({
    UNAVAILABLETIME_GET_UNAVAILABLE_TIME: interpretersOnly(function* () {
      const answer = yield* busy('UNAVAILABLETIME_SET_IS_FETCHING', fetchOwn(getUnavailabeTime));
      const data = answer.translator_unavailable_times;
      yield put({ type: 'UNAVAILABLETIME_SET_DATA', data });
      yield put({ type: 'CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR' });
    }),

    *UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME({ payload: id }) {
      yield* change(fetchOwn(deleteUnavailableTime, id));
      showToast(get('SUCCESS_DELETE_ITEM'));
    },
  }),

  // The editor stays open, with what was typed, until the back-end has taken it.
  ...warning({
    *UNAVAILABLETIME_NEW_UNAVAILABLE_TIME({ payload: period }) {
      yield* change(fetchOwn(newUnavailableTime, period));
      Router.pop();
      showToast(get('SUCCESS_CREATE_ITEM'));
    },

    *UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME({ payload: period }) {
      yield* change(fetchOwn(updateUnavailableTime, period));
      Router.pop();
      showToast(get('SUCCESS_UPDATE_ITEM'));
    },
  }),
];
