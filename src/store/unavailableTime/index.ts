import type { Id } from '@/core/http/endpoints';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain, set } from '../kit/shapes';
import type { PeriodBody, UnavailablePeriod } from './records';
import { sagas } from './workers';

type State = {
  /** A period is being created, changed or deleted. */
  loading: boolean;
  isFetching: boolean;
  data: UnavailablePeriod[];
};

const state: State = { loading: false, isFetching: false, data: [] };

declare module '@/core/appStore' {
  interface Fields {
    UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: { payload: PeriodBody };
    UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: { payload: PeriodBody & { id: Id } };
    UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: { payload: Id };
    UNAVAILABLETIME_SET_LOADING: { payload: boolean };
    UNAVAILABLETIME_SET_IS_FETCHING: { payload: boolean };
    UNAVAILABLETIME_SET_DATA: { data: UnavailablePeriod[] };
  }
}

const actions = {
  getUnavailableTime: plain('UNAVAILABLETIME_GET_UNAVAILABLE_TIME'),
  newUnavailableTime: carrying('UNAVAILABLETIME_NEW_UNAVAILABLE_TIME'),
  updateUnavailableTime: carrying('UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME'),
  deleteUnavailableTime: carrying('UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME'),
};

const mutations: Mutations<State> = {
  UNAVAILABLETIME_SET_LOADING: set('loading'),
  UNAVAILABLETIME_SET_IS_FETCHING: set('isFetching'),
  UNAVAILABLETIME_SET_DATA: set('data', 'data'),
  // The account is being left, and the next one must not see its times.
  BOOKING_RESET: (times) => {
    times.data = [];
  },
};

export const unavailableTime = defineModule({
  name: 'unavailableTime',
  state,
  actions,
  mutations,
  sagas,
});
