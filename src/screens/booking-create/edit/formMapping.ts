import { clockOf } from '@/core/dates';
import { laterBy, withSeconds } from '@/core/clockTimes';
import { VideoProvider } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { get, type TextKey } from '@/i18n';
import type { BookingChange, ChangedOrder, NewFiles } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { genders, needsAddress, knownLevels, levelTitle } from '../parts/choose';
import {
  genderOf,
  otherTimes,
  warnIfInvalidSmsNumber,
  newOrderOnlyFields,
  type OrderFields,
  type OrderForm,
} from '../parts/order';

/**
 * By which title people know what a change may say of a booking; null where a field isn't sent with it.
 * What has one title is changed together, or one person's day would meet another's hour.
 */
type Titles<Fields> = {
  [Field in Exclude<keyof Fields, keyof typeof newOrderOnlyFields>]-?: TextKey | null;
};

export const topicOfField: Titles<OrderFields> = {
  languageId: 'LANGUAGE',
  selectedCountries: 'LANGUAGE',
  countries_required: 'LANGUAGE',
  dueDate: 'DATE',
  startTime: 'DATE',
  duration: 'DATE',
  time_slots: 'DATE',
  type: 'TYPE_OF_MISSION',
  address: 'TYPE_OF_MISSION',
  city: 'TYPE_OF_MISSION',
  instructions: 'TYPE_OF_MISSION',
  skypeBookingVideoApp: 'TYPE_OF_MISSION',
  videoUrl: 'TYPE_OF_MISSION',
  wishes: 'INTERPRETER',
  bookerName: 'BOOKER_NAME',
  staffName: 'STAFF_NAME',
  reference: 'REFERENCE',
  additionalField: 'REFERENCE',
  message: 'MESSAGE_FOR_INTERPRETER',
  // The way stays as it is, also when nobody is left to be told.
  selectedNotificationType: null,
  emails: 'CONFIRMATION',
  fax: 'CONFIRMATION',
  sms: 'CONFIRMATION',

  // Deleted by themselves.
  messageAttachments: null,
};

/** The fields as their booking fills them once it is saved, however they were entered. */
const asSaved = <Fields extends OrderFields>(fields: Fields): Fields => {
  const { type, startTime, wishes, selectedCountries, skypeBookingVideoApp: app } = fields;
  const gender = wishes && genderOf(wishes.genders);
  return {
    ...fields,
    startTime: withSeconds(startTime),
    time_slots: otherTimes(fields).map(({ date, start_time, end_time }) => ({
      date,
      start_time: clockOf(start_time),
      end_time: clockOf(end_time),
    })),
    wishes: wishes && { ...wishes, genders: gender ? [gender] : [] },
    selectedCountries: selectedCountries.map(({ id, name }) => ({ id, name })),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    // What was entered for another type of meeting isn't sent.
    ...(!needsAddress(type) && { address: '', city: '', instructions: [] }),
    ...(type !== 'video_skype' && { skypeBookingVideoApp: '', videoUrl: '' }),
    // Its link isn't typed: what is hidden there is that of another platform.
    ...(app === VideoProvider.clinic24 && { videoUrl: '' }),
  };
};

/** All that is to be read in it. */
const textsIn = (value: unknown): string[] =>
  typeof value === 'object' ? Object.values(value ?? {}).flatMap(textsIn) : [String(value ?? '')];

type Say<Fields> = { [Title in TextKey]?: (fields: Fields) => unknown };

/** What isn't plain text, in the person's words. */
export const describeTopic: Say<OrderFields> = {
  LANGUAGE: ({ languageId, selectedCountries }) => [
    languageById(languageId).language,
    selectedCountries.map(({ name }) => name),
  ],
  DATE: ({ dueDate: date, startTime: start_time, duration, time_slots }) =>
    [{ date, start_time, end_time: laterBy(duration, start_time) }, ...time_slots].map(
      (each) => `${each.date} ${clockOf(each.start_time)} - ${clockOf(each.end_time)}`,
    ),
  TYPE_OF_MISSION: ({ type, ...place }) => [BookingRules.bookingType(type), place],
  INTERPRETER: ({ wishes }) =>
    [
      ...genders().filter(({ code }) => wishes?.genders.includes(code)),
      ...knownLevels(wishes?.levelIds ?? []),
    ].map(levelTitle),
  CONFIRMATION: ({ emails, fax, sms }) => [emails, fax, sms],
};

/** How a form sees a booking. */
export type FormMapping<Fields> = {
  fieldsOf: (booking: Booking) => Fields;
  titles: Titles<Fields>;
  describe: Say<Fields>;
  /** The booking as it is to be, made of how it stands by now. `files` join those that it has. */
  orderOf: (booking: Booking, fields: Fields, files: NewFiles) => ChangedOrder;
};

/** The agency keeps texts without the blanks around them. */
const trimmed = <Value>(value: Value): Value =>
  JSON.parse(JSON.stringify(value), (_name, each) =>
    typeof each === 'string' ? each.trim() : each,
  );

/** What a form wants to become of its booking; nothing where its number is wrong, which the customer is told. */
export const buildChange = <Fields extends OrderFields>(
  { fieldsOf, titles, describe, orderOf }: FormMapping<Fields>,
  booking: Booking,
  form: OrderForm<Fields>,
): BookingChange | undefined => {
  const fields = form.get();
  if (warnIfInvalidSmsNumber(fields)) return undefined;
  CrashReporter.logScreenWithAction(`Edit Booking - type: ${fields.type}; Booking#: ${booking.id}`);
  const topicsIn = (all: Fields) => {
    const topics: BookingChange['topics'] = {};
    for (const [field, value] of Object.entries(asSaved(all))) {
      const title = (titles as Record<string, TextKey | null>)[field];
      if (title) topics[title] = { ...topics[title], [field]: value };
    }
    return trimmed(topics);
  };
  const textOf = (title: string, topic: object) =>
    textsIn(describe[title as TextKey]?.(topic as Fields) ?? topic)
      .filter(Boolean)
      .join(', ');
  return {
    scene: Router.sceneId(),
    booking,
    topics: topicsIn(fields),
    files: fields.newFiles,
    topicsOf: (now) => topicsIn(fieldsOf(now)),
    orderOf: (now, topics, files) =>
      orderOf(now, Object.assign({}, fields, ...Object.values(topics)), files),
    tell: (topics) =>
      Object.entries(topics)
        .map(([title, topic]) => `${get(title)}: ${textOf(title, topic) || '–'}`)
        .join('\n'),
  };
};
