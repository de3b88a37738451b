import { clockTime, minutesOf } from '@/core/clockTimes';
import { dayjs, type Dayjs } from '@/core/dates';

/** "time" is a time of day. "length" is a duration, which can be longer than a day. */
export type Mode = 'date' | 'time' | 'datetime' | 'length';
/** "lengthHours" are the hours of a duration, which can be more than 23. */
export type Part = 'date' | 'month' | 'year' | 'hour' | 'lengthHours' | 'minute';
export type PartValues = Partial<Record<Part, number>>;
type Moment = Date | Dayjs;
/** A moment, or a string that contains a date, a time, or both. */
export type DateInput = string | Moment | null | undefined;
export type Limits = { earliest: Dayjs; latest: Dayjs };

const dayParts: Part[] = ['date', 'month', 'year'];
const timeParts: Part[] = ['hour', 'minute'];
export const partsOf: Record<Mode, Part[]> = {
  date: dayParts,
  time: timeParts,
  datetime: [...dayParts, ...timeParts],
  length: ['lengthHours', 'minute'],
};

/** Durations are stored as a moment: this date plus the duration. */
const EPOCH = dayjs('1970-01-01');

const formats: Partial<Record<Mode, string>> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  datetime: 'YYYY-MM-DD HH:mm',
};

/**
 * An invalid date becomes an empty text. A single "Y" in `format` stands for the four-digit year.
 */
export const formatMoment = (moment: Moment, mode: Mode, format = formats[mode]) => {
  const date = dayjs(moment);
  if (!format) return clockTime(date.diff(EPOCH, 'minute'));
  const withYears = format.replace(/Y+/g, (years) => (years === 'Y' ? 'YYYY' : years));
  return date.isValid() ? date.format(withYears) : '';
};

const dayAndRest = /^(\d{4}-\d{2}-\d{2})(.*)/s;

/** Returns undefined if the text doesn't start with a valid date. */
function parseDated(text: string) {
  const [, day, rest] = dayAndRest.exec(text) ?? [];
  if (!day) return undefined;
  const start = dayjs(day, 'YYYY-MM-DD', true);
  return start.isValid() ? (withTime(start, rest) ?? start) : undefined;
}

/** The moment that the picker shows when it opens. By default, the current time. */
export function initialMoment(value: DateInput, mode?: Mode): Dayjs {
  if (mode === 'length') return EPOCH.add(minutesOf(String(value)) || 0, 'minute');
  const now = dayjs();
  if (!value) return now;
  if (typeof value !== 'string') return dayjs(value).isValid() ? dayjs(value) : now;
  return (dayAndRest.test(value) ? parseDated(value) : withTime(now, value)) ?? now;
}

/** Sets the time of a moment. The numbers in `text` can have any separators. */
function withTime(moment: Dayjs, text: string) {
  const [hour, minute = 0, second = 0] = (text.match(/\d{1,2}/g) ?? []).map(Number);
  if (hour === undefined || hour > 23 || minute > 59 || second > 59) return undefined;
  return moment.hour(hour).minute(minute).second(second);
}

const parseLimit = (limit: DateInput) => {
  if (!limit) return undefined;
  if (typeof limit === 'string') return parseDated(limit);
  return dayjs(limit).isValid() ? dayjs(limit) : undefined;
};

/**
 * The range of the picker. By default, it covers all realistic dates. A time without a date has no
 * limits, because it can be meant for any day.
 */
export function limitsOf(
  value: DateInput,
  mode: Mode,
  minimum?: DateInput,
  maximum?: DateInput,
): Limits {
  const isBareTime = mode === 'time' && (typeof value === 'string' ? !parseDated(value) : !value);
  const [earliest, latest] = isBareTime ? [] : [minimum, maximum].map(parseLimit);
  return {
    earliest: earliest ?? dayjs().subtract(100, 'year').startOf('year'),
    latest: latest ?? dayjs().add(20, 'year').endOf('year'),
  };
}

/** Changes parts of a moment, such as the month. The result is a valid date within the limits. */
export function setParts(
  moment: Dayjs,
  parts: PartValues,
  mode: Mode,
  { earliest, latest }: Limits,
) {
  const month = moment
    .date(1)
    .year(parts.year ?? moment.year())
    .month(parts.month ?? moment.month());
  const day = month.date(Math.min(parts.date ?? moment.date(), month.daysInMonth()));
  const hour =
    parts.lengthHours === undefined
      ? day.hour(parts.hour ?? moment.hour())
      : EPOCH.add(parts.lengthHours, 'hour');
  const changed = hour.minute(parts.minute ?? moment.minute());

  const unit = mode === 'date' ? 'day' : 'minute';
  // A Dayjs object has its own language, in which it is formatted. `earliest` and `latest` can have
  // another one than `moment`, so give the result the language of `moment`.
  if (changed.isBefore(earliest, unit)) return earliest.locale(moment.locale());
  if (changed.isAfter(latest, unit)) return latest.locale(moment.locale());
  return changed;
}

/** Returns one part of a time as a number, such as the month, from 0 to 11. */
export const readPart = (moment: Dayjs, part: Part) =>
  part === 'lengthHours' ? moment.diff(EPOCH, 'hour') : moment.get(part);

const twoDigits = (value: number) => String(value).padStart(2, '0');

type WheelValues = { first: number; count: number; textOf: (value: number) => string };

/**
 * Returns the wheel's values for one part of a date or time. Days are shown with their weekday, and
 * months by name.
 */
export function wheelOf(part: Part, moment: Dayjs, { earliest, latest }: Limits): WheelValues {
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
    case 'lengthHours':
      return { first: 0, count: 100, textOf: twoDigits };
    case 'hour':
      return { first: 0, count: 24, textOf: twoDigits };
    case 'minute':
      return { first: 0, count: 60, textOf: twoDigits };
  }
}
