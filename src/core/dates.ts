import dayjs, { type Dayjs } from 'dayjs';
import da from 'dayjs/locale/da';
import de from 'dayjs/locale/de';
import nb from 'dayjs/locale/nb';
import sv from 'dayjs/locale/sv';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import duration from 'dayjs/plugin/duration';
import isBetween from 'dayjs/plugin/isBetween';
import isSameOrAfter from 'dayjs/plugin/isSameOrAfter';
import isSameOrBefore from 'dayjs/plugin/isSameOrBefore';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import utc from 'dayjs/plugin/utc';
import weekOfYear from 'dayjs/plugin/weekOfYear';
import { agencyClock, winterOffset } from './agencyClock';
import { clockTime, minutesOf } from './clockTimes';
import { winterHours } from './constants/app';
import { onDateLocale } from './dateLocale';

for (const plugin of [
  customParseFormat,
  duration,
  isBetween,
  isSameOrAfter,
  isSameOrBefore,
  localizedFormat,
  utc,
  weekOfYear,
  agencyClock,
])
  dayjs.extend(plugin);

// Register the locales with the app's language codes. Don't rely on the side effect of their
// imports: tree shaking removes it.
for (const [code, language] of Object.entries({ sv, da, nor: nb, ger: de }))
  dayjs.locale(code, language, true);

// English dates have the European order ("31 March 2026"), except for the short format.
Object.assign(dayjs.Ls.en, { formats: { LL: 'D MMMM YYYY', ll: 'MMM D, YYYY' } });

onDateLocale((language) => void dayjs.locale(language));

/**
 * Converts a time that the server sends in Stockholm's local time to the agency's local time. Only
 * `exclusive_until` needs this.
 */
export const fromStockholm = (time: string) =>
  dayjs(time).subtract(winterHours['Europe/Stockholm'] - winterOffset, 'hours');

/**
 * The milliseconds left until a moment. Unlike `diff`, which compares local times, it is also
 * correct if daylight saving time begins or ends before that moment.
 */
export const timeUntil = (moment: Date | Dayjs | string | null | undefined) =>
  dayjs(moment ?? null)
    .toDate()
    .getTime() - Date.now();

/** Formats a date from the server. Returns an empty text if it is missing or invalid. */
export const dateText = (date: unknown, format: string): string => {
  const moment = dayjs(String(date ?? ''));
  return moment.isValid() ? moment.format(format) : '';
};

type BookingTimes = { due?: string | null; duration?: number | null };

/**
 * The planned end of a booking. Unlike `add`, which calculates with local times, it is also correct
 * if daylight saving time begins or ends during the booking.
 */
export const endOf = ({ due, duration }: BookingTimes) =>
  dayjs(new Date(dayjs(due).toDate().getTime() + (duration ?? 0) * 60_000));

// Forms store days as "YYYY-MM-DD" and times as "HH:mm".

export const parseDate = (text: string) => dayjs(text, 'YYYY-MM-DD');

export const dayOf = (moment?: Date | Dayjs) => dayjs(moment).format('YYYY-MM-DD');

/** "HH:mm" for a date or a time of day in any format. */
export const clockOf = (value: string | Date | Dayjs): string =>
  typeof value === 'string' && /^\d{1,2}:\d{2}/.test(value)
    ? clockTime(Math.floor(minutesOf(value)))
    : dayjs(value).format('HH:mm');

export const momentAt = (day: string, time: string) =>
  dayjs(`${day} ${time}`, ['YYYY-MM-DD HH:mm', 'YYYY-MM-DD HH:mm:ss']);

const MAX_DAYS = 5 * 366;

/**
 * The days of a period, or none if a date is invalid. Returns at most five years: an endless
 * period, which lasts until the year 9999, would fill the memory. If it began more than a year ago,
 * its first days are left out.
 */
export const daysOf = (from: string, until: string): Dayjs[] => {
  const days: Dayjs[] = [];
  const last = dayjs(until);
  const lastYear = dayjs().subtract(1, 'year').startOf('day');
  let day = dayjs(from);
  if (last.diff(day, 'days') > MAX_DAYS && day.isBefore(lastYear)) day = lastYear;
  for (; day.isSameOrBefore(last, 'day') && days.length < MAX_DAYS; day = day.add(1, 'day'))
    days.push(day);
  return days;
};

export { dayjs, type Dayjs };
