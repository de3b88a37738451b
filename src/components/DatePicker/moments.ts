import { dayjs, type Dayjs } from '@/core/dates';

export type Mode = 'date' | 'time' | 'datetime';
export type Part = 'date' | 'month' | 'year' | 'hour' | 'minute';
export type Choice = Partial<Record<Part, number>>;
type Moment = Date | Dayjs;
export type Limits = { earliest: Dayjs; latest: Dayjs };

const day: Part[] = ['date', 'month', 'year'];
const time: Part[] = ['hour', 'minute'];
export const partsOf: Record<Mode, Part[]> = { date: day, time, datetime: [...day, ...time] };

const formats: Record<Mode, string> = {
  date: 'YYYY-MM-DD',
  time: 'HH:mm',
  datetime: 'YYYY-MM-DD HH:mm',
};

/** Nothing for what is no date. In formats a lone "Y" is the year as well. */
export const write = (moment: Moment, mode: Mode, format = formats[mode]) => {
  const date = dayjs(moment);
  return date.isValid() ? date.format(format.replace(/(?<!Y)Y(?!Y)/g, 'YYYY')) : '';
};

/**
 * What clock and calendar on the wall show, free of time zones: a time that a change to summer
 * time skips today can still be picked.
 */
const onTheWall = (moment: Moment) => dayjs(moment).utc(true);

/** The moment that a picker opens on. */
export function startOf(value: string | Moment | null | undefined, mode: Mode): Dayjs {
  const now = onTheWall(new Date());
  if (!value) return now;
  if (typeof value !== 'string') return dayjs(value).isValid() ? onTheWall(value) : now;

  const dated = mode !== 'time' && /^(\d{4}-\d{2}-\d{2})(.*)/s.exec(value);
  if (!dated) return withTime(now, value) ?? now;
  const start = dayjs.utc(dated[1], 'YYYY-MM-DD', true);
  return start.isValid() ? (withTime(start, dated[2]) ?? start) : now;
}

/** Reads hour, minute and second leniently, whatever stands between them. */
function withTime(moment: Dayjs, text: string) {
  const [hour, minute = 0, second = 0] = (text.match(/\d{1,2}/g) ?? []).map(Number);
  if (hour === undefined || hour > 23 || minute > 59 || second > 59) return undefined;
  return moment.hour(hour).minute(minute).second(second);
}

/** What the picker offers; without the owner's bounds, more than anybody's life and plans. */
export const limitsOf = (minimum?: Moment, maximum?: Moment): Limits => ({
  earliest: minimum ? onTheWall(minimum) : dayjs.utc().subtract(100, 'year').startOf('year'),
  latest: maximum ? onTheWall(maximum) : dayjs.utc().add(20, 'year').endOf('year'),
});

/** The moment with other parts, as near to them as the month and the limits allow. */
export function choose(moment: Dayjs, choice: Choice, mode: Mode, { earliest, latest }: Limits) {
  const month = moment
    .date(1)
    .year(choice.year ?? moment.year())
    .month(choice.month ?? moment.month());
  const wanted = month
    .date(Math.min(choice.date ?? moment.date(), month.daysInMonth()))
    .hour(choice.hour ?? moment.hour())
    .minute(choice.minute ?? moment.minute());

  const unit = mode === 'date' ? 'day' : 'minute';
  // The limits know nothing of the language that the moment is shown in.
  if (wanted.isBefore(earliest, unit)) return earliest.locale(moment.locale());
  if (wanted.isAfter(latest, unit)) return latest.locale(moment.locale());
  return wanted;
}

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
    case 'hour':
      return { first: 0, count: 24, textOf: twoDigits };
    case 'minute':
      return { first: 0, count: 60, textOf: twoDigits };
  }
}
