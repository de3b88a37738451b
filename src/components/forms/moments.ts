import { clockTime, minutesOf } from '@/core/clockTimes';
import { dayjs, type Dayjs } from '@/core/dates';

/** "time" is a time of day. "length" is a duration, which can be longer than a day. */
export type Mode = 'date' | 'time' | 'datetime' | 'length';
export type Part = 'date' | 'month' | 'year' | 'hour' | 'hours' | 'minute';
export type Choice = Partial<Record<Part, number>>;
type Moment = Date | Dayjs;
/** A moment, or a string that contains a date, a time, or both. */
export type Value = string | Moment | null | undefined;
export type Limits = { earliest: Dayjs; latest: Dayjs };

const day: Part[] = ['date', 'month', 'year'];
const time: Part[] = ['hour', 'minute'];
export const partsOf: Record<Mode, Part[]> = {
  date: day,
  time,
  datetime: [...day, ...time],
  length: ['hours', 'minute'],
};

/** Durations are stored as a moment: this date plus the duration. */
const EPOCH = dayjs('1970-01-01');

const formats: Partial<Record<Mode, string>> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  datetime: 'YYYY-MM-DD HH:mm',
};

/**
 * Formats a moment. Returns an empty text for an invalid date. A single "Y" in `format` also stands
 * for the whole year.
 */
export const formatMoment = (moment: Moment, mode: Mode, format = formats[mode]) => {
  const date = dayjs(moment);
  if (!format) return clockTime(date.diff(EPOCH, 'minute'));
  const withYears = format.replace(/Y+/g, (years) => (years === 'Y' ? 'YYYY' : years));
  return date.isValid() ? date.format(withYears) : '';
};

const withDay = /^(\d{4}-\d{2}-\d{2})(.*)/s;

/** Parses a text that starts with a date. Returns undefined if there is no such date. */
function parseDated(text: string) {
  const [, day, rest] = withDay.exec(text) ?? [];
  if (!day) return undefined;
  const start = dayjs(day, 'YYYY-MM-DD', true);
  return start.isValid() ? (withTime(start, rest) ?? start) : undefined;
}

/** The moment that the picker shows when it opens. */
export function initialMoment(value: Value, mode?: Mode): Dayjs {
  if (mode === 'length') return EPOCH.add(minutesOf(String(value)) || 0, 'minute');
  const now = dayjs();
  if (!value) return now;
  if (typeof value !== 'string') return dayjs(value).isValid() ? dayjs(value) : now;
  return (withDay.test(value) ? parseDated(value) : withTime(now, value)) ?? now;
}

/** Sets the time of a moment. `text` has hours, minutes and seconds with any separators. */
function withTime(moment: Dayjs, text: string) {
  const [hour, minute = 0, second = 0] = (text.match(/\d{1,2}/g) ?? []).map(Number);
  if (hour === undefined || hour > 23 || minute > 59 || second > 59) return undefined;
  return moment.hour(hour).minute(minute).second(second);
}

/** The date of a limit. Undefined if it has none or is invalid. */
const boundOf = (bound: Value) => {
  if (!bound) return undefined;
  if (typeof bound === 'string') return parseDated(bound);
  return dayjs(bound).isValid() ? dayjs(bound) : undefined;
};

/**
 * The range of the picker. Without limits it covers any realistic date. A time without a date has
 * no limits, because it can be meant for any day.
 */
export function limitsOf(value: Value, mode: Mode, minimum?: Value, maximum?: Value): Limits {
  const isBareTime = mode === 'time' && (typeof value === 'string' ? !parseDated(value) : !value);
  const [earliest, latest] = isBareTime ? [] : [minimum, maximum].map(boundOf);
  return {
    earliest: earliest ?? dayjs().subtract(100, 'year').startOf('year'),
    latest: latest ?? dayjs().add(20, 'year').endOf('year'),
  };
}

/** Changes parts of a moment, such as the month. The result is a valid date within the limits. */
export function withParts(moment: Dayjs, choice: Choice, mode: Mode, { earliest, latest }: Limits) {
  const month = moment
    .date(1)
    .year(choice.year ?? moment.year())
    .month(choice.month ?? moment.month());
  const hour =
    choice.hours === undefined
      ? month
          .date(Math.min(choice.date ?? moment.date(), month.daysInMonth()))
          .hour(choice.hour ?? moment.hour())
      : EPOCH.add(choice.hours, 'hour');
  const wanted = hour.minute(choice.minute ?? moment.minute());

  const unit = mode === 'date' ? 'day' : 'minute';
  // Return the limit in the language of the picker.
  if (wanted.isBefore(earliest, unit)) return earliest.locale(moment.locale());
  if (wanted.isAfter(latest, unit)) return latest.locale(moment.locale());
  return wanted;
}

/** One part of a moment as a number, which selects the row of a wheel. Months start at 0. */
export const valueIn = (moment: Dayjs, part: Part) =>
  part === 'hours' ? moment.diff(EPOCH, 'hour') : moment.get(part);

const twoDigits = (value: number) => String(value).padStart(2, '0');

type Values = { first: number; count: number; textOf: (value: number) => string };

/** The values on a wheel. Days include the weekday, and months are names. */
export function valuesOf(part: Part, moment: Dayjs, { earliest, latest }: Limits): Values {
  switch (part) {
    case 'date': {
      const days = moment.daysInMonth();
      const textOf = (date: number) =>
        date > days ? String(date) : moment.date(date).format('ddd D');
      return { first: 1, count: 31, textOf };
    }
    case 'month': {
      const first = moment.date(1);
      return { first: 0, count: 12, textOf: (month) => first.month(month).format('MMM') };
    }
    case 'year': {
      const first = earliest.year();
      return { first, count: Math.max(1, latest.year() - first + 1), textOf: String };
    }
    case 'hours':
      return { first: 0, count: 100, textOf: twoDigits };
    case 'hour':
      return { first: 0, count: 24, textOf: twoDigits };
    case 'minute':
      return { first: 0, count: 60, textOf: twoDigits };
  }
}
