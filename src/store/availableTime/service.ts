import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';
import type { TimeWindow } from '@/core/sharedHelpers/timeSlots';
import { authorised } from '../kit/authorised';
import { bodyOf } from '../kit/bodyOf';
import { parsed } from '../kit/parsed';
import type { ScheduleBody } from './scheduleForm';

/** What a customer has chosen so far; the levels as a list or as text, with commas between them. */
export type Wish = {
  booking_type: string;
  from_language_id: Id;
  translator_level_ids?: Id[] | string;
};

export type ProbabilityRequest = Record<string, unknown>;

const schedules = ApiEndpoints.translatorAvailableTime;

export const AvailableTimeService = {
  getAvailabeTime: async (): Promise<{ translator_weekly_schedules: AvailabilityRecord[] }> =>
    (await authorised.get(`${schedules}?formatter=daily&include=days`)).data.data,

  addAvailableTime: parsed((body: ScheduleBody) =>
    bodyOf(authorised.post(`${schedules}?formatter=daily`, body)),
  ),

  updateAvailableTime: parsed(({ id, data }: { id: Id; data: ScheduleBody }) =>
    bodyOf(authorised.put(`${schedules}/${pathSegment(id)}?formatter=daily`, data)),
  ),

  deleteAvailableTime: parsed(
    async (id: Id) => (await authorised.delete(`${schedules}/${pathSegment(id)}`)).data,
  ),

  async getTranslatorAvailabeDates(wish: Wish): Promise<{ dates: string[] }> {
    const { booking_type, from_language_id, translator_level_ids = '' } = wish;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}`;
    const path = ApiEndpoints.translatorAvailableDates;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    return data.data;
  },

  async getTranslatorAvailabeTimeSlots(
    wish: Wish & { date: string },
  ): Promise<{ timeslots: TimeWindow[] }> {
    const { booking_type, from_language_id, date, translator_level_ids = '' } = wish;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}&date=${date}`;
    const path = ApiEndpoints.translatorAvailableDatesTimeSlots;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    return data.data;
  },

  getBookingAssignmentPrbabilty: parsed(
    async (
      request: ProbabilityRequest,
    ): Promise<{ data: { assignment_probabilities: Record<string, number> } }> =>
      (await authorised.post(ApiEndpoints.assignmentProbabilities, request)).data,
  ),
};
