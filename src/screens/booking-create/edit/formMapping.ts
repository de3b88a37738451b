import { addMinutes } from '@/core/clockTimes';
import { clockOf } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import type { BookingChange, ChangedOrder, NewFiles } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { genders, knownLevels, levelTitle } from '../parts/levels';
import type { OrderFields } from '../parts/order';

/** Maps a saved booking to the fields of an edit form, and the form back to a request. */
export type FormMapping<Fields> = {
  fieldsOf: (booking: Booking) => Fields;
  topics: Topic<Fields>[];
  /** The fields that can't be changed any more, because an interpreter has accepted the booking. */
  lockedFields: (booking: Booking, fields: Fields) => (keyof Fields)[];
  /**
   * Builds the request. `booking` is the latest version from the server, and `files` are the files
   * to add.
   */
  orderOf: (booking: Booking, fields: Fields, files: NewFiles) => ChangedOrder;
};

/**
 * Fields that belong together, such as day and hour. If two people edit the same topic, the second
 * one sees a conflict: otherwise, the booking could get the day of one and the hour of the other.
 */
type Topic<Fields> = {
  title: TextKey;
  fields: (keyof Fields)[];
  /**
   * Returns the values as messages show them, such as a language's name instead of its id. By
   * default, messages show the values of the fields.
   */
  describe?: (fields: Fields) => unknown;
};

/**
 * The groups of fields that all edit forms share. Except for files, a field that belongs to no
 * group isn't saved.
 */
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

const textsIn = (value: unknown): string[] =>
  typeof value === 'object' ? Object.values(value ?? {}).flatMap(textsIn) : [String(value ?? '')];

/** Describes the topics in `values` for a message, one per line, such as "Language: Arabic". */
export const describeTopics = <Fields extends object>(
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
