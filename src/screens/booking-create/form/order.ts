/*
 * Turns the fields of the form into the draft of an order: data holds the order itself, rawData
 * the chosen objects and form state that go along with it. orderOf settles first whether the
 * booking is immediate, since that decides the start, the duration and which choices count. Wishes
 * and exact start and end times are added for each kind but 'immediate'. The form is only read,
 * never changed.
 */
import type { Id } from '@/core/http/endpoints';
import type { OrderDraft } from '@/store/bookings/forms';
import { genderOf, levelsOf, ownLanguage } from '../parts/options';
import { clockOf, dayOf, minutesBetween, momentAt } from '../parts/times';
import { chosenLevels, firstDayOf, isImmediate, type OrderFields, type Prefills } from './fields';
import { seriesOf } from './series';

const idsOf = <EntryId>(entries: { id: EntryId }[]) => entries.map(({ id }) => id);

/** Minutes from start to end. */
export const durationOf = (fields: OrderFields): number =>
  isImmediate(fields)
    ? (fields.selectedDuration?.value ?? 0)
    : minutesBetween(fields.selectedDueTime, fields.selectedEndTime);

/** When it begins: an immediate one now. */
const startOf = (fields: OrderFields) =>
  isImmediate(fields)
    ? { date: dayOf(), time: clockOf(new Date()) }
    : { date: firstDayOf(fields), time: fields.selectedDueTime };

/** What a planned order says besides, and an immediate one leaves open. */
const wishesOf = (fields: OrderFields): Partial<OrderDraft['data']> => {
  const { kind, selectedCustomers, excludedRecurringDates, selectedCountries } = fields;
  // Spreading false or 0 adds nothing, so a condition that fails leaves its keys out altogether.
  // Time slots need the switch on, at least one slot and a planned booking.
  return {
    calculate_probability: true,
    translator_trainings: idsOf(fields.selectedCourse),
    countries: idsOf(selectedCountries),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    ...(kind === 'colleague' && {
      customer_id: selectedCustomers?.id,
      is_created_by_colleague: true,
    }),
    ...(fields.showSuggestedTimes &&
      fields.time_slots.length > 0 &&
      !isImmediate(fields) && { time_slots: fields.time_slots }),
    ...(kind === 'recurring' && {
      ...seriesOf(fields.series),
      ...(excludedRecurringDates.length && { excluded_recurring_dates: excludedRecurringDates }),
    }),
  };
};

/** The order that a form comes to, with what the confirmation shows of it. */
export const orderOf = (
  fields: OrderFields,
  tenant: { default_to_language_id: Id },
  prefills?: Prefills,
): OrderDraft => {
  // The language must be chosen before this is called, since its id is read without a check;
  // missingIn reports it while it is null.
  const { selectedLanguage: language } = fields;
  const isNow = isImmediate(fields);
  // What the form doesn't ask for an immediate one may have been chosen before it became one.
  const interpreters = isNow ? [] : fields.selectedTranslators;
  const choices = chosenLevels(fields);
  const [gender, levels] = [genderOf(choices), levelsOf(choices)];
  // Read once and used for date, time and start alike: an immediate booking takes them from the
  // clock, and a second reading could fall in another minute.
  const { date, time } = startOf(fields);
  const duration = durationOf(fields);
  // The end is found by adding the duration to this moment, so a booking from 23:30 for 60 minutes
  // ends at 00:30 on the next day. The spreads below test the kind and not isNow: a colleague's
  // emergency is immediate, yet still carries its customer, wishes and times.
  const start = momentAt(date, time);
  return {
    data: {
      type: isNow ? 'phone' : fields.type,
      from_language_id: language!.id,
      to_language_id: ownLanguage(tenant),
      date,
      time: `${time}:00`,
      duration,
      is_immediate: isNow,
      gender,
      translator_levels: idsOf(levels),
      specific_translators: idsOf(interpreters),
      ...(fields.kind !== 'immediate' && {
        ...wishesOf(fields),
        dueDate: date,
        startTime: start.toDate(),
        endTime: start.add(duration, 'minutes').toDate(),
      }),
    },
    rawData: {
      language,
      gender,
      specificTranslators: interpreters,
      translatorLevels: levels,
      written: fields.written,
      ...(fields.kind !== 'immediate' && {
        showMoreChoices: fields.showMoreChoices,
        specificCourse: fields.selectedCourse,
        selectedCountries: fields.selectedCountries,
        countries_required: fields.selectedCountries.length ? fields.countries_required : 0,
      }),
    },
    prefills,
  };
};
