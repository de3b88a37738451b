import { Config } from '@/core/config';
import { client } from '@/core/http/client';
import { ApiEndpoints } from '@/core/http/endpoints';
import { isRejectedByServer } from '../kit/requests';
import { requireField } from '../kit/responses';

/** The OAuth client and the API URL of the build's tenant. */
type Tenant = { client_id: string; uuid: string; api_endpoint: string };

type Token = { token_type: string; access_token: string; [field: string]: unknown };

export const formData = (fields: Record<string, string>) => {
  const data = new FormData();
  for (const [name, value] of Object.entries(fields)) data.append(name, value);
  return data;
};

export const fetchTenant = async (signal?: AbortSignal): Promise<Tenant> => {
  const url = `${Config.CONFIG_API_PATH}api/v1/tenants/${Config.TENANT_ID}`;
  return requireField((await client.get(url, { signal })).data, 'client_id');
};

const requestToken = async (
  { client_id, uuid }: Tenant,
  grant: Record<string, string>,
  signal?: AbortSignal,
): Promise<Token> => {
  const url = `${Config.AUTH_API_PATH}api/v1${ApiEndpoints.authToken}`;
  const request = formData({ client_id, tenant: uuid, ...grant });
  return requireField((await client.post(url, request, { signal })).data, 'access_token');
};

export const requestUserToken = (
  tenant: Tenant,
  username: string,
  password: string,
  signal?: AbortSignal,
) => requestToken(tenant, { grant_type: Config.GRANT_TYPE!, username, password }, signal);

/** Requests the app's own token, with which new customers register. */
export const requestAppToken = async () =>
  requestToken(await fetchTenant(), { grant_type: 'client_credentials' });

export const canSignIn = async (username: string, password: string): Promise<boolean> => {
  try {
    await requestUserToken(await fetchTenant(), username, password);
    return true;
  } catch (failure) {
    if (isRejectedByServer(failure)) return false;
    throw failure;
  }
};
