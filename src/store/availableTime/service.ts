import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { toList } from '@/core/serverValues';
import { persistedList, StorageKeys } from '@/core/storage';
import { type TimeWindow } from '@/core/timeSlots';
import type { AvailabilityRecord } from '@/core/weeklySchedules';
import { authorised, parsed, recordsIn, requireData, requireList, retryWrite } from '../kit';
import type { Row, ScheduleBody } from './scheduleForm';

export const storedSchedules = persistedList<AvailabilityRecord>(StorageKeys.AVAILABLE_TIME_KEY);

export const AvailableTimeStorage = {
  setAvailableTime: storedSchedules.set,
  getAvailableTime: storedSchedules.get,
  clearAvailableTime: storedSchedules.clear,
};

/** A search for free times. `translator_level_ids` is an array, or a text such as "1,2,". */
export type AvailabilityQuery = {
  booking_type: string;
  from_language_id: Id;
  translator_level_ids?: Id[] | string;
};

export type ProbabilityRequest = Record<string, unknown>;

const schedules = ApiEndpoints.translatorAvailableTime;

/** The server sends some lists as objects or null. Converts them to arrays. */
const normalizeWeek = (week: AvailabilityRecord['translatorSchedule'] | null) => {
  const normalize = (row: Row) => ({ ...row, booking_types: toList(row.booking_types) });
  const days = Object.entries(week ?? {}).map(([name, day]) => [
    name,
    day?.day_schedule ? { ...day, day_schedule: toList(day.day_schedule).map(normalize) } : day,
  ]);
  return Object.fromEntries(days);
};

export const AvailableTimeService = {
  async getAvailabeTime() {
    const data = requireData(await authorised.get(`${schedules}?formatter=daily&include=days`));
    const records = recordsIn<AvailabilityRecord>(data.translator_weekly_schedules ?? []);
    return records.map((schedule) => ({
      ...schedule,
      translatorSchedule: normalizeWeek(schedule.translatorSchedule),
    }));
  },

  addAvailableTime: parsed((body: ScheduleBody) =>
    authorised.post(`${schedules}?formatter=daily`, body),
  ),

  updateAvailableTime: parsed(({ id, data }: { id: Id; data: ScheduleBody }) =>
    retryWrite(() => authorised.put(`${schedules}/${pathSegment(id)}?formatter=daily`, data)),
  ),

  deleteAvailableTime: parsed((id: Id) => authorised.delete(`${schedules}/${pathSegment(id)}`)),

  async getTranslatorAvailabeDates(search: AvailabilityQuery) {
    const { booking_type, from_language_id, translator_level_ids = '' } = search;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}`;
    const path = ApiEndpoints.translatorAvailableDates;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    return { dates: requireList<string>(data?.dates) };
  },

  async getTranslatorAvailabeTimeSlots(search: AvailabilityQuery & { date: string }) {
    const { booking_type, from_language_id, date, translator_level_ids = '' } = search;
    const query = `booking_type=${booking_type}&from_language_id=${from_language_id}&date=${date}`;
    const path = ApiEndpoints.translatorAvailableDatesTimeSlots;
    const { data } = await authorised.get(
      `${path}?${query}&translator_level_ids=${translator_level_ids}`,
    );
    return { timeslots: recordsIn<TimeWindow>(data?.timeslots) };
  },

  getBookingAssignmentPrbabilty: parsed(
    (
      request: ProbabilityRequest,
    ): Promise<{ data: { assignment_probabilities: Record<string, number> } }> =>
      authorised.post(ApiEndpoints.assignmentProbabilities, request),
  ),
};
