import { addressOf, client } from '@/core/http/backend';
import { ApiEndpoints } from '@/core/http/endpoints';
import { hasFields } from '@/core/hasFields';
import { AccountStore } from '@/core/storage';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';

export type CustomerType = { id: number; name: string; enabled: boolean };

const enabledTypes = async (): Promise<CustomerType[]> => {
  const { data } = await client.get(addressOf(`${ApiEndpoints.publicCustomerTypes}/?all=1`));
  return data.data.customer_types.filter(({ enabled }: CustomerType) => enabled === true);
};

/** The kinds of organisation that customers belong to. */
export const CustomerTypeService = {
  getAll: parsed(async (): Promise<CustomerType[]> => {
    try {
      const { data } = await authorised.get(`${ApiEndpoints.customerTypes}?all=true`);
      return data.data.customer_types;
    } catch (failure) {
      // Who registers has no account yet, and chooses among those that anybody may see.
      if (hasFields(await AccountStore.getUserDetails())) throw failure;
      return enabledTypes();
    }
  }),

  public: parsed(enabledTypes),
};
