/*
 * Fetches whether an interpreter is employed and combines it with the profile's own answer. A
 * loaded `false` counts as an answer, because `??` falls back to the profile only for null or
 * undefined.
 */
import { ApiEndpoints } from '@/core/http/endpoints';
import { authorised, fetchForAccount, ignoreErrors, put } from '../kit';
import type { Id } from './records';
import type { UserState } from './slice';

export const employmentRequests = {
  getUserEmploymentStatus: (interpreterId: Id): Promise<{ is_employed_translator: boolean }> =>
    authorised.get(ApiEndpoints.employmentStatus(interpreterId)),
};

type Employment = Pick<UserState, 'userDetails' | 'userEmploymentStatus'>;

/** Whether the agency employs the interpreter. Uses the profile until the status has loaded. */
export const isEmployed = ({ userDetails, userEmploymentStatus }: Employment): boolean =>
  !!(userEmploymentStatus ?? userDetails?.translator_data?.is_employee);

declare module '@/core/appStore' {
  interface ActionFields {
    USER_GET_USER_EMPLOYEMENT_STATUS: { id: Id };
    USER_SET_USER_EMPLOYEMENT_STATUS: { payload: boolean };
  }
}

export const employmentSagas = ignoreErrors({
  *USER_GET_USER_EMPLOYEMENT_STATUS({ id }) {
    const status = yield* fetchForAccount(employmentRequests.getUserEmploymentStatus, id);
    // Without a status nothing is put, so the store keeps its value and `isEmployed` goes on using
    // what it had.
    if (status)
      yield put({
        type: 'USER_SET_USER_EMPLOYEMENT_STATUS',
        payload: status.is_employed_translator,
      });
  },
});
