import { client } from '@/core/http/backend';
import { ApiEndpoints } from '@/core/http/endpoints';
import { authorised } from '../../kit/authorised';

type Named = { id: number; name: string };
type Verbiages = Record<string, Record<string, string>>;

// Each gives the whole answer body.
export const referenceLists = {
  getMunicipalities: async (): Promise<{ data?: { municipalities?: Named[] } }> =>
    (await authorised.get(`${ApiEndpoints.municipalities}?all=true`)).data,

  getTrainings: async (): Promise<{ data: { trainings?: Named[] } }> => {
    const query = 'all=true&fields[trainings]=id,name&sort=name&filter[enabled]=1';
    return (await authorised.get(`${ApiEndpoints.trainings}?${query}`)).data;
  },

  /** The texts of notifications come in all languages at once. */
  getVerbiages: async (_language = 'en'): Promise<Verbiages> =>
    (await client.get(ApiEndpoints.verbiage)).data,
};
