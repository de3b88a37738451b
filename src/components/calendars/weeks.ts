import type { Dayjs } from '@/core/dates';

export const mondayOf = (day: Dayjs) => day.startOf('day').subtract((day.day() + 6) % 7, 'day');

export const daysFrom = (monday: Dayjs) =>
  Array.from({ length: 7 }, (_, index) => monday.add(index, 'day'));

/** The weeks that a month touches, each with its seven days. */
export function weeksOf(month: Dayjs): Dayjs[][] {
  const first = mondayOf(month.startOf('month'));
  const weeks = Math.ceil((month.endOf('month').diff(first, 'day') + 1) / 7);
  return Array.from({ length: weeks }, (_, index) => daysFrom(first.add(index * 7, 'day')));
}

/** The ISO week, which belongs to the year of its Thursday. */
export function weekNumber(monday: Dayjs) {
  const thursday = monday.add(3, 'day');
  return Math.floor(thursday.diff(thursday.startOf('year'), 'day') / 7) + 1;
}
