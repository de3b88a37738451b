import { ApiEndpoints } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { parsed } from '../kit/parsed';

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
