import { client } from '@/core/http/backend';
import { Config } from '@/core/config';
import { ApiEndpoints } from '@/core/http/endpoints';

type Token = { token_type: string; access_token: string };

/** The app's own token, for the one request that needs one before anybody is signed in. */
export const appToken = async (): Promise<Token> => {
  const { data: tenant } = await client.get(
    `${Config.CONFIG_API_PATH}api/v1/tenants/${Config.TENANT_ID}`,
  );
  const form = new FormData();
  form.append('client_id', tenant.client_id);
  form.append('grant_type', 'client_credentials');
  form.append('tenant', tenant.uuid);
  return (await client.post(`${Config.AUTH_API_PATH}api/v1${ApiEndpoints.authToken}`, form)).data;
};
