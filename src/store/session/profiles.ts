import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { authHeaders } from '@/core/http/api';
import { ApiEndpoints } from '@/core/http/endpoints';
import { HttpClient } from '@/core/http/httpClient';
import { parsed, throwIfError } from '@/core/http/serviceError';
import { readInSession } from '@/core/http/session';
import { AccountStore, fireAndForget, type StoredAccount } from '@/core/storage';
import { requireField } from '../kit/responses';
import { normalizeUser } from '../user/normalizeUser';
import type { User } from '../user/records';

export const storedAccount = async (): Promise<StoredAccount> => {
  const account = throwIfError(await AccountStore.getUserDetails());
  if (!hasFields(account)) throw new Error('Nobody is signed in');
  return account as StoredAccount;
};

/**
 * The profile in a response. Throws without a user: storing such a profile would sign the user out.
 */
export const profileIn = <Profile extends { user: User }>(body: { data?: Profile }): Profile => {
  const profile = requireField(body, 'data').data!;
  return { ...profile, user: normalizeUser(requireField(profile.user, 'id')) };
};

export const profileInclude = (...more: string[]) =>
  [
    'languages',
    'customer_data',
    'customer_data.department',
    'translator_data',
    'customer_notification_types',
    'translator_notification_setting',
    'translator_customer_types',
    'countries',
    'blacklisted_users.translator',
    'booking_types',
    'survey.survey_question',
    'disallowed_customer_types',
    'slider.slider_slide',
    ...(Config.NEW_NOTIFICATION_PREFERENCE === 'false'
      ? []
      : ['user_notification_preference.template']),
    ...more,
  ].join(',');

type Profile = { user: User; [field: string]: unknown };

const fullInclude = () =>
  profileInclude(
    'black_listed_municipalities',
    'training_records.training',
    'languages.level%20',
    'customer_data.department.company.municipality',
  );

export const profiles = {
  /** Loads the current user's profile. If the session has expired, signs the user out. */
  user: parsed(async (): Promise<Profile> => {
    const path = `${ApiEndpoints.profile}?include=${fullInclude()}`;
    const { data } = await readInSession((headers) => HttpClient.get(path, { headers }));
    return profileIn(data);
  }),

  /**
   * Loads the profile with the access token of a link from the admin app, and stores the user's
   * tenants.
   */
  userByToken: parsed(async (token: string): Promise<Profile> => {
    const headers = await authHeaders({ token_type: 'Bearer', access_token: token });
    const path = `${ApiEndpoints.profile}?include=${profileInclude()}`;
    const found: Profile = profileIn((await HttpClient.get(path, { headers })).data);
    try {
      const { data } = await HttpClient.get(ApiEndpoints.tenants, { headers });
      fireAndForget(AccountStore.setUserTenants(data.data.tenants, found.user.id));
    } catch {
      // Ignore the failure: the tenants are loaded again at the next sign-in.
    }
    return found;
  }),
};
