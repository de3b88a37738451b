import { BookingType } from '@/core/constants';
import { ApiEndpoints } from '@/core/http/endpoints';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import {
  authorised,
  defineModule,
  fetchWithSpinner,
  ignoreErrors,
  parsed,
  payloadAction,
  plainAction,
  put,
  recordsIn,
  set,
  type Reducers,
} from './kit';

export type CustomerType = { id: number; name: string; [field: string]: any };

export const ProjectService = {
  customerTypes: parsed(async () => {
    const { data } = await authorised.get(`${ApiEndpoints.customerTypes}?all=true`);
    return { customer_types: recordsIn<CustomerType>(data?.customer_types, 'name') };
  }),

  saveTypes: parsed(
    async (fields: object) => (await authorised.put(ApiEndpoints.profile, fields)).data,
  ),
};

const { phone, physical, videoJitsi, videoSkype, videoPhysical, convey } = BookingType;

const state = {
  loading: false,
  bookingTypes: [
    { type: phone, translationCode: 'TELEPHONE' },
    { type: physical, translationCode: 'PHYSICAL' },
    { type: videoJitsi, translationCode: 'JITSI' },
    { type: videoSkype, translationCode: 'SKYPE' },
    { type: videoPhysical, translationCode: 'VIDEO_PHYSICAL' },
    { type: convey, translationCode: 'CONVEYING_SERVICE' },
  ] as { type: string; translationCode: string }[],
  customerTypes: [] as CustomerType[],
};

declare module '@/core/appStore' {
  interface RootState {
    project: typeof state;
  }
  interface ActionFields {
    PROJECT_SAVE_PROJECT_TYPES: { payload: object };
    PROJECT_SET_LOADING: { payload: boolean };
    PROJECT_SET_CUSTOMER_TYPES: { types: (typeof state)['customerTypes'] };
    PROJECT_SET_BOOKING_TYPES: { types: (typeof state)['bookingTypes'] };
  }
}

const actions = {
  getCustomerTypes: plainAction('PROJECT_GET_CUSTOMER_TYPES'),
  saveProjectTypes: payloadAction('PROJECT_SAVE_PROJECT_TYPES'),
};

const reducers: Reducers<typeof state> = {
  PROJECT_SET_LOADING: set('loading'),
  PROJECT_SET_CUSTOMER_TYPES: set('customerTypes', 'types'),
  PROJECT_SET_BOOKING_TYPES: set('bookingTypes', 'types'),
};

const sagas = ignoreErrors({
  *PROJECT_GET_CUSTOMER_TYPES() {
    const response = yield* fetchWithSpinner('PROJECT_SET_LOADING', ProjectService.customerTypes);
    yield put({ type: 'PROJECT_SET_CUSTOMER_TYPES', types: response.customer_types });
  },

  *PROJECT_SAVE_PROJECT_TYPES({ payload }) {
    yield* fetchWithSpinner('PROJECT_SET_LOADING', ProjectService.saveTypes, payload);
    setTimeout(() => showToast(get('SUCCESS')), 500);
    yield put({ type: 'USER_GET_USER_DETAILS' });
  },
});

export const project = defineModule({ name: 'project', state, actions, reducers, sagas });
