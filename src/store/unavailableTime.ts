import { hasFields } from '@/core/hasFields';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { UnavailableTimeStorage } from '@/core/storage';
import {
  alertErrors,
  authorised,
  defineModule,
  ignoreErrors,
  interpretersOnly,
  parsed,
  payloadAction,
  plainAction,
  recordsIn,
  requireData,
  retryWrite,
  set,
  type Reducers,
} from './kit';
import { ownRecords, type Edit } from './ownRecords';
import { storedAccount } from './session/profiles';

/** A period in which an interpreter takes no bookings, or not all types of bookings. */
export type UnavailablePeriod = {
  id: number;
  translator_id: number;
  address: string;
  /** Start and end are "YYYY-MM-DD HH:mm:ss". */
  unavailable_from: string;
  unavailable_until: string;
  description: string;
  translator_unavailable_booking_types: { booking_type: string; [field: string]: any }[];
};

type PeriodBody = Pick<
  UnavailablePeriod,
  'address' | 'unavailable_from' | 'unavailable_until' | 'description'
> & {
  translator_id: Id;
  /** Codes of booking types, or only "all". */
  booking_types: string[];
};

const path = ApiEndpoints.translatorUnavailableTimes;

/** Fills in missing fields: otherwise a damaged record would break the list and the calendar. */
const normalize = (period: UnavailablePeriod): UnavailablePeriod => {
  const { unavailable_from, unavailable_until, translator_unavailable_booking_types } = period;
  return {
    ...period,
    unavailable_from: String(unavailable_from ?? ''),
    unavailable_until: String(unavailable_until ?? ''),
    translator_unavailable_booking_types: [translator_unavailable_booking_types ?? []]
      .flat()
      .filter(hasFields),
  };
};

export const UnavailableTimeService = {
  async getUnavailabeTime(): Promise<UnavailablePeriod[]> {
    const { id } = await storedAccount();
    const options = 'sort=-id&include=translator_unavailable_booking_types';
    const query = `all=true&filter[translator_id]=${id}&${options}`;
    const data = requireData(await authorised.get(`${path}?${query}`));
    return recordsIn<UnavailablePeriod>(data.translator_unavailable_times ?? []).map(normalize);
  },

  newUnavailableTime: parsed((body: PeriodBody) => authorised.post(path, body)),

  updateUnavailableTime: parsed((body: PeriodBody & { id: Id }) =>
    retryWrite(() => authorised.put(`${path}/${pathSegment(body.id)}`, body)),
  ),

  deleteUnavailableTime: parsed((id: Id) => authorised.delete(`${path}/${pathSegment(id)}`)),
};

type State = {
  loading: boolean;
  isFetching: boolean;
  data: UnavailablePeriod[];
};

const state: State = { loading: false, isFetching: false, data: [] };

declare module '@/core/appStore' {
  interface RootState {
    unavailableTime: State;
  }
  interface ActionFields {
    UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: { payload: PeriodBody };
    UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: { payload: Edit<UnavailablePeriod, PeriodBody> };
    UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: { payload: Id };
    UNAVAILABLETIME_SET_LOADING: { payload: boolean };
    UNAVAILABLETIME_SET_IS_FETCHING: { payload: boolean };
    UNAVAILABLETIME_SET_DATA: { data: UnavailablePeriod[] };
  }
}

const actions = {
  getUnavailableTime: plainAction('UNAVAILABLETIME_GET_UNAVAILABLE_TIME'),
  newUnavailableTime: payloadAction('UNAVAILABLETIME_NEW_UNAVAILABLE_TIME'),
  updateUnavailableTime: payloadAction('UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME'),
  deleteUnavailableTime: payloadAction('UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME'),
};

const reducers: Reducers<State> = {
  UNAVAILABLETIME_SET_LOADING: set('loading'),
  UNAVAILABLETIME_SET_IS_FETCHING: set('isFetching'),
  UNAVAILABLETIME_SET_DATA: set('data', 'data'),
};

const storage = new UnavailableTimeStorage();

const { load, add, change, remove } = ownRecords<UnavailablePeriod, PeriodBody>({
  actions: {
    load: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME',
    setData: 'UNAVAILABLETIME_SET_DATA',
    onChange: 'CALENDAR_SET_UNAVAILABLETIME_TO_CALENDAR',
    setLoading: 'UNAVAILABLETIME_SET_LOADING',
    setFetching: 'UNAVAILABLETIME_SET_IS_FETCHING',
    // The offers depend on when the interpreter works.
    reloadAfterEdit: 'BOOKING_GET_POTENTIAL_BOOKING',
  },
  requests: {
    load: UnavailableTimeService.getUnavailabeTime,
    add: UnavailableTimeService.newUnavailableTime,
    change: (id, period) => UnavailableTimeService.updateUnavailableTime({ ...period, id }),
    remove: UnavailableTimeService.deleteUnavailableTime,
  },
  storage: { get: storage.getUnavailableTime, set: storage.setUnavailableTime },
  toBody: ({ translator_unavailable_booking_types: types, ...period }) => ({
    ...period,
    booking_types: types.map(({ booking_type }) => booking_type),
  }),
  toRecord: ({ booking_types, ...period }) => ({
    ...period,
    translator_unavailable_booking_types: booking_types.map((booking_type) => ({ booking_type })),
  }),
  identity: ['unavailable_from', 'unavailable_until'],
});

const sagas = [
  ...ignoreErrors({ UNAVAILABLETIME_GET_UNAVAILABLE_TIME: interpretersOnly(load) }),
  ...alertErrors({
    UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: add,
    UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: change,
    UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: remove,
  }),
];

export const unavailableTime = defineModule({
  name: 'unavailableTime',
  state,
  actions,
  reducers,
  sagas,
});
