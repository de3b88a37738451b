import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { bodyOf } from '../kit/bodyOf';
import { parsed } from '../kit/parsed';
import { storedAccount } from '../session/profiles';
import type { PeriodBody, UnavailablePeriod } from './records';

const path = ApiEndpoints.translatorUnavailableTimes;

export const UnavailableTimeService = {
  async getUnavailabeTime(): Promise<{ translator_unavailable_times: UnavailablePeriod[] }> {
    const { id } = await storedAccount();
    const options = 'sort=-id&include=translator_unavailable_booking_types';
    const query = `all=true&filter[translator_id]=${id}&${options}`;
    return (await authorised.get(`${path}?${query}`)).data.data;
  },

  newUnavailableTime: parsed((body: PeriodBody) => bodyOf(authorised.post(path, body))),

  updateUnavailableTime: parsed((body: PeriodBody & { id: Id }) =>
    bodyOf(authorised.put(`${path}/${pathSegment(body.id)}`, body)),
  ),

  deleteUnavailableTime: parsed(
    async (id: Id) => (await authorised.delete(`${path}/${pathSegment(id)}`)).data,
  ),
};
