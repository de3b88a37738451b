import { apiUrl, authHeaders } from '@/core/http/api';
import { client } from '@/core/http/client';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { bodyOf, parsed, recordsIn } from '../kit';
import { requestAppToken } from '../session/tokens';
import type { Id } from './records';

type Fields = Record<string, unknown>;
type Named = { id: number; name: string };

const readPublic = async (path: string) => (await client.get(apiUrl(path))).data.data;

/** The server's error messages, which come as a list or by field. */
const errorsIn = (failure: any): string[] =>
  Object.values<any>(failure?.response?.data?.items?.errors ?? {}).flat();

export const registrationRequests = {
  sendVerificationEmail: parsed((request: { email: string; error: false }) =>
    bodyOf(client.post(apiUrl(ApiEndpoints.verify), request)),
  ),

  verifyToken: parsed(
    async (token: string): Promise<{ email?: string; municipality_ids?: Named[] | string }> =>
      (await readPublic(`${ApiEndpoints.verify}/${pathSegment(token)}`)).verify_customer,
  ),

  getCompanies: parsed(async (municipalityId: Id): Promise<Named[]> => {
    const query = `municipality_id=${encodeURIComponent(municipalityId)}`;
    const data = await readPublic(`${ApiEndpoints.publicCompanies}?${query}`);
    return recordsIn<Named>(data?.companies, 'name');
  }),

  getDepartments: parsed(async (companyId: Id): Promise<Named[]> => {
    const query = `company_id=${encodeURIComponent(companyId)}`;
    const data = await readPublic(`${ApiEndpoints.publicDepartments}?${query}`);
    return recordsIn<Named>(data?.departments, 'name');
  }),

  createCustomer: parsed((customer: Fields) =>
    bodyOf(client.post(apiUrl(ApiEndpoints.publicCreateCustomer), customer)),
  ),

  async register(customer: Fields) {
    try {
      const headers = await authHeaders(await requestAppToken());
      return await bodyOf(HttpClient.post(ApiEndpoints.customerRegister, customer, { headers }));
    } catch (failure) {
      const { message, ...error } = parsedError(failure);
      // A 401 means that the server has rejected the app's own token: its message isn't for users.
      const text = error.status === 401 ? get('SOMETHING_WENT_WRONG') : message;
      throw { ...error, message: errorsIn(failure).join('\n') || text };
    }
  },
};
