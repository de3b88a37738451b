import { withoutSeconds } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import type { AvailabilityRecord } from '@/core/sharedHelpers/availability';

type Row = { start_time: string; end_time: string; booking_types: (number | string)[] };
type Day = { active: boolean; day_schedule: Row[] };

const weekdays = [
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
  'Sunday',
] as const;

export type Week = Record<(typeof weekdays)[number], Day>;

export type ScheduleForm = { translatorSchedule: Week; start_date: string; end_date: string };

/** What is sent of it: only the days that have hours. */
export type ScheduleBody = Omit<ScheduleForm, 'translatorSchedule'> & {
  translatorSchedule: Partial<Week>;
};

/** A week without hours, for a new form and for one that is cleared. */
export const freshForm = Object.fromEntries(
  weekdays.map((day) => [day, { active: false, day_schedule: [] }]),
) as unknown as Week;
export const clearForm = freshForm;

/** A row that is still to be filled in. */
export const daySchedule: Row = { start_time: '', end_time: '', booking_types: [] };

/** From today on: an app can stay open for days. */
export const emptyForm = (): ScheduleForm => ({
  translatorSchedule: freshForm,
  start_date: dayjs().format('YYYY-MM-DD'),
  end_date: dayjs().add(1, 'day').format('YYYY-MM-DD'),
});

/** The form with a schedule in it, whose hours it shows without seconds. */
export const formWith = (form: ScheduleForm, schedule: AvailabilityRecord): ScheduleForm => {
  const { translatorSchedule: week, start_date, end_date } = schedule;
  const days = weekdays.map((name) => {
    const day = week[name];
    if (!day?.day_schedule) return [name, form.translatorSchedule[name]];
    if (!day.active) return [name, day];
    const day_schedule = day.day_schedule.map((row) => ({
      ...row,
      start_time: withoutSeconds(row.start_time),
      end_time: withoutSeconds(row.end_time),
    }));
    return [name, { ...day, day_schedule }];
  });
  return { translatorSchedule: Object.fromEntries(days), start_date, end_date };
};
