/*
 * Signs users in and sends the forms for forgotten and new passwords. `login` first lets
 * `getAppAuthorize` request and store a token, then loads the profile for the caller with it. The
 * token is therefore on the device before the sign-in is complete, and a later failure has to
 * remove it through `deleteUnusedToken`. The abort signal is handed to each request of a sign-in,
 * so cancelling stops whichever one is running.
 */
import { isAxiosError } from 'axios';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/api';
import { client } from '@/core/http/client';
import { ApiEndpoints } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { parsed } from '@/core/http/serviceError';
import { AccountStore, fireAndForget, TokenStore } from '@/core/storage';
import { bodyOf } from '../kit';
import { profileIn, profileInclude } from '../session/profiles';
import { fetchTenant, formData, requestUserToken } from '../session/tokens';
import type { Tenant, User } from '../user/records';

export type SignInRequest = { email: string; password: string; user_agent?: string };

export type PasswordReset = {
  email: string;
  token: string;
  password: string;
  password_confirmation: string;
};

type ProfileData = { user: User; tenants?: Tenant[]; [field: string]: unknown };

export const AppAuthorizeService = {
  /** Requests a token, and stores it and the user's tenants on the device. */
  async getAppAuthorize(
    { email, password }: SignInRequest,
    signal?: AbortSignal,
  ): Promise<{ id: User['id']; token_type: string; access_token: string }> {
    // The tenant comes first: the token request needs it, and its `api_endpoint` is the base of
    // the profile URL.
    const tenant = await fetchTenant(signal);
    const token = await requestUserToken(tenant, email, password, signal);
    // The headers are built from `token` directly, because it isn't stored until the end of this
    // method.
    const response = await client.get<{ data: ProfileData }>(
      `${tenant.api_endpoint}/api/v3${ApiEndpoints.profile}`,
      { headers: await authHeaders(token), signal },
    );
    const profile = profileIn(response.data);
    // A response without a user throws here, before anything has been stored.
    const { id } = profile.user;
    if (profile.tenants) await AccountStore.setUserTenants(profile.tenants, id);
    // `id` must come last: tokens are found by the user's id, but `token` can contain another id.
    await TokenStore.setUserToken({ ...profile, ...token, id });
    return { ...token, id };
  },
};

/** Deletes the token after a failed sign-in, unless the account is still in use on this device. */
export const deleteUnusedToken = async (id: User['id']) => {
  const account = await AccountStore.getUserById(id);
  // A deactivated account still counts as in use: only `isLogout` releases its token.
  const isInUse = hasFields(account) && !account.isLogout;
  // If the account can't be read, it may still be in use, so the token is kept.
  if (!isInUse && !(account instanceof Error)) await TokenStore.removeUserToken(id);
};

export const AuthService = {
  async login(request: SignInRequest, signal?: AbortSignal): Promise<ProfileData> {
    let id: User['id'] | undefined;
    try {
      const token = await AppAuthorizeService.getAppAuthorize(request, signal);
      ({ id } = token);
      const response = await HttpClient.get(`${ApiEndpoints.profile}?include=${profileInclude()}`, {
        headers: await authHeaders(token),
        signal,
      });
      return profileIn<ProfileData>(response.data);
    } catch (error) {
      // `id` is set once `getAppAuthorize` has finished, so earlier failures skip this. The
      // deletion isn't awaited, and the caller gets the original error.
      if (id !== undefined) fireAndForget(deleteUnusedToken(id));
      // Without a response this throws undefined, which `signInError` reports as a network error.
      // Errors of the device pass through unchanged.
      throw isAxiosError(error) ? error.response : error;
    }
  },

  forgotPassword: parsed((email: string) => {
    const url = `${Config.AUTH_API_PATH}api/v1${ApiEndpoints.forgotPassword}`;
    const fields = { email, base_url: Config.BASE_URL ?? '', tenant: Config.TENANT_ID! };
    return bodyOf(client.post(url, formData(fields)));
  }),

  resetPassword: parsed(({ email, token, password, password_confirmation }: PasswordReset) => {
    const url = `${Config.API_PATH}api/v1${ApiEndpoints.resetPassword}`;
    const fields = { email, token, password, password_confirmation, tenant: Config.TENANT_ID! };
    return bodyOf(client.post(url, formData(fields)));
  }),
};
