import { ApiEndpoints } from '@/core/endpoints';
import { authorised } from '../authorised';
import { parsed } from '../parsed';

export type CustomerType = { id: number; name: string; [field: string]: any };

export const ProjectService = {
  customerTypes: parsed(
    async (): Promise<{ customer_types: CustomerType[] }> =>
      (await authorised.get(`${ApiEndpoints.customerTypes}?all=true`)).data.data,
  ),

  /** Saves a choice of types into the profile. */
  saveTypes: parsed(
    async (fields: object) => (await authorised.put(ApiEndpoints.profile, fields)).data.data,
  ),
};
