/*
 * Loads customer types for the store, with the full list for signed-in users and the enabled
 * public ones for others. The authorised request goes first; only when it fails does the code look
 * at the stored account to choose between the fallback and the error.
 */
import { call } from '@redux-saga/core/effects';
import { hasFields } from '@/core/hasFields';
import { apiUrl } from '@/core/http/api';
import { client } from '@/core/http/client';
import { ApiEndpoints } from '@/core/http/endpoints';
import { AccountStore } from '@/core/storage';
import { authorised, ignoreErrors, parsed, put, recordsIn, withSpinner } from '../kit';
import type { UserState } from './slice';

export type CustomerType = { id: number; name: string; enabled: boolean };

/**
 * Sends no authorisation, so it also works without an account. The strict comparison drops types
 * whose `enabled` is missing.
 */
const enabledTypes = async (): Promise<CustomerType[]> => {
  const { data } = await client.get(apiUrl(`${ApiEndpoints.publicCustomerTypes}/?all=1`));
  return recordsIn<CustomerType>(data.data?.customer_types, 'name').filter(
    ({ enabled }) => enabled === true,
  );
};

/** Customer types are kinds of organisations, such as hospitals. */
export const CustomerTypeService = {
  getAll: parsed(async (): Promise<CustomerType[]> => {
    try {
      const { data } = await authorised.get(`${ApiEndpoints.customerTypes}?all=true`);
      return recordsIn<CustomerType>(data?.customer_types, 'name');
    } catch (failure) {
      // Before the sign-in, the server only returns the public list of customer types.
      if (hasFields(await AccountStore.getUserDetails())) throw failure;
      return enabledTypes();
    }
  }),

  public: parsed(enabledTypes),
};

/**
 * Lets errors through to whoever delegates to it; the saga below relies on `ignoreErrors` for
 * them.
 */
export function* loadCustomerTypes() {
  const payload: CustomerType[] = yield call(CustomerTypeService.getAll);
  yield put({ type: 'USER_SET_CUSTOMER_TYPES', payload });
}

declare module '@/core/appStore' {
  interface ActionFields {
    USER_SET_CUSTOMER_TYPES: { payload: UserState['customerTypes'] };
  }
}

export const customerTypeSagas = ignoreErrors({
  *USER_GET_CUSTOMER_TYPES() {
    yield* withSpinner('USER_SET_LOADING', loadCustomerTypes());
  },
});
