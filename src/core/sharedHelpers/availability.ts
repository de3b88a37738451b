/*
 * Turns weekly schedules into calendar entries with dates. Each record's period is walked day by
 * day, both ends included, and an active weekday adds one entry per time in its schedule. The
 * entries of all records end up in one flat list.
 */
import { dayjs } from '../dates';

type ScheduleEntry = { start_time: string; end_time: string; booking_types: string[] };

/** An interpreter's weekly schedule over a period. */
export type AvailabilityRecord = {
  id: number;
  translator_id: number;
  start_date: string;
  end_date: string;
  /** By the English names of the weekdays. */
  translatorSchedule: Record<
    string,
    { active: boolean; day_schedule?: ScheduleEntry[] | null } | undefined
  >;
};

const entriesOf = (record: AvailabilityRecord) => {
  const { id, translator_id, translatorSchedule } = record;
  const end = dayjs(record.end_date);
  const entries = [];
  for (
    let date = dayjs(record.start_date);
    date.isSameOrBefore(end, 'day');
    date = date.add(1, 'day')
  ) {
    // The schedule's keys are English weekday names, so the app's own language must not decide
    // this name.
    const day = date.locale('en').format('dddd');
    const schedule = translatorSchedule[day];
    if (!schedule?.active) continue;
    const text = date.format('YYYY-MM-DD');
    // A Monday with two times, in a period of 14 days, gives four entries.
    for (const { start_time, end_time, booking_types } of schedule.day_schedule ?? [])
      entries.push({
        id,
        translator_id,
        isAvailable: true,
        day,
        available_from: `${text} ${start_time}`,
        available_until: `${text} ${end_time}`,
        translator_available_booking_types: booking_types,
      });
  }
  return entries;
};

/** Weekly schedules as dated entries of the in-app calendar. */
export const transformAvailableData = (records: AvailabilityRecord[]) => records.flatMap(entriesOf);
