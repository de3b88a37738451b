import { withSeconds } from '@/core/clockTimes';
import { clockOf, dayjs, dayOf, momentAt } from '@/core/dates';
import type { BookingOrder } from '@/store/bookings/forms';
import { requiredGender } from '../parts/levels';
import { targetLanguageId } from '../parts/order';
import { alternativeTimes } from '../parts/orderTimes';
import { preferencesOf } from './interpreterPreferences';
import { isImmediate, type NewOrderFields } from './newOrder';
import { toSeriesRequest } from './series';

const idsOf = <EntryId>(entries: { id: EntryId }[]) => entries.map(({ id }) => id);

const colleagueFields = ({ selectedCustomers }: NewOrderFields): Partial<BookingOrder> => ({
  customer_id: selectedCustomers?.id,
  is_created_by_colleague: true,
});

const seriesFields = (fields: NewOrderFields): Partial<BookingOrder> => {
  const { series, dueDate, excludedRecurringDates } = fields;
  return {
    ...toSeriesRequest(series, dueDate),
    ...(excludedRecurringDates.length && { excluded_recurring_dates: excludedRecurringDates }),
  };
};

/** The fields that the screen for immediate bookings doesn't send. */
const advancedFields = (fields: NewOrderFields): Partial<BookingOrder> => {
  const { kind, selectedCountries, showSuggestedTimes } = fields;
  const time_slots = showSuggestedTimes && !isImmediate(fields) ? alternativeTimes(fields) : [];
  return {
    calculate_probability: true,
    translator_trainings: idsOf(fields.specificCourse),
    countries: idsOf(selectedCountries),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    ...(kind === 'colleague' && colleagueFields(fields)),
    ...(time_slots.length > 0 && { time_slots }),
    ...(kind === 'recurring' && seriesFields(fields)),
  };
};

/** The order as the server expects it. The confirmation screen adds more fields. */
export const toOrderRequest = (fields: NewOrderFields): BookingOrder => {
  const { duration } = fields;
  const { genders, levelIds } = preferencesOf(fields);
  const isNow = isImmediate(fields);
  const now = dayjs();
  const date = isNow ? dayOf(now) : fields.dueDate;
  const time = isNow ? clockOf(now) : fields.startTime;
  const start = momentAt(date, time);
  return {
    type: isNow ? 'phone' : fields.type,
    from_language_id: fields.languageId!,
    to_language_id: targetLanguageId(),
    date,
    time: withSeconds(time),
    duration,
    is_immediate: isNow,
    gender: requiredGender(genders),
    translator_levels: levelIds,
    // Immediate orders can't request specific interpreters, but the form keeps those that were
    // selected while the order was a planned one.
    specific_translators: isNow ? [] : idsOf(fields.specificTranslators),
    ...(fields.kind !== 'immediate' && {
      ...advancedFields(fields),
      dueDate: date,
      startTime: start.toDate(),
      endTime: start.add(duration, 'minutes').toDate(),
    }),
  };
};

/**
 * Whether the form still has the values of this order. Ignores fields that the user hasn't set, as
 * their defaults can change.
 */
export const matchesOrder = (fields: NewOrderFields, order: BookingOrder) => {
  const isPlanned = !isImmediate(fields);
  const ignored = ['startTime', 'endTime'];
  if (!isPlanned || !fields.isDayChosen)
    ignored.push('date', 'dueDate', 'start_on_date', 'end_on_date');
  if (!isPlanned || !fields.isTimeChosen) ignored.push('time');
  if (!fields.preferences) ignored.push('translator_levels');
  const serialize = (each: BookingOrder) =>
    JSON.stringify(each, (field, value) => (ignored.includes(field) ? undefined : value));
  return serialize(toOrderRequest(fields)) === serialize(order);
};
