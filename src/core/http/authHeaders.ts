import { TokenStore, type TokenRecord } from '../storage';

type Token = Pick<TokenRecord, 'token_type' | 'access_token'>;

/** The headers of a request for the current account, or for the owner of a given token. */
export const authHeaders = async (token?: Token): Promise<Record<string, string>> => {
  const { token_type, access_token } = token ?? (await TokenStore.getUserToken());
  return {
    ...(access_token && { Authorization: `${token_type} ${access_token}` }),
    'Content-Type': 'application/json',
  };
};
