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
import { clockTime, minutesOf } from './clockTimes';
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
])
  dayjs.extend(plugin);

// By the app's own codes. Each is named here: a page's build leaves out what nobody uses by name.
for (const [code, language] of Object.entries({ sv, da, nor: nb, ger: de }))
  dayjs.locale(code, language, true);

// Written dates follow each language ("31. März 2026"); the app's English is European, but for short ones.
Object.assign(dayjs.Ls.en, { formats: { LL: 'D MMMM YYYY', ll: 'MMM D, YYYY' } });

onDateLocale((language) => void dayjs.locale(language));

/** The agency's own time zone. Some of its times are meant in that one, wherever the phone is. */
const AGENCY_ZONE = 'Europe/Stockholm';

/**
 * What the agency's clock shows at a moment. dayjs's own zones go by American dates and the parts of a
 * date: phones can't read the one, and an iPhone mixes up the other.
 */
const agencyClock = (moment: Date) =>
  dayjs.utc(moment.toLocaleString('sv', { timeZone: AGENCY_ZONE }));

export const agencyNow = () => agencyClock(new Date());

/** The moment at which that clock shows "2026-03-05 14:00:00"; it is written as shown there. */
export const agencyMoment = (time: string) => {
  const shown = dayjs.utc(time, 'YYYY-MM-DD HH:mm:ss');
  const minutesAhead = (moment: Dayjs) => agencyClock(moment.toDate()).diff(moment, 'minutes');
  // Where the clocks change in between, the first offset leads only near the moment.
  const ahead = minutesAhead(shown.subtract(minutesAhead(shown), 'minutes'));
  return shown.subtract(ahead, 'minutes').utcOffset(ahead);
};

/** A record's date in words; nothing for what is no date. */
export const dateText = (date: unknown, format: string): string => {
  const moment = dayjs(String(date ?? ''));
  return moment.isValid() ? moment.format(format) : '';
};

// Forms hold days as "YYYY-MM-DD" and times of day as "HH:mm".

export const dayOf = (moment: Date | Dayjs = new Date()) => dayjs(moment).format('YYYY-MM-DD');

/** "HH:mm" of a moment or of a time of day, however it is written. */
export const clockOf = (value: string | Date | Dayjs): string =>
  typeof value === 'string' && /^\d{1,2}:\d{2}/.test(value)
    ? clockTime(Math.floor(minutesOf(value)))
    : dayjs(value).format('HH:mm');

export const momentAt = (day: string, time: string) =>
  dayjs(`${day} ${time}`, ['YYYY-MM-DD HH:mm', 'YYYY-MM-DD HH:mm:ss']);

const MOST_DAYS = 5 * 366;

/**
 * The days of a period; none of one that can't be read. Of one without end, which may be written as
 * the year 9999, those to which somebody turns a calendar.
 */
export const daysOf = (from: string, until: string): Dayjs[] => {
  const days: Dayjs[] = [];
  const last = dayjs(until);
  const lastYear = dayjs().subtract(1, 'year').startOf('day');
  let day = dayjs(from);
  if (last.diff(day, 'days') > MOST_DAYS && day.isBefore(lastYear)) day = lastYear;
  for (; day.isSameOrBefore(last, 'day') && days.length < MOST_DAYS; day = day.add(1, 'day'))
    days.push(day);
  return days;
};

export { dayjs, type Dayjs };
