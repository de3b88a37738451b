import type { Option } from '@/components';
import { get, type TextKey } from '@/i18n';
import type { BookingOrder } from '@/store/bookings/forms';

type RepeatOption = 'daily' | 'weekly' | 'monthly';
type RecurringOption = 'days' | 'dates';

export type Series = {
  repeatOption: RepeatOption;
  /** The interval of a weekly series: 2 means every second week. */
  weekly: number;
  monthly: number;
  /** Whether a monthly series repeats on days of the week or on days of the month. */
  recurringOption: RecurringOption;
  /** The selected days of the week. Monday is 1. */
  day: number[];
  date: number[];
  /** The last day, "YYYY-MM-DD". The first one is the `dueDate` of the order. */
  endOnDate: string;
};

export const newSeries = (firstDay: string): Series => ({
  repeatOption: 'daily',
  weekly: 1,
  monthly: 1,
  recurringOption: 'days',
  day: [1],
  date: [],
  endOnDate: firstDay,
});

const option = <Id extends string | number>(id: Id, key: TextKey): Option<Id> => ({
  id,
  name: get(key),
});

const numberedOptions = (keys: TextKey[]) => keys.map((key, index) => option(index + 1, key));

export const RepeatOptions = (): Option<RepeatOption>[] => [
  option('daily', 'DAILY'),
  option('weekly', 'WEEKLY'),
  option('monthly', 'MONTHLY'),
];

export const RecurringOptions = (): Option<RecurringOption>[] => [
  option('days', 'DAYS'),
  option('dates', 'DATES'),
];

export const WeeklyOptions = () =>
  numberedOptions(['FIRST_WEEK', 'SECOND_WEEK', 'THIRD_WEEK', 'FOURTH_WEEK']);

export const MonthlyOptions = () =>
  numberedOptions([
    'FIRST_MONTH',
    'EVERY_OTHER',
    'EVERY_THIRD',
    'EVERY_FOUR',
    'EVERY_FIVE',
    'EVERY_SIX',
    'EVERY_SEVEN',
    'EVERY_EIGHT',
    'EVERY_NINE',
    'EVERY_TEN',
    'EVERY_ELEVEN',
    'EVERY_TWELVE',
  ]);

const weekdays = [
  'monday',
  'tuesday',
  'wednesday',
  'thursday',
  'friday',
  'saturday',
  'sunday',
] as const;

export const weekDays = () =>
  numberedOptions(weekdays.map((day) => day.toUpperCase() as Uppercase<typeof day>));

export const DayOptions = (): Option<number>[] =>
  Array.from({ length: 31 }, (_, index) => ({ id: index + 1, name: `${index + 1}` }));

export const isByDates = ({ repeatOption, recurringOption }: Series) =>
  repeatOption === 'monthly' && recurringOption === 'dates';

/** A daily series includes every day, so the customer doesn't have to select any. */
export const hasRequiredDays = (series: Series) => {
  const selected = isByDates(series) ? series.date : series.day;
  return series.repeatOption === 'daily' || selected.length > 0;
};

/** Changes the date of an order. If its series would end before that date, moves the end, too. */
export const withDate = (dueDate: string, { series }: { series: Series }) => ({
  dueDate,
  series: series.endOnDate < dueDate ? { ...series, endOnDate: dueDate } : series,
});

export const toSeriesRequest = (series: Series, dueDate: string): Partial<BookingOrder> => ({
  start_on_date: dueDate,
  end_on_date: series.endOnDate,
  repeat_frequency: series.repeatOption,
  repeat_period: series.repeatOption === 'daily' ? 1 : series[series.repeatOption],
  repeat_days: series.day.map((id) => weekdays[id - 1]),
  monthly_selection: series.recurringOption,
  monthly_dates: series.date.length > 0 && series.date,
});
