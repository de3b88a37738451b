/*
 * Converts a booking into the rows of the clone screen, and the selected rows into the initial
 * values of a new order. Both directions share one key per detail, which names the row and the
 * property to fill. Callers first take the list from detailsOf, filter it, and hand it to
 * prefillsOf with the same booking, whose date and duration complete the times. Nothing is stored
 * here, so the list can be rebuilt whenever levels or languages load.
 */
import { addMinutes } from '@/core/clockTimes';
import { clockOf, dayjs, dayOf } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import type { Person, TranslatorLevel } from '@/store/translators';
import type { Prefills } from '../ordering/newOrder';
import { needsAddress } from '../parts/bookingTypes';
import { levelTitle } from '../parts/levels';

/** A detail of a booking that the new order can copy. */
export type Detail = {
  /**
   * Limited to properties of the new order, so a misspelt key doesn't compile.
   */
  key: keyof Prefills;
  label: TextKey;
  /**
   * Its type varies by key and isn't checked against the property, so a new detail must supply the
   * form that the order expects.
   */
  value: unknown;
  text: string;
};

/**
 * Leaves out missing and empty names, which would otherwise put stray commas in the text.
 */
const namesOf = (entries: readonly { name?: string | null }[] | null | undefined) =>
  (entries ?? []).flatMap(({ name }) => name || []).join(', ');

/**
 * "female,male" becomes two translated names. No gender reads as both, while the copied value
 * stays empty.
 */
const genderText = (gender: string | null | undefined) =>
  gender
    ? gender
        .split(',')
        .map((code) => get(code.toUpperCase()))
        .join(', ')
    : `${get('FEMALE_INTERPRETER')}, ${get('MALE_INTERPRETER')}`;

/**
 * Null becomes an empty text for the row, but is copied as null.
 */
const textDetail = (
  key: keyof Prefills,
  label: TextKey,
  value: string | null | undefined,
): Detail => ({ key, label, value, text: value ?? '' });

export const detailsOf = (
  booking: Booking,
  levels: readonly TranslatorLevel[],
  interpreters: Person[],
): Detail[] => {
  const { from_language_id, due_date, due_time, duration, type, gender } = booking;
  const language = languageById(from_language_id);
  // 10:00:00 plus 90 minutes gives 11:30:00. The result is a clock time without a day, so it can't
  // tell 2 hours from 26.
  const endTime = due_time && `${addMinutes(duration ?? 0, clockOf(due_time))}:00`;
  const levelIds = (booking.translator_levels ?? []).map((each) => each.translator_level_id);
  // Empty until the list of levels has loaded, so the row shows no names although the ids are
  // copied.
  const knownLevels = levels.filter(({ id }) => levelIds.includes(id));
  const files = booking.messages?.files ?? [];
  const notifications = booking.notification_types ?? [];
  // Address, city and instructions are offered only if the type needs an address, so values left
  // on other bookings aren't carried over.
  const isOnSite = needsAddress(type);
  return [
    {
      key: 'language',
      label: 'LANGUAGE',
      value: { ...language, id: from_language_id, name: language.language },
      text: language.language,
    },
    textDetail('dueDate', 'DATE', due_date),
    textDetail('startTime', 'START_TIME', due_time),
    textDetail('endTime', 'END_TIME', endTime),
    { key: 'type', label: 'TYPE_OF_MISSION', value: type, text: BookingRules.bookingType(type) },
    { key: 'gender', label: 'GENDER', value: gender ?? '', text: genderText(gender) },
    {
      key: 'translatorLevels',
      label: 'INTERPRETER_LEVELS',
      // If the list of levels hasn't been loaded, copy only the ids of the booked levels.
      value: levels.length ? knownLevels : levelIds.map((id) => ({ id })),
      text: knownLevels.map(levelTitle).join(', '),
    },
    {
      key: 'specificTranslators',
      label: 'SPECIFIC_INTERPRETERS',
      value: interpreters,
      text: namesOf(interpreters),
    },
    {
      key: 'specificCourse',
      label: 'SPECIFIC_COURSE',
      value: booking.translator_trainings ?? [],
      text: namesOf(booking.translator_trainings),
    },
    textDetail('bookerName', 'BOOKER_NAME', booking.booker_name),
    textDetail('staffName', 'STAFF_NAME', booking.staff_name),
    textDetail('reference', 'REFERENCE', booking.reference),
    ...(isOnSite
      ? [
          textDetail('address', 'ADDRESS', booking.address),
          textDetail('city', 'CITY', booking.city),
        ]
      : []),
    { key: 'files', label: 'FILES', value: files, text: namesOf(files) },
    ...(isOnSite ? [textDetail('instructions', 'INSTRUCTIONS', booking.instructions)] : []),
    {
      key: 'confirmation',
      label: 'CONFIRMATION',
      value: notifications,
      text: notifications.map(({ recipient }) => recipient).join(', '),
    },
  ];
};

/**
 * In minutes. The duration of longer bookings can't always be calculated from their start and end.
 */
const HALF_DAY = 12 * 60;

/** The initial values of the new order. A date in the past becomes today. */
export const prefillsOf = (details: readonly Detail[], booking: Booking): Prefills => {
  const { due_date } = booking;
  const duration = booking.duration ?? 0;
  // Only selected details get a key; the others are undefined below and get no converted value.
  const prefills: Prefills = Object.fromEntries(details.map(({ key, value }) => [key, value]));
  const { dueDate, startTime, endTime } = prefills;
  // The converted values come after the raw ones to replace them. For a date in the past, such as
  // 2025-03-03, the date becomes today, while the times are still prefixed with the booking's
  // date. At 780 minutes the duration is added, at 720 it isn't. It also needs both times to be
  // selected, so that leaving out the end gives the default duration.
  return {
    ...prefills,
    ...(dueDate && { dueDate: dayjs(dueDate).isAfter(dayjs()) ? dueDate : dayOf() }),
    ...(startTime && { startTime: `${due_date} ${startTime}` }),
    ...(endTime && { endTime: `${due_date} ${endTime}` }),
    ...(startTime && endTime && duration > HALF_DAY && { duration }),
  };
};
