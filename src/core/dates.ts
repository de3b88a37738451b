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

/** 01:00 UTC on the last Sunday of a month: then all of Europe puts its clocks forward, or back. */
const clockChangeIn = (year: number, month: number) => {
  const lastDay = new Date(Date.UTC(year, month + 1, 0, 1));
  return lastDay.getTime() - lastDay.getUTCDay() * 24 * HOUR;
};

const [MARCH, OCTOBER] = [2, 9];

const winterOffset = winterHours[Config.AGENCY_TIME_ZONE!];

/** How far the agency's clocks are ahead of UTC. Phones' engines misread other zones, and take their time. */
const offsetAt = (moment: number) => {
  const year = new Date(moment).getUTCFullYear();
  const isSummer = moment >= clockChangeIn(year, MARCH) && moment < clockChangeIn(year, OCTOBER);
  return (winterOffset + Number(isSummer)) * HOUR;
};

const hasZone = /:\d\d.*(z|[+-]\d\d:?\d\d)$/i;

type Reading = { date?: unknown; utc?: boolean; args?: ArrayLike<unknown> };
type DayjsInternals = {
  parse: (reading: Reading) => void;
  /** "s" asks for what is shown, to reckon with it. */
  toDate: (isInside?: 's') => Date;
};

/**
 * The app has one clock, the agency's: a `Dayjs` is what that one shows, wherever the phone is. So `dayjs()` is its
 * now, a text stands for what it says, and a `Date` for what is shown at that moment; `toDate()` leads back there.
 * What is added is added on the clock's face, also in a night in which summer time begins.
 */
const agencyClock: PluginFunc = (_option, { prototype }, read) => {
  const internals = prototype as unknown as DayjsInternals;
  const { parse, toDate } = internals;
  const { diff } = prototype;
  internals.parse = function (reading) {
    const { date, utc } = reading;
    // dayjs itself always says in which way its own are read.
    if (utc !== undefined) return parse.call(this, reading);
    const isMoment = date === undefined || typeof date === 'number' || date instanceof Date;
    const isZoned = typeof date === 'string' && hasZone.test(date);
    if (!isMoment && !isZoned) return parse.call(this, { ...reading, utc: true });
    const moment = new Date(date ?? Date.now()).getTime();
    const shown = new Date(moment + offsetAt(moment));
    // Without the format that a text was expected in: one with a zone has its own.
    parse.call(this, { ...reading, date: shown, utc: true, args: [] });
  };
  internals.toDate = function (isInside) {
    const shown = toDate.call(this, isInside);
    if (isInside || !(this as unknown as Dayjs).isUTC()) return shown;
    const time = shown.getTime();
    return new Date(time - offsetAt(time - offsetAt(time)));
  };
  prototype.diff = function (other, ...how) {
    return diff.call(this, read(other), ...how);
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

// By the app's own codes. Each is named here: a page's build leaves out what nobody uses by name.
for (const [code, language] of Object.entries({ sv, da, nor: nb, ger: de }))
  dayjs.locale(code, language, true);

// Written dates follow each language ("31. März 2026"); the app's English is European, but for short ones.
Object.assign(dayjs.Ls.en, { formats: { LL: 'D MMMM YYYY', ll: 'MMM D, YYYY' } });

onDateLocale((language) => void dayjs.locale(language));

/** What the back-end states in Stockholm's time, wherever the agency stands, on the agency's own clock. */
export const fromStockholm = (time: string) =>
  dayjs(time).subtract(winterHours['Europe/Stockholm'] - winterOffset, 'hours');

/** A record's date in words; nothing for what is no date. */
export const dateText = (date: unknown, format: string): string => {
  const moment = dayjs(String(date ?? ''));
  return moment.isValid() ? moment.format(format) : '';
};

// Forms hold days as "YYYY-MM-DD" and times of day as "HH:mm".

export const dayOf = (moment?: Date | Dayjs) => dayjs(moment).format('YYYY-MM-DD');

/** "HH:mm" of a moment or of a time of day, however it is written. */
export const clockOf = (value: string | Date | Dayjs): string =>
  typeof value === 'string' && /^\d{1,2}:\d{2}/.test(value)
    ? clockTime(Math.floor(minutesOf(value)))
    : dayjs(value).format('HH:mm');

export const momentAt = (day: string, time: string) =>
  dayjs(`${day} ${time}`, ['YYYY-MM-DD HH:mm', 'YYYY-MM-DD HH:mm:ss']);

const MAX_DAYS = 5 * 366;

/**
 * The days of a period; none of one that can't be read. Of one without end, which may be written as
 * the year 9999, those to which somebody turns a calendar.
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
