import { clockTime, minutesOf } from '@/core/clockTimes';
import { dayjs, type Dayjs } from '@/core/dates';

/** A time is one of a day; a length of time may go on for more than one. */
export type Mode = 'date' | 'time' | 'datetime' | 'length';
export type Part = 'date' | 'month' | 'year' | 'hour' | 'hours' | 'minute';
export type Choice = Partial<Record<Part, number>>;
type Moment = Date | Dayjs;
/** Texts are dates, times, or both. */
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

/** Lengths of time are moments after this one. */
const zero = dayjs('1970-01-01');

const formats: Partial<Record<Mode, string>> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  datetime: 'YYYY-MM-DD HH:mm',
};

/** Nothing for what is no date. In formats a lone "Y" is the year as well. */
export const formatMoment = (moment: Moment, mode: Mode, format = formats[mode]) => {
  const date = dayjs(moment);
  if (!format) return clockTime(date.diff(zero, 'minute'));
  const withYears = format.replace(/Y+/g, (years) => (years === 'Y' ? 'YYYY' : years));
  return date.isValid() ? date.format(withYears) : '';
};

const withDay = /^(\d{4}-\d{2}-\d{2})(.*)/s;

/** What a text says that starts with a day; nothing if there is no such day. */
function dated(text: string) {
  const [, day, rest] = withDay.exec(text) ?? [];
  if (!day) return undefined;
  const start = dayjs(day, 'YYYY-MM-DD', true);
  return start.isValid() ? (withTime(start, rest) ?? start) : undefined;
}

/** The moment that a picker opens on. */
export function initialMoment(value: Value, mode?: Mode): Dayjs {
  if (mode === 'length') return zero.add(minutesOf(String(value)) || 0, 'minute');
  const now = dayjs();
  if (!value) return now;
  if (typeof value !== 'string') return dayjs(value).isValid() ? dayjs(value) : now;
  return (withDay.test(value) ? dated(value) : withTime(now, value)) ?? now;
}

/** Reads hour, minute and second leniently, whatever stands between them. */
function withTime(moment: Dayjs, text: string) {
  const [hour, minute = 0, second = 0] = (text.match(/\d{1,2}/g) ?? []).map(Number);
  if (hour === undefined || hour > 23 || minute > 59 || second > 59) return undefined;
  return moment.hour(hour).minute(minute).second(second);
}

/** A bound without a day, or one that cannot be read, is ignored. */
const boundOf = (bound: Value) => {
  if (!bound) return undefined;
  if (typeof bound === 'string') return dated(bound);
  return dayjs(bound).isValid() ? dayjs(bound) : undefined;
};

/**
 * What the picker offers; without the owner's bounds, more than anybody's life and plans. A time without
 * a day may be meant for any day, so that no bound applies to it.
 */
export function limitsOf(value: Value, mode: Mode, minimum?: Value, maximum?: Value): Limits {
  const isBareTime = mode === 'time' && (typeof value === 'string' ? !dated(value) : !value);
  const [earliest, latest] = isBareTime ? [] : [minimum, maximum].map(boundOf);
  return {
    earliest: earliest ?? dayjs().subtract(100, 'year').startOf('year'),
    latest: latest ?? dayjs().add(20, 'year').endOf('year'),
  };
}

/** The moment with other parts, as near to them as the month and the limits allow. */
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
      : zero.add(choice.hours, 'hour');
  const wanted = hour.minute(choice.minute ?? moment.minute());

  const unit = mode === 'date' ? 'day' : 'minute';
  // The limits know nothing of the language that the moment is shown in.
  if (wanted.isBefore(earliest, unit)) return earliest.locale(moment.locale());
  if (wanted.isAfter(latest, unit)) return latest.locale(moment.locale());
  return wanted;
}

/** Where the wheel of a part stands. */
export const valueIn = (moment: Dayjs, part: Part) =>
  part === 'hours' ? moment.diff(zero, 'hour') : moment.get(part);

const twoDigits = (value: number) => String(value).padStart(2, '0');

type Values = { first: number; count: number; textOf: (value: number) => string };

/** The values on the wheel of a part. Days carry their weekday, months their name. */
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
