import type { Action } from '@/core/appStore';
import { UnavailableTimeStorage } from '@/core/storage';
import { defineModule, type Mutations } from '../kit';
import type { PeriodBody, UnavailablePeriod } from './records';
import { sagas } from './workers';

type Id = number | string;

type State = {
  /** A period is being created, changed or deleted. */
  loading: boolean;
  isFetching: boolean;
  data: UnavailablePeriod[];
};

const state: State = { loading: false, isFetching: false, data: [] };

const storage = new UnavailableTimeStorage();

const actions = {
  getUnavailableTime: (): Action => ({ type: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME' }),
  newUnavailableTime: (payload: PeriodBody): Action => ({
    type: 'UNAVAILABLETIME_NEW_UNAVAILABLE_TIME',
    payload,
  }),
  updateUnavailableTime: (payload: PeriodBody & { id: Id }): Action => ({
    type: 'UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME',
    payload,
  }),
  deleteUnavailableTime: (payload: Id): Action => ({
    type: 'UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME',
    payload,
  }),
};

const mutations: Mutations<State> = {
  UNAVAILABLETIME_SET_LOADING: (times, { payload }) => {
    times.loading = payload;
  },
  UNAVAILABLETIME_SET_IS_FETCHING: (times, { payload }) => {
    times.isFetching = payload;
  },
  UNAVAILABLETIME_SET_DATA: (times, { data }) => {
    times.data = data;
    storage.setUnavailableTime(data);
  },
  // The account is being left, and the next one must not see its times.
  BOOKING_RESET: (times) => {
    times.data = [];
  },
};

export const module = defineModule({ name: 'unavailableTime', state, actions, mutations, sagas });
