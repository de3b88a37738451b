import { addressOf, client } from '@/core/http/backend';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authHeaders } from '@/core/http/authHeaders';
import { HttpClient } from '@/core/http/httpClient';
import { parsed } from '../../kit/parsed';
import type { Id } from '../records';
import { appToken } from './appToken';

type Fields = Record<string, unknown>;
type Named = { id: number; name: string };

const readPublic = async (path: string) => (await client.get(addressOf(path))).data.data;

/** Becoming a customer, before there is an account. Only `register` asks with a token. */
export const registration = {
  sendVerificationEmail: parsed(
    async (request: { email: string; error: false }) =>
      (await client.post(addressOf(ApiEndpoints.verify), request)).data,
  ),

  verifyToken: parsed(
    async (token: string): Promise<{ municipality_ids: Named[] | string }> =>
      (await readPublic(`${ApiEndpoints.verify}/${pathSegment(token)}`)).verify_customer,
  ),

  getCompanies: parsed(async (municipalityId: Id): Promise<Named[]> => {
    const query = `municipality_id=${encodeURIComponent(municipalityId)}`;
    return (await readPublic(`${ApiEndpoints.publicCompanies}?${query}`)).companies;
  }),

  getDepartments: parsed(async (companyId: Id): Promise<Named[]> => {
    const query = `company_id=${encodeURIComponent(companyId)}`;
    return (await readPublic(`${ApiEndpoints.publicDepartments}?${query}`)).departments;
  }),

  createCustomer: parsed(
    async (customer: Fields) =>
      (await client.post(addressOf(ApiEndpoints.publicCreateCustomer), customer)).data,
  ),

  /** Registers a customer who pays by invoice. */
  register: parsed(async (customer: Fields) =>
    HttpClient.post(ApiEndpoints.customerRegister, customer, {
      headers: await authHeaders(await appToken()),
    }),
  ),
};
