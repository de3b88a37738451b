/*
 * Defines the store module for temporary locations: its first state, its action creators and its
 * mutations. The requests run in the sagas from `workers`, which dispatch `TEMPLOC_SET_DATA` with
 * the loaded list; the mutations put it into the state.
 */
import type { Action } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain, set } from '../kit/shapes';
import type { TempLocation, TempLocationFields } from './service';
import { sagas } from './workers';

type State = { loading: boolean; data: TempLocation[] };

const state: State = { loading: false, data: [] };

declare module '@/core/appStore' {
  interface Fields {
    TEMPLOC_NEW_TEMP_LOCATION: { payload: TempLocationFields };
    TEMPLOC_UPDATE_TEMP_LOCATION: { payload: { id: Id; data: TempLocationFields } };
    TEMPLOC_DELETE_TEMP_LOCATION: { id: Id };
    TEMPLOC_SET_LOADING: { payload: boolean };
    TEMPLOC_SET_DATA: { data: State['data'] };
  }
}

const actions = {
  getTempLocations: plain('TEMPLOC_GET_TEMP_LOCATION'),
  newTempLocation: carrying('TEMPLOC_NEW_TEMP_LOCATION'),
  updateTempLocation: carrying('TEMPLOC_UPDATE_TEMP_LOCATION'),
  // Written by hand because the id is a field of its own; the saga moves it into `payload` before
  // deleting.
  deleteTempLocation: (id: Id): Action<'TEMPLOC_DELETE_TEMP_LOCATION'> => ({
    type: 'TEMPLOC_DELETE_TEMP_LOCATION',
    id,
  }),
};

const mutations: Mutations<State> = {
  TEMPLOC_SET_LOADING: set('loading'),
  TEMPLOC_SET_DATA: set('data', 'data'),
  // The account is being left, and the next one must not see where it works.
  BOOKING_RESET: (locations) => {
    // Changes the given state in place and leaves `loading` alone, so a request that is still
    // running keeps its flag.
    locations.data = [];
  },
};

export const tempLocation = defineModule({
  name: 'tempLocation',
  state,
  actions,
  mutations,
  sagas,
});
