import axios from 'axios';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { Config } from '../config';
import { type TokenRecord, TokenStore } from '../storage';
import { readable, refusal } from './serviceError';

/** Gateways give up sooner, so that no change that still succeeds is called a failure here. */
const REQUEST_TIMEOUT = 60_000;

export const client = axios.create({ timeout: REQUEST_TIMEOUT });

// What stands between, such as the network of a hotel, may answer with a page of its own and a good
// status: a change would be called done that nobody has seen.
client.interceptors.response.use((answer) => {
  if (typeof answer.data === 'string' && /^\s*<(!doctype|html)\b/i.test(answer.data))
    throw refusal(get('SOMETHING_WENT_WRONG'));
  return answer;
});

export const addressOf = (path: string) => `${Config.API_PATH}api/v3${path}`;

type Token = Pick<TokenRecord, 'token_type' | 'access_token'>;

/**
 * The headers of a request for the current account, or for the owner of a given token. Sent without
 * a token that can't be read just now, it would be refused as if the session had ended.
 */
export const authHeaders = async (token?: Token): Promise<Record<string, string>> => {
  const { token_type, access_token } = token ?? readable(await TokenStore.getUserToken());
  return {
    ...(access_token && { Authorization: `${token_type} ${access_token}` }),
    'Content-Type': 'application/json',
  };
};

/** Which app something was done in, as the back-end notes it. */
export const origin = platform === 'ios' ? 'qm-mobile-ios' : 'qm-mobile-android';
