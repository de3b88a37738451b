import { withoutSeconds } from '@/core/clockTimes';
import { dayjs, dayOf } from '@/core/dates';
import type { AvailabilityRecord } from '@/core/weeklySchedules';

export type Row = { start_time: string; end_time: string; booking_types: string[] };
export type Day = { active: boolean; day_schedule: Row[] };

export const weekdays = [
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
  'Sunday',
] as const;

export type DayName = (typeof weekdays)[number];

export type Week = Record<DayName, Day>;

export type ScheduleForm = { translatorSchedule: Week; start_date: string; end_date: string };

/** A schedule in the format of the server, which only contains the days that have hours. */
export type ScheduleBody = Omit<ScheduleForm, 'translatorSchedule'> & {
  translatorSchedule: Partial<Week>;
};

export const freshForm = Object.fromEntries(
  weekdays.map((day) => [day, { active: false, day_schedule: [] }]),
) as unknown as Week;

export const clearForm = freshForm;

export const daySchedule: Row = { start_time: '', end_time: '', booking_types: [] };

export const emptyForm = (): ScheduleForm => ({
  translatorSchedule: freshForm,
  start_date: dayOf(),
  end_date: dayOf(dayjs().add(1, 'day')),
});

const removeSeconds = (row: Row): Row => ({
  ...row,
  start_time: withoutSeconds(row.start_time),
  end_time: withoutSeconds(row.end_time),
});

export const fillForm = (form: ScheduleForm, schedule: AvailabilityRecord): ScheduleForm => {
  const { translatorSchedule: week, start_date, end_date } = schedule;
  const days = weekdays.map((name) => {
    const day = week[name];
    if (!day?.day_schedule) return [name, form.translatorSchedule[name]];
    if (!day.active) return [name, { ...day, active: false }];
    return [name, { ...day, day_schedule: day.day_schedule.map(removeSeconds) }];
  });
  return { translatorSchedule: Object.fromEntries(days), start_date, end_date };
};

export const scheduleBody = ({ translatorSchedule, ...period }: ScheduleForm): ScheduleBody => ({
  ...period,
  translatorSchedule: Object.fromEntries(
    Object.entries(translatorSchedule)
      .filter(([, { active, day_schedule }]) => active && day_schedule.length > 0)
      // Remove the seconds here as well: `fillForm` only removes them for active days, and the user
      // may have activated other days since.
      .map(([name, day]) => [name, { ...day, day_schedule: day.day_schedule.map(removeSeconds) }]),
  ),
});
