import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import type { Id, Statistics } from '../records';

type Fields = Record<string, unknown>;

const changeProfile = async (fields: Fields) =>
  (await authorised.put(ApiEndpoints.profile, fields)).data;

const savePreferences = parsed(
  async (preferences: Fields) =>
    (await authorised.post(ApiEndpoints.userNotificationPreference, preferences)).data,
);

export const profile = {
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
