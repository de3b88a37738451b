/*
 * Expands weekly availability into dated calendar entries. It walks through the days of each
 * record's date range, looks up the schedule for that weekday, and emits one entry per time span.
 * The entries of all records end up in one flat list, in the order of the records.
 */
import { daysOf } from './dates';

type ScheduleEntry = { start_time: string; end_time: string; booking_types: string[] };

export type AvailabilityRecord = {
  id: number;
  translator_id?: number;
  start_date: string;
  end_date: string;
  /** When the interpreter is available on each weekday, by the English name of the day. */
  translatorSchedule: Record<
    string,
    { active: boolean; day_schedule?: ScheduleEntry[] | null } | undefined
  >;
};

const entriesOf = (record: AvailabilityRecord) => {
  const { id, translator_id, translatorSchedule } = record;
  const entries = [];
  for (const date of daysOf(record.start_date, record.end_date)) {
    // The schedule's keys are English day names, so the format must not depend on the app's
    // language.
    const day = date.locale('en').format('dddd');
    const schedule = translatorSchedule?.[day];
    if (!schedule?.active) continue;
    const dateText = date.format('YYYY-MM-DD');
    // An active day whose list is null or absent adds nothing.
    for (const { start_time, end_time, booking_types } of schedule.day_schedule ?? [])
      entries.push({
        id,
        translator_id,
        isAvailable: true,
        day,
        available_from: `${dateText} ${start_time}`,
        available_until: `${dateText} ${end_time}`,
        translator_available_booking_types: booking_types,
      });
  }
  return entries;
};

/** Converts weekly schedules to calendar entries with dates. */
export const transformAvailableData = (records: AvailabilityRecord[]) => records.flatMap(entriesOf);
