import dayjs, { type Dayjs, type PluginFunc } from 'dayjs';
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
import { clockTime, minutesOf } from './clockTimes';
import { Config } from './config';
import { winterHours } from './constants/app';
import { onDateLocale } from './dateLocale';

const HOUR = 3600_000;

/**
 * Daylight saving time begins and ends in all of Europe at 01:00 UTC on the last Sunday of a month.
 */
const clockChangeIn = (year: number, month: number) => {
  const lastDay = new Date(Date.UTC(year, month + 1, 0, 1));
  return lastDay.getTime() - lastDay.getUTCDay() * 24 * HOUR;
};

const [MARCH, OCTOBER] = [2, 9];

const winterOffset = winterHours[Config.AGENCY_TIME_ZONE!];

/**
 * Offset of the agency's local time from UTC in milliseconds. Not from `Intl`: in Hermes, other
 * time zones are slow and partly wrong.
 */
const offsetAt = (moment: number) => {
  const year = new Date(moment).getUTCFullYear();
  const isSummer = moment >= clockChangeIn(year, MARCH) && moment < clockChangeIn(year, OCTOBER);
  return (winterOffset + Number(isSummer)) * HOUR;
};

const hasZone = /:\d\d.*(z|[+-]\d\d:?\d\d)$/i;

type Reading = { date?: unknown; utc?: boolean; args?: ArrayLike<unknown> };
type DayjsInternals = {
  parse: (reading: Reading) => void;
  /** dayjs passes "s" for its own calculations, which need the local time. */
  toDate: (isInternal?: 's') => Date;
};

/**
 * Makes all dates show the agency's local time, wherever the device is:
 * - `dayjs()` is the current time at the agency.
 * - `dayjs(text)` keeps the time in the text, unless the text has a time zone.
 * - `dayjs(date)` converts a `Date` to local time, `toDate()` converts it back.
 *
 * Calculations use the local time as well: 8 hours after 22:00 is 06:00, even if the clock changes.
 */
const agencyClock: PluginFunc = (_option, { prototype }, read) => {
  const internals = prototype as unknown as DayjsInternals;
  const { parse, toDate } = internals;
  const { diff } = prototype;
  internals.parse = function (reading) {
    const { date, utc } = reading;
    // dayjs sets `utc` when it copies its own objects. Their time has already been converted.
    if (utc !== undefined) return parse.call(this, reading);
    const isMoment = date === undefined || typeof date === 'number' || date instanceof Date;
    const isZoned = typeof date === 'string' && hasZone.test(date);
    if (!isMoment && !isZoned) return parse.call(this, { ...reading, utc: true });
    const moment = new Date(date ?? Date.now()).getTime();
    const shown = new Date(moment + offsetAt(moment));
    // Drop the given format: texts with a time zone are in ISO format.
    parse.call(this, { ...reading, date: shown, utc: true, args: [] });
  };
  internals.toDate = function (isInternal) {
    const shown = toDate.call(this, isInternal);
    if (isInternal || !(this as unknown as Dayjs).isUTC()) return shown;
    const time = shown.getTime();
    return new Date(time - offsetAt(time - offsetAt(time)));
  };
  prototype.diff = function (other, ...options) {
    return diff.call(this, read(other), ...options);
  };
};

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

/** Converts a time that the server sends in Stockholm's local time to the agency's. */
export const fromStockholm = (time: string) =>
  dayjs(time).subtract(winterHours['Europe/Stockholm'] - winterOffset, 'hours');

/** Formats a date from the server. Returns an empty text if it is missing or invalid. */
export const dateText = (date: unknown, format: string): string => {
  const moment = dayjs(String(date ?? ''));
  return moment.isValid() ? moment.format(format) : '';
};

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
 * The days of a period, or none if a date is invalid. Endless periods (until the year 9999) are
 * limited to five years, from last year on: users don't open other years in the calendar.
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
