import { useDateLanguage } from '@/components/calendars/period';
import { clockTime, minutesOf } from '@/core/clockTimes';
import { dayjs, type Dayjs } from '@/core/dates';

// Forms hold days as "YYYY-MM-DD" and times of day as "HH:mm".

const DAY = 24 * 60;

export const dayOf = (moment: Date | Dayjs = new Date()) => dayjs(moment).format('YYYY-MM-DD');

/** "HH:mm" of a moment or of a time of day, however it is written. */
export const clockOf = (value: string | Date | Dayjs): string =>
  typeof value === 'string' && /^\d{1,2}:\d{2}/.test(value)
    ? clockTime(Math.floor(minutesOf(value)))
    : dayjs(value).format('HH:mm');

/** As the back-end reads a time of day: "HH:mm:ss". */
export const withSeconds = (time: string) => (/^\d{1,2}:\d{2}$/.test(time) ? `${time}:00` : time);

/** That many minutes later on the clock, past midnight if need be. */
export const laterBy = (minutes: number, time: string) =>
  clockTime((((minutesOf(time) + minutes) % DAY) + DAY) % DAY);

/**
 * From one time of day to the next such one: an end before the start is on the day after, and none is
 * ever a day away.
 */
export const minutesBetween = (start: string, end: string) =>
  (minutesOf(end) - minutesOf(start) + DAY) % DAY;

export const momentAt = (day: string, time: string) =>
  dayjs(`${day} ${time}`, ['YYYY-MM-DD HH:mm', 'YYYY-MM-DD HH:mm:ss']);

/** Languages that count days with a point: "31. Dez.". */
const ordinal = ['ger', 'da', 'nor'];

/** Writes days as the user reads them: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useDateLanguage();
  const short = ordinal.includes(language) ? 'ddd D. MMM' : 'ddd D MMM';
  return (moment: Dayjs, format = short) => moment.locale(language).format(format);
};
