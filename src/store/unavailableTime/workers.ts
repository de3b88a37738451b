import { Router } from '@/core/router';
import { UnavailableTimeStorage } from '@/core/storage';
import { put } from '../kit';
import { editing } from '../kit/editing';
import { quiet, warning } from '../kit/endings';
import { interpretersOnly } from '../kit/interpretersOnly';
import { loading } from '../kit/loading';
import { UnavailableTimeService } from './service';

const { getUnavailabeTime, newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
  UnavailableTimeService;

const storage = new UnavailableTimeStorage();

const change = editing('UNAVAILABLETIME_SET_LOADING', 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME');

export const sagas = [
  ...quiet({
    UNAVAILABLETIME_GET_UNAVAILABLE_TIME: interpretersOnly(function* () {
      const answer = yield* loading('UNAVAILABLETIME_SET_IS_FETCHING', getUnavailabeTime);
      const data = answer.translator_unavailable_times;
      storage.setUnavailableTime(data);
      yield put({ type: 'UNAVAILABLETIME_SET_DATA', data });
      yield put({ type: 'CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR' });
    }),
  }),

  ...warning({
    UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: change(
      newUnavailableTime,
      'SUCCESS_CREATE_ITEM',
      Router.pop,
    ),
    UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: change(
      updateUnavailableTime,
      'SUCCESS_UPDATE_ITEM',
      Router.pop,
    ),
    UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: change(deleteUnavailableTime, 'SUCCESS_DELETE_ITEM'),
  }),
];
