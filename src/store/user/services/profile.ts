import { authHeaders } from '@/core/http/authHeaders';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { inSession } from '@/core/http/expiredSession';
import { HttpClient } from '@/core/http/httpClient';
import { readable } from '@/core/http/serviceError';
import { AccountStore, TokenStore, unwatched } from '@/core/storage';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import type { Id, Statistics, User } from '../records';
import { profileIn } from './profileIn';
import { profileInclude } from './profileInclude';

type Fields = Record<string, unknown>;
type Profile = { user: User; [field: string]: unknown };

const changeProfile = async (fields: Fields) =>
  (await authorised.put(ApiEndpoints.profile, fields)).data;

const savePreferences = parsed(
  async (preferences: Fields) =>
    (await authorised.post(ApiEndpoints.userNotificationPreference, preferences)).data,
);

const fullInclude = () =>
  profileInclude(
    'black_listed_municipalities',
    'training_records.training',
    'languages.level%20',
    'customer_data.department.company.municipality',
  );

export const profile = {
  /** Other reads fail by themselves; a profile that is refused says that the session is over. */
  user: parsed(async (): Promise<Profile> => {
    const token = readable(await TokenStore.getUserToken());
    const headers = await authHeaders(token);
    const path = `${ApiEndpoints.profile}?include=${fullInclude()}`;
    const { data } = await inSession(token.access_token, () => HttpClient.get(path, { headers }));
    return profileIn(data);
  }),

  /** The profile behind a token from the admin app. The person's tenants are kept on the device. */
  userByToken: parsed(async (token: string): Promise<Profile> => {
    const headers = await authHeaders({ token_type: 'Bearer', access_token: token });
    const path = `${ApiEndpoints.profile}?include=${profileInclude()}`;
    const found: Profile = profileIn((await HttpClient.get(path, { headers })).data);
    try {
      const { data } = await HttpClient.get(ApiEndpoints.tenants, { headers });
      unwatched(AccountStore.setUserTenants(data.data.tenants, found.user.id));
    } catch {
      // The tenants are asked for again at the next sign-in; the person can work without them.
    }
    return found;
  }),

  updateProfileSettings: changeProfile,
  settings: parsed(changeProfile),
  changePassword: parsed(changeProfile),

  saveNotifPreference: savePreferences,
  saveNotifSounds: savePreferences,
  notifPreferences: parsed(async (userId: Id) => {
    const path = `${ApiEndpoints.userNotificationPreference}/${pathSegment(userId)}`;
    return (await authorised.get(path)).data.data;
  }),

  /** The query is a ready text such as "date_range=due,2024-01-01,2024-02-01". */
  statistics: parsed(async (query?: string): Promise<Statistics> => {
    const { data } = await authorised.get(ApiEndpoints.statistics + (query ? `?${query}` : ''));
    return data.data;
  }),

  getAvailabilityMaxHours: parsed(
    async (): Promise<number> =>
      (await authorised.get(ApiEndpoints.maxAvailableHours)).data.data.maximum_available_hours,
  ),
  updateTranslatorAvailability: parsed(
    async (availability: Fields) =>
      (await authorised.put(ApiEndpoints.translatorsAvailability, availability)).data,
  ),
  getUserEmploymentStatus: async (
    interpreterId: Id,
  ): Promise<{ is_employed_translator: boolean }> =>
    (await authorised.get(ApiEndpoints.employmentStatus(interpreterId))).data,

  hideSlider: parsed(
    async ({ id, param }: { id: Id; param: Fields }) =>
      (await authorised.put(`${ApiEndpoints.sliderSeen}/${pathSegment(id)}`, param)).data,
  ),
};
