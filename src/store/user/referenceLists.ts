import { call } from '@redux-saga/core/effects';
import isEqual from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { client } from '@/core/http/client';
import { ApiEndpoints } from '@/core/http/endpoints';
import { authorised, bodyOf, ignoreErrors, put, recordsIn } from '../kit';
import type { UserState } from './slice';

type Named = { id: number; name: string };
type Verbiages = Record<string, Record<string, string>>;

export const referenceListRequests = {
  getMunicipalities: (): Promise<{ data?: { municipalities?: Named[] } }> =>
    authorised.get(`${ApiEndpoints.municipalities}?all=true`),

  getTrainings: async (): Promise<{ data: { trainings?: Named[] } }> => {
    const query = 'all=true&fields[trainings]=id,name&sort=name&filter[enabled]=1';
    return authorised.get(`${ApiEndpoints.trainings}?${query}`);
  },

  async getVerbiages(_language = 'en'): Promise<Verbiages> {
    const texts = await bodyOf(client.get(ApiEndpoints.verbiage));
    if (!hasFields(texts)) throw new SyntaxError('The response has no texts');
    return texts;
  },
};

declare module '@/core/appStore' {
  interface ActionFields {
    USER_GET_TRAININGS: { payload?: object };
    USER_SET_TRAININGS: { payload: { trainings?: UserState['trainings'] } };
    GET_VERBIAGES: { payload?: string };
    SET_VERBIAGES: { payload: Verbiages };
    USER_SET_MUNICIPALITIES: { payload: UserState['municipalities'] };
  }
}

export const referenceListSagas = ignoreErrors({
  *USER_GET_TRAININGS() {
    const { data } = yield call(referenceListRequests.getTrainings);
    yield put({ type: 'USER_SET_TRAININGS', payload: data });
  },

  *GET_VERBIAGES({ payload: language }) {
    const payload = yield call(referenceListRequests.getVerbiages, language);
    const { verbiages } = AppStore.getState().user;
    // Every screen loads the texts of notifications. Keep the old object if they are unchanged: a
    // new object would re-render all notifications.
    if (!isEqual(payload, verbiages)) yield put({ type: 'SET_VERBIAGES', payload });
  },

  *USER_GET_MUNICIPALITIES() {
    const { data } = yield call(referenceListRequests.getMunicipalities);
    const payload = recordsIn(data?.municipalities);
    yield put({ type: 'USER_SET_MUNICIPALITIES', payload });
  },
});
