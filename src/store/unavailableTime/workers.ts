import { Router } from '@/core/router';
import { put } from '../kit';
import { busy } from '../kit/busy';
import { editing } from '../kit/editing';
import { quiet, warning } from '../kit/endings';
import { fetchOwn } from '../kit/fetchOwn';
import { interpretersOnly } from '../kit/interpretersOnly';
import { UnavailableTimeService } from './service';

const { getUnavailabeTime, newUnavailableTime, updateUnavailableTime, deleteUnavailableTime } =
  UnavailableTimeService;

const change = editing('UNAVAILABLETIME_SET_LOADING', 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME');

export const sagas = [
  ...quiet({
    UNAVAILABLETIME_GET_UNAVAILABLE_TIME: interpretersOnly(function* () {
      const answer = yield* busy('UNAVAILABLETIME_SET_IS_FETCHING', fetchOwn(getUnavailabeTime));
      const data = answer.translator_unavailable_times;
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
