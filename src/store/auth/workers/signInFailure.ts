import type { AxiosResponse } from 'axios';
import { ApiEndpoints } from '@/core/http/endpoints';
import { parsedError } from '@/core/http/serviceError';
import { get } from '@/i18n';

/** Only the request for the token carries the name and the password. */
const refusesCredentials = ({ status, config, data }: AxiosResponse) =>
  !!config.url?.endsWith(ApiEndpoints.authToken) &&
  (status === 400 || status === 401) &&
  data?.error !== 'invalid_client';

/**
 * What a failed sign-in says. It comes with the back-end's answer, with nothing when there was none,
 * or with an error of the device, which could not keep the session.
 */
export const signInFailure = (failure?: AxiosResponse | Error): string => {
  if (!failure) return get('NETWORK_ERROR');
  if (!('config' in failure) || failure.status >= 500) return get('SOMETHING_WENT_WRONG');
  if (refusesCredentials(failure)) return get('INVALID_CREDENTIALS');
  return parsedError({ isAxiosError: true, response: failure }).message;
};
