import { clockOf } from '@/core/dates';
import { laterBy, withSeconds } from '@/core/clockTimes';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { get, type TextKey } from '@/i18n';
import type { BookingChange, ChangedOrder, NewFiles } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { genders, hasPlace, knownLevels, levelTitle } from '../parts/choose';
import {
  genderOf,
  otherTimes,
  refusesNumber,
  type OrderFields,
  type OrderForm,
} from '../parts/order';

/**
 * By which title people know what a change may say of a booking; null where a field isn't sent with it.
 * What has one title is changed together, or one person's day would meet another's hour.
 */
type Titles<Fields> = { [Field in keyof Fields]-?: TextKey | null };

export const titles: Titles<OrderFields> = {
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
  selectedNotificationType: 'CONFIRMATION',
  emails: 'CONFIRMATION',
  fax: 'CONFIRMATION',
  sms: 'CONFIRMATION',

  // Sent and deleted by themselves.
  newFiles: null,
  messageAttachments: null,
  // Asked only of a new order.
  specificTranslators: null,
  specificCourse: null,
  lma: null,
  client_phone: null,
  answers: null,
  selectedRelatedLanguages: null,
  proposed: null,
  wasTried: null,
};

/** The fields as their booking fills them once it is saved, however they were entered. */
const asSaved = <Fields extends OrderFields>(fields: Fields): Fields => {
  const { type, startTime, wishes, selectedCountries } = fields;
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
    ...(!hasPlace(type) && { address: '', city: '', instructions: [] }),
    ...(type === 'video_skype'
      ? { videoUrl: fields.videoUrl.trim() }
      : { skypeBookingVideoApp: '', videoUrl: '' }),
  };
};

/** All that is to be read in it. */
const textsIn = (value: unknown): string[] =>
  typeof value === 'object' ? Object.values(value ?? {}).flatMap(textsIn) : [String(value ?? '')];

type Say<Fields> = { [Title in TextKey]?: (fields: Fields) => unknown };

/** What isn't plain text, in the person's words. */
export const say: Say<OrderFields> = {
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
export type View<Fields> = {
  fieldsOf: (booking: Booking) => Fields;
  titles: Titles<Fields>;
  say: Say<Fields>;
  /** The booking as it is to be, made of how it stands by now. `files` join those that it has. */
  orderOf: (booking: Booking, fields: Fields, files: NewFiles) => ChangedOrder;
};

/** What a form wants to become of its booking; nothing where its number is wrong, which the customer is told. */
export const changeIn = <Fields extends OrderFields>(
  { fieldsOf, titles, say, orderOf }: View<Fields>,
  booking: Booking,
  form: OrderForm<Fields>,
): BookingChange | undefined => {
  const fields = form.get();
  if (refusesNumber(fields)) return undefined;
  CrashReporter.logScreenWithAction(`Edit Booking - type: ${fields.type}; Booking#: ${booking.id}`);
  const factsIn = (all: Fields) => {
    const facts: BookingChange['facts'] = {};
    for (const [field, value] of Object.entries(asSaved(all))) {
      const title = titles[field as keyof Fields];
      if (title) facts[title] = { ...facts[title], [field]: value };
    }
    return facts;
  };
  const textOf = (title: string, fact: object) =>
    textsIn(say[title as TextKey]?.(fact as Fields) ?? fact)
      .filter(Boolean)
      .join(', ');
  return {
    scene: Router.sceneId(),
    booking,
    facts: factsIn(fields),
    files: fields.newFiles,
    factsOf: (now) => factsIn(fieldsOf(now)),
    orderOf: (now, facts, files) =>
      orderOf(now, Object.assign({}, fields, ...Object.values(facts)), files),
    tell: (facts) =>
      Object.entries(facts)
        .map(([title, fact]) => `${get(title)}: ${textOf(title, fact) || '–'}`)
        .join('\n'),
  };
};
