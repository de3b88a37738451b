import { clockOf } from '@/core/dates';
import { addMinutes, withSeconds } from '@/core/clockTimes';
import { VideoProvider } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import type { BookingChange, ChangedOrder, NewFiles } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { genders, knownLevels, levelTitle, requiredGender } from '../parts/levels';
import { needsAddress } from '../parts/bookingTypes';
import { alternativeTimes } from '../parts/orderTimes';
import { warnIfInvalidSmsNumber } from '../parts/recipients';
import { type OrderFields, type OrderForm } from '../parts/order';

/**
 * Fields that are compared and saved together, such as day and hour. If two people edit the same
 * topic, the second one sees a conflict, so that their changes are never mixed.
 */
export type Topic<Fields> = {
  title: TextKey;
  fields: (keyof Fields)[];
  /**
   * Returns the values as text, for the message about a conflict. Fields that contain plain text
   * don't need it.
   */
  describe?: (fields: Fields) => unknown;
};

/** The topics that all edit forms share. A field without a topic isn't saved with the form. */
export const bookingTopics: Topic<OrderFields>[] = [
  {
    title: 'LANGUAGE',
    fields: ['languageId', 'selectedCountries', 'countries_required'],
    describe: ({ languageId, selectedCountries }) => [
      languageById(languageId).language,
      selectedCountries.map(({ name }) => name),
    ],
  },
  {
    title: 'DATE',
    fields: ['dueDate', 'startTime', 'duration', 'time_slots'],
    describe: ({ dueDate: date, startTime: start_time, duration, time_slots }) =>
      [{ date, start_time, end_time: addMinutes(duration, start_time) }, ...time_slots].map(
        (slot) => `${slot.date} ${clockOf(slot.start_time)} - ${clockOf(slot.end_time)}`,
      ),
  },
  {
    title: 'TYPE_OF_MISSION',
    fields: ['type', 'address', 'city', 'instructions', 'skypeBookingVideoApp', 'videoUrl'],
    describe: ({ type, ...place }) => [BookingRules.bookingType(type), place],
  },
  {
    title: 'INTERPRETER',
    fields: ['preferences'],
    describe: ({ preferences }) =>
      [
        ...genders().filter(({ code }) => preferences?.genders.includes(code)),
        ...knownLevels(preferences?.levelIds ?? []),
      ].map(levelTitle),
  },
  { title: 'BOOKER_NAME', fields: ['bookerName'] },
  { title: 'STAFF_NAME', fields: ['staffName'] },
  { title: 'REFERENCE', fields: ['reference', 'additionalField'] },
  { title: 'MESSAGE_FOR_INTERPRETER', fields: ['message'] },
  { title: 'CONFIRMATION', fields: ['emails', 'fax', 'sms'] },
];

/**
 * Converts the fields to the values that the server returns after saving them, to compare them with
 * its record.
 */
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
    selectedCountries: selectedCountries.map(({ id, name }) => ({ id, name })),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    // Clear the values that were entered for another booking type: they aren't sent.
    ...(!needsAddress(type) && { address: '', city: '', instructions: [] }),
    ...(type !== 'video_skype' && { skypeBookingVideoApp: '', videoUrl: '' }),
    // Clinic24 creates its own link: clear that of another platform, which the hidden field can
    // still contain.
    ...(app === VideoProvider.clinic24 && { videoUrl: '' }),
  };
};

/** Trims all texts in a value, as the server does when it saves them. */
const withTrimmedTexts = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value), (_name, each) =>
    typeof each === 'string' ? each.trim() : each,
  );

/** All texts and numbers in a value, at any depth. */
const textsIn = (value: unknown): string[] =>
  typeof value === 'object' ? Object.values(value ?? {}).flatMap(textsIn) : [String(value ?? '')];

/** Maps a saved booking to the fields of a form, and the form back to a request. */
export type FormMapping<Fields> = {
  fieldsOf: (booking: Booking) => Fields;
  topics: Topic<Fields>[];
  /** The fields that can't be changed any more, because an interpreter has accepted the booking. */
  lockedFields: (booking: Booking, fields: Fields) => (keyof Fields)[];
  /**
   * Creates the request from the latest version of the booking, the values in the form and the new
   * `files`.
   */
  orderOf: (booking: Booking, fields: Fields, files: NewFiles) => ChangedOrder;
};

const pick = <Fields extends object>(fields: Fields, names: (keyof Fields)[]): Partial<Fields> =>
  Object.fromEntries(names.map((name) => [name, fields[name]])) as Partial<Fields>;

/** Lists the topics with their values, one per line. */
const describeTopics = <Fields extends object>(
  topics: Topic<Fields>[],
  values: BookingChange['topics'],
) =>
  topics
    .filter(({ title }) => title in values)
    .map(({ title, describe }) => {
      const described = describe ? describe(values[title] as Fields) : values[title];
      return `${get(title)}: ${textsIn(described).filter(Boolean).join(', ') || '–'}`;
    })
    .join('\n');

/**
 * Undoes edits that are no longer possible, because an interpreter has accepted the booking since.
 * Returns a text that lists them.
 */
export const undoLockedEdits = <Fields extends OrderFields>(
  { fieldsOf, topics, lockedFields }: FormMapping<Fields>,
  booking: Booking,
  form: OrderForm<Fields>,
): string => {
  const fields = form.get();
  const edits = form.changes();
  const undone = lockedFields(booking, fields).filter((field) => field in edits);
  if (undone.length) form.set(pick(fieldsOf(booking), undone));

  const undoneTopics = topics.filter((topic) => topic.fields.some((each) => undone.includes(each)));
  const values = undoneTopics.map((topic) => [topic.title, pick(fields, topic.fields)]);
  // An undone field without a topic is one for attachments: the text only mentions that there were
  // some.
  const hasFiles = undone.some((field) => !topics.some((topic) => topic.fields.includes(field)));
  return [describeTopics(topics, Object.fromEntries(values)), hasFiles && get('ATTACHMENT')]
    .filter(Boolean)
    .join('\n');
};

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

  // To find conflicts, `base` contains what the user saw before they edited a topic. A restored
  // draft can be older than `booking`, which may already contain changes by others.
  const edits = form.changes();
  const seen = groupByTopic(form.original());
  const editedTopics = topics.filter((topic) => topic.fields.some((field) => field in edits));

  return {
    formId: form.id,
    booking,
    topics: groupByTopic(fields),
    base: {
      ...groupByTopic(fieldsOf(booking)),
      ...Object.fromEntries(editedTopics.map(({ title }) => [title, seen[title]])),
    },
    files: fields.newFiles,
    topicsOf: (current) => groupByTopic(fieldsOf(current)),
    orderOf: (current, changedTopics, files) =>
      orderOf(current, Object.assign({}, fields, ...Object.values(changedTopics)), files),
    describe: (changedTopics) => describeTopics(topics, changedTopics),
  };
};
