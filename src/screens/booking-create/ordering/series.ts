import type { Option } from '@/components';
import { get, type TextKey } from '@/i18n';
import type { BookingOrder } from '@/store/bookings/forms';

type Cadence = 'daily' | 'weekly' | 'monthly';
type By = 'days' | 'dates';

/** How a booking repeats. Choices are stored by id, because their names depend on the language. */
export type Series = {
  repeatOption: Cadence;
  /** The interval: every n-th week or month. */
  weekly: number;
  monthly: number;
  /** Whether a monthly series repeats on days of the week or on days of the month. */
  recurringOption: By;
  /** The selected days of the week. Monday is 1. */
  day: number[];
  date: number[];
  endOnDate: string;
};

export const newSeries = (day: string): Series => ({
  repeatOption: 'daily',
  weekly: 1,
  monthly: 1,
  recurringOption: 'days',
  day: [1],
  date: [],
  endOnDate: day,
});

const named = <Id extends string | number>(id: Id, key: TextKey): Option<Id> => ({
  id,
  name: get(key),
});

export const RepeatOptions = (): Option<Cadence>[] => [
  named('daily', 'DAILY'),
  named('weekly', 'WEEKLY'),
  named('monthly', 'MONTHLY'),
];

export const RecurringOptions = (): Option<By>[] => [
  named('days', 'DAYS'),
  named('dates', 'DATES'),
];

const counted = (keys: TextKey[]) => keys.map((key, index) => named(index + 1, key));

export const WeeklyOptions = () =>
  counted(['FIRST_WEEK', 'SECOND_WEEK', 'THIRD_WEEK', 'FOURTH_WEEK']);

export const MonthlyOptions = () =>
  counted([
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
  counted(weekdays.map((day) => day.toUpperCase() as Uppercase<typeof day>));

export const DayOptions = (): Option<number>[] =>
  Array.from({ length: 31 }, (_, index) => ({ id: index + 1, name: `${index + 1}` }));

export const isByDates = ({ repeatOption, recurringOption }: Series) =>
  repeatOption === 'monthly' && recurringOption === 'dates';

/** Whether the days of the series are selected. A daily series needs no selection. */
export const hasDays = (series: Series) =>
  series.repeatOption === 'daily' || (isByDates(series) ? series.date : series.day).length > 0;

/** The series as the server expects it, with English names in every language. */
export const toSeriesRequest = (series: Series, dueDate: string): Partial<BookingOrder> => ({
  start_on_date: dueDate,
  end_on_date: series.endOnDate,
  repeat_frequency: series.repeatOption,
  repeat_period: series.repeatOption === 'daily' ? 1 : series[series.repeatOption],
  repeat_days: series.day.map((id) => weekdays[id - 1]),
  monthly_selection: series.recurringOption,
  monthly_dates: series.date.length > 0 && series.date,
});
