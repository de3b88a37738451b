import type { Dayjs } from '@/core/dates';

export const mondayOf = (day: Dayjs) => day.startOf('day').subtract((day.day() + 6) % 7, 'day');

export const daysFrom = (monday: Dayjs) =>
  Array.from({ length: 7 }, (_, index) => monday.add(index, 'day'));

/** The first and last week can contain days of other months. */
export function weeksOf(month: Dayjs): Dayjs[][] {
  const firstMonday = mondayOf(month.startOf('month'));
  const weeks = Math.ceil((month.endOf('month').diff(firstMonday, 'day') + 1) / 7);
  return Array.from({ length: weeks }, (_, index) => daysFrom(firstMonday.add(index * 7, 'day')));
}

/** The ISO week number. A week belongs to the year of its Thursday. */
export function weekNumber(monday: Dayjs) {
  const thursday = monday.add(3, 'day');
  return Math.floor(thursday.diff(thursday.startOf('year'), 'day') / 7) + 1;
}
