import type { Dayjs, PluginFunc } from 'dayjs';
import { Config } from './config';
import { winterHours } from './constants/app';

const HOUR = 3600_000;

/**
 * The time at which daylight saving time begins (March) or ends (October) in all of Europe: 01:00
 * UTC on the last Sunday of the month.
 */
const clockChangeIn = (year: number, month: number) => {
  const lastDay = new Date(Date.UTC(year, month + 1, 0, 1));
  return lastDay.getTime() - lastDay.getUTCDay() * 24 * HOUR;
};

const [MARCH, OCTOBER] = [2, 9];

/** Hours between the agency's local time and UTC, in winter. */
export const winterOffset = winterHours[Config.AGENCY_TIME_ZONE!];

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

type ParseConfig = { date?: unknown; utc?: boolean; args?: ArrayLike<unknown> };
type DayjsInternals = {
  parse: (config: ParseConfig) => void;
  /** For its own calculations, dayjs calls `toDate('s')`: it then needs the agency's local time. */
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
export const agencyClock: PluginFunc = (_option, { prototype }, createDate) => {
  const internals = prototype as unknown as DayjsInternals;
  const { parse, toDate } = internals;
  const { diff } = prototype;
  // Store local times as UTC dates, which have no daylight saving time.
  internals.parse = function (config) {
    const { date, utc } = config;
    // When dayjs copies its own objects, it sets `utc`. They already contain the agency's local
    // time: don't convert them again.
    if (utc !== undefined) return parse.call(this, config);
    const isMoment = date === undefined || typeof date === 'number' || date instanceof Date;
    const isZoned = typeof date === 'string' && hasZone.test(date);
    if (!isMoment && !isZoned) return parse.call(this, { ...config, utc: true });
    const moment = new Date(date ?? Date.now()).getTime();
    const localTime = new Date(moment + offsetAt(moment));
    // Drop the given format: the date has already been parsed.
    parse.call(this, { ...config, date: localTime, utc: true, args: [] });
  };
  internals.toDate = function (isInternal) {
    const localDate = toDate.call(this, isInternal);
    if (isInternal || !(this as unknown as Dayjs).isUTC()) return localDate;
    const localTime = localDate.getTime();
    // `offsetAt` needs the UTC time, which isn't known yet: estimate it first.
    const roughTime = localTime - offsetAt(localTime);
    return new Date(localTime - offsetAt(roughTime));
  };
  prototype.diff = function (other, ...options) {
    return diff.call(this, createDate(other), ...options);
  };
};
