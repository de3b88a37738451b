import { client } from '@/core/http/backend';
import { ApiEndpoints } from '@/core/http/endpoints';

type Application = Record<string, unknown>;

/** Applying for other work with the partner firm, whose service knows nothing of the user's session. */
export const jobApplication = {
  getKalmeoFields: async (): Promise<{ data: { candidate_fields: Record<string, any>[] } }> => {
    const query = 'filter[key]=industries,services,availability';
    return (await client.get(`${ApiEndpoints.getKalmeoFields}?${query}`)).data;
  },
  validateKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.validateKalmeoApplication, application),
  submitKalmeoApplication: (application: Application) =>
    client.post(ApiEndpoints.submitKalmeoApplication, application),
};
