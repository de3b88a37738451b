import { withSeconds } from '@/core/clockTimes';
import { VideoProvider } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { clockOf } from '@/core/dates';
import type { BookingChange } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { needsAddress } from '../parts/bookingTypes';
import { requiredGender } from '../parts/levels';
import type { OrderFields, OrderForm } from '../parts/order';
import { alternativeTimes } from '../parts/orderTimes';
import { warnIfInvalidSmsNumber } from '../parts/recipients';
import { describeTopics, type FormMapping } from './formMapping';

/** Converts the fields to the values that the server would return after saving them. */
const asSaved = <Fields extends OrderFields>(fields: Fields): Fields => {
  const { type, startTime, preferences, selectedCountries, skypeBookingVideoApp: app } = fields;
  const gender = preferences && requiredGender(preferences.genders);
  return {
    ...fields,
    startTime: withSeconds(startTime),
    time_slots: alternativeTimes(fields).map(({ date, start_time, end_time }) => ({
      date,
      start_time: clockOf(start_time),
      end_time: clockOf(end_time),
    })),
    preferences: preferences && { ...preferences, genders: gender ? [gender] : [] },
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    // The address and the video link aren't sent if they don't belong to the selected booking type
    // or video platform.
    ...(!needsAddress(type) && { address: '', city: '', instructions: [] }),
    ...(type !== 'video_skype' && { skypeBookingVideoApp: '', videoUrl: '' }),
    ...(app === VideoProvider.clinic24 && { videoUrl: '' }),
  };
};

/** Trims all texts in a value, as the server does when it saves them. */
const withTrimmedTexts = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value), (_name, each) =>
    typeof each === 'string' ? each.trim() : each,
  );

/** The change to save. If the number for text messages is invalid, shows a message instead. */
export const buildChange = <Fields extends OrderFields>(
  { fieldsOf, topics, orderOf }: FormMapping<Fields>,
  booking: Booking,
  form: OrderForm<Fields>,
): BookingChange | undefined => {
  const fields = form.get();
  if (warnIfInvalidSmsNumber(fields)) return undefined;
  CrashReporter.logScreenWithAction(`Edit Booking - type: ${fields.type}; Booking#: ${booking.id}`);

  const groupByTopic = (all: Fields): BookingChange['topics'] => {
    const saved = asSaved(all);
    const groups = topics.map((topic) => {
      const values = topic.fields.map((field) => [field, saved[field]]);
      return [topic.title, Object.fromEntries(values)];
    });
    return withTrimmedTexts(Object.fromEntries(groups));
  };

  // `base` contains the values that the user saw. For edited topics, take them from
  // `form.original()`: others may have changed `booking` since the form was opened.
  const edits = form.changes();
  const seen = groupByTopic(form.original());
  const editedTopics = topics.filter((topic) => topic.fields.some((field) => field in edits));
  const base = {
    ...groupByTopic(fieldsOf(booking)),
    ...Object.fromEntries(editedTopics.map(({ title }) => [title, seen[title]])),
  };

  return {
    formId: form.id,
    booking,
    topics: groupByTopic(fields),
    base,
    files: fields.newFiles,
    topicsOf: (current) => groupByTopic(fieldsOf(current)),
    orderOf: (current, changedTopics, files) =>
      orderOf(current, Object.assign({}, fields, ...Object.values(changedTopics)), files),
    describe: (changedTopics) => describeTopics(topics, changedTopics),
  };
};
