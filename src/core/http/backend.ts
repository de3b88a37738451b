import { platform } from '@/platform/device';
import { Config } from '../config';
import { type TokenRecord, TokenStore } from '../storage';
import { throwIfError } from './serviceError';

export const apiUrl = (path: string) => `${Config.API_PATH}api/v3${path}`;

type Token = Pick<TokenRecord, 'token_type' | 'access_token'>;

/**
 * The headers of a request for the current account, or for the owner of a given token. Sent without
 * a token that can't be read just now, it would be refused as if the session had ended.
 */
export const authHeaders = async (token?: Token): Promise<Record<string, string>> => {
  const { token_type, access_token } = token ?? throwIfError(await TokenStore.getUserToken());
  return {
    ...(access_token && { Authorization: `${token_type} ${access_token}` }),
    'Content-Type': 'application/json',
  };
};

/** Which app something was done in, as the back-end notes it. */
export const origin = platform === 'ios' ? 'qm-mobile-ios' : 'qm-mobile-android';
