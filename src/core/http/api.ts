import { platform } from '@/platform/device';
import { Config } from '../config';
import { type TokenRecord, TokenStore } from '../storage';
import { throwIfError } from './serviceError';

export const apiUrl = (path: string) => `${Config.API_PATH}api/v3${path}`;

type Token = Pick<TokenRecord, 'token_type' | 'access_token'>;

/**
 * Headers for the current account, or for the given token. Throws if the token can't be read from
 * the device: without it, the server would respond with 401 and the user would be signed out.
 */
export const authHeaders = async (token?: Token): Promise<Record<string, string>> => {
  const { token_type, access_token } = token ?? throwIfError(await TokenStore.getUserToken());
  return {
    ...(access_token && { Authorization: `${token_type} ${access_token}` }),
    'Content-Type': 'application/json',
  };
};

/** Sent with new and changed records: the server stores which app they came from. */
export const clientName = platform === 'ios' ? 'qm-mobile-ios' : 'qm-mobile-android';
