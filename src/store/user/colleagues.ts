/*
 * Loads the people of a customer department, either the department in the stored account or one
 * whose id the caller passes. The saga handles the second case: it fetches the list, puts it in
 * the store and then hands the same array to the optional callback.
 */
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authorised, fetchWithSpinner, ignoreErrors, parsed, put, recordsIn } from '../kit';
import { storedAccount } from '../session/profiles';
import type { Id } from './records';
import type { UserState } from './slice';

type Person = { id: number; name: string; [field: string]: any };

export const colleagueRequests = {
  departmentCustomers: parsed(async (): Promise<{ customers: Person[]; [field: string]: any }> => {
    const { customer_data } = await storedAccount();
    const path = `${ApiEndpoints.departments}/${pathSegment(customer_data.department_id)}`;
    const { department } = (await authorised.get(`${path}?include=customers`)).data;
    // The department's other fields pass through. Without a department, the spread adds nothing
    // and `recordsIn` gets undefined.
    return { ...department, customers: recordsIn<Person>(department?.customers, 'name') };
  }),

  getUsersDepartCustomers: async (departmentId: Id): Promise<Person[]> =>
    recordsIn<Person>(
      (await authorised.get(ApiEndpoints.usersDepartmentCustomers(departmentId))).data,
      'name',
    ),
};

declare module '@/core/appStore' {
  interface ActionFields {
    GET_USER_DEPARTMENT_CUSTUMER: { payload: Id; cb?: (customers: any[]) => void };
    SET_USER_DEPARTMENT_CUSTOMER: { payload: UserState['customers'] };
  }
}

export const colleagueSagas = ignoreErrors({
  *GET_USER_DEPARTMENT_CUSTUMER({ payload: departmentId, cb }) {
    const customers = yield* fetchWithSpinner(
      'USER_SET_LOADING',
      colleagueRequests.getUsersDepartCustomers,
      departmentId,
    );
    yield put({ type: 'SET_USER_DEPARTMENT_CUSTOMER', payload: customers });
    // Comes after the put, and is skipped when the request throws.
    if (typeof cb === 'function') cb(customers);
  },
});
