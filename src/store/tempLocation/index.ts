import type { Action } from '@/core/appStore';
import { defineModule, type Mutations } from '../kit';
import type { TempLocation, TempLocationFields } from './service';
import { TempLocationStorage } from './tempLocationStorage';
import { sagas } from './workers';

type Id = number | string;

type State = { loading: boolean; data: TempLocation[] };

const state: State = { loading: false, data: [] };

const actions = {
  getTempLocations: (): Action => ({ type: 'TEMPLOC_GET_TEMP_LOCATION' }),
  newTempLocation: (payload: TempLocationFields): Action => ({
    type: 'TEMPLOC_NEW_TEMP_LOCATION',
    payload,
  }),
  updateTempLocation: (payload: { id: Id; data: TempLocationFields }): Action => ({
    type: 'TEMPLOC_UPDATE_TEMP_LOCATION',
    payload,
  }),
  deleteTempLocation: (id: Id): Action => ({ type: 'TEMPLOC_DELETE_TEMP_LOCATION', id }),
};

const mutations: Mutations<State> = {
  TEMPLOC_SET_LOADING: (locations, { payload }) => {
    locations.loading = payload;
  },
  TEMPLOC_SET_DATA: (locations, { data }) => {
    locations.data = data;
    TempLocationStorage.setTempLocation(data);
  },
  // The account is being left, and the next one must not see where it works.
  BOOKING_RESET: (locations) => {
    locations.data = [];
  },
};

export const module = defineModule({ name: 'tempLocation', state, actions, mutations, sagas });
