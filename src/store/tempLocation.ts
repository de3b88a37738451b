/*
 * Keeps an interpreter's temporary locations in the store, on the server and in the device's
 * storage. `ownRecords` receives the requests, the stored list and the types of the actions to
 * dispatch, and returns the handlers that the sagas run. Their results come back as
 * `TEMPLOC_SET_...` actions, which the reducers write into the state.
 */
import type { Action } from '@/core/appStore';
import { pathSegment, type Id } from '@/core/http/endpoints';
import { persistedList, StorageKeys } from '@/core/storage';
import {
  alertErrors,
  authorised,
  defineModule,
  ignoreErrors,
  payloadAction,
  plainAction,
  recordsIn,
  retryWrite,
  set,
  type Reducers,
} from './kit';
import { ownRecords, type Edit } from './ownRecords';
import { storedAccount } from './session/profiles';

// Only temporary locations need `TempLocationStorage`, `withOwner`, the body `{ id, data }`, and a
// delete action with `id` instead of `payload`. Don't copy these into a new module.

const storedLocations = persistedList<TempLocation>(StorageKeys.TEMP_LOCATION_KEY);

/**
 * Both functions belong to the list that `ownRecords` gets as `storage`, so they work on the same
 * stored data.
 */
export const TempLocationStorage = {
  setTempLocation: storedLocations.set,
  getTempLocation: storedLocations.get,
};

/** A period in which the interpreter works from another place. */
export type TempLocation = { id: number; from: string; to: string; [field: string]: any };

type TempLocationFields = Record<string, unknown>;

const path = '/temp-locations';

/**
 * The owner comes last, so it replaces a `user_id` among the fields: with account 201 stored, `{
 * city: 'Umeå', user_id: 5 }` is sent with `user_id` 201. If the account can't be read, the
 * promise rejects and no request is sent.
 */
const withOwner = async (fields: TempLocationFields) => ({
  ...fields,
  user_id: (await storedAccount()).id,
});

export const TempLocationService = {
  getTempLocations: async () => recordsIn<TempLocation>((await authorised.get(path)).data),

  newTempLocation: async (fields: TempLocationFields) =>
    authorised.post(path, await withOwner(fields)),

  async updateTempLocation({ id, data }: { id: Id; data: TempLocationFields }) {
    // Built once, outside the callback, so that a repeated attempt sends exactly the same body.
    const change = { id, data: await withOwner(data) };
    return retryWrite(() => authorised.put(`${path}/${pathSegment(id)}`, change));
  },

  deleteTempLocation: (id: Id) => authorised.delete(`${path}/${pathSegment(id)}`),
};

type State = { loading: boolean; isFetching: boolean; data: TempLocation[] };

const state: State = { loading: false, isFetching: false, data: [] };

/**
 * Extends the app-wide types only; nothing happens at run time. Loading the list has no entry,
 * because its action carries no fields.
 */
declare module '@/core/appStore' {
  interface RootState {
    tempLocation: State;
  }
  interface ActionFields {
    TEMPLOC_NEW_TEMP_LOCATION: { payload: TempLocationFields };
    TEMPLOC_UPDATE_TEMP_LOCATION: { payload: Edit<TempLocation, TempLocationFields> };
    TEMPLOC_DELETE_TEMP_LOCATION: { id: Id };
    TEMPLOC_SET_LOADING: { payload: boolean };
    TEMPLOC_SET_IS_FETCHING: { payload: boolean };
    TEMPLOC_SET_DATA: { data: State['data'] };
  }
}

const actions = {
  getTempLocations: plainAction('TEMPLOC_GET_TEMP_LOCATION'),
  newTempLocation: payloadAction('TEMPLOC_NEW_TEMP_LOCATION'),
  updateTempLocation: payloadAction('TEMPLOC_UPDATE_TEMP_LOCATION'),
  deleteTempLocation: (id: Id): Action<'TEMPLOC_DELETE_TEMP_LOCATION'> => ({
    type: 'TEMPLOC_DELETE_TEMP_LOCATION',
    id,
  }),
};

/**
 * The list travels in the action's `data` field instead of `payload`, hence the second argument of
 * the last `set`.
 */
const reducers: Reducers<State> = {
  TEMPLOC_SET_LOADING: set('loading'),
  TEMPLOC_SET_IS_FETCHING: set('isFetching'),
  TEMPLOC_SET_DATA: set('data', 'data'),
};

const { load, add, change, remove } = ownRecords<TempLocation, TempLocationFields>({
  actions: {
    load: 'TEMPLOC_GET_TEMP_LOCATION',
    setData: 'TEMPLOC_SET_DATA',
    setLoading: 'TEMPLOC_SET_LOADING',
    setFetching: 'TEMPLOC_SET_IS_FETCHING',
    // The offers depend on where the interpreter works.
    reloadAfterEdit: 'BOOKING_GET_POTENTIAL_BOOKING',
  },
  requests: {
    load: TempLocationService.getTempLocations,
    add: TempLocationService.newTempLocation,
    // `ownRecords` passes the id and the data separately, while the service takes them as one
    // object.
    change: (id, data) => TempLocationService.updateTempLocation({ id, data }),
    remove: TempLocationService.deleteTempLocation,
  },
  storage: storedLocations,
  identity: ['from', 'to'],
});

const sagas = [
  ...ignoreErrors({ TEMPLOC_GET_TEMP_LOCATION: load }),
  ...alertErrors({
    TEMPLOC_NEW_TEMP_LOCATION: add,
    TEMPLOC_UPDATE_TEMP_LOCATION: change,
    // `remove` reads the id from `payload`, so an action with `id: 1` is passed on as `{ payload:
    // 1 }`.
    TEMPLOC_DELETE_TEMP_LOCATION: ({ id }) => remove({ payload: id }),
  }),
];

/**
 * The name has to equal the key declared in `RootState`, since the state is read as
 * `getState().tempLocation`.
 */
export const tempLocation = defineModule({
  name: 'tempLocation',
  state,
  actions,
  reducers,
  sagas,
});
