import { dayjs } from '@/core/dates';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import type { Person, TranslatorLevel } from '@/store/translators';
import { hasPlace, levelTitle } from '../parts/options';
import { clockOf, dayOf, laterBy } from '../parts/times';

/** A detail of a booking that a new one can take over. */
export type Detail = { key: string; label: string; value: unknown; shown: string };

const namesOf = (entries: readonly { name?: string | null }[] | null | undefined) =>
  (entries ?? []).flatMap(({ name }) => name || []).join(', ');

const texts = (codes: string[]) => codes.map((code) => get(code.toUpperCase())).join(', ');

const plain = (key: string, label: string, value: string | null | undefined): Detail => ({
  key,
  label,
  value,
  shown: value ?? '',
});

export const detailsOf = (
  booking: Booking,
  levels: readonly TranslatorLevel[],
  interpreters: Person[],
): Detail[] => {
  const { from_language_id, due_date, due_time, duration, type, gender, messages } = booking;
  const language = languageById(from_language_id);
  const endTime = due_time && `${laterBy(duration ?? 0, clockOf(due_time))}:00`;
  const translatorLevels = (booking.translator_levels ?? []).flatMap(
    ({ translator_level_id }) => levels.find(({ id }) => id === translator_level_id) ?? [],
  );
  const files = messages?.files ?? [];
  const isMeeting = hasPlace(type);
  const notifications = booking.notification_types ?? [];
  return [
    {
      key: 'language',
      label: 'LANGUAGE',
      value: { ...language, id: from_language_id, name: language.language },
      shown: language.language,
    },
    plain('dueDate', 'DATE', due_date),
    plain('startTime', 'START_TIME', due_time),
    plain('endTime', 'END_TIME', endTime),
    { key: 'type', label: 'TYPE_OF_MISSION', value: type, shown: BookingRules.bookingType(type) },
    {
      key: 'gender',
      label: 'GENDER',
      value: gender ?? '',
      shown: gender
        ? texts(gender.split(','))
        : [get('FEMALE_INTERPRETER'), get('MALE_INTERPRETER')].join(', '),
    },
    {
      key: 'translatorLevels',
      label: 'INTERPRETER_LEVELS',
      value: translatorLevels,
      shown: translatorLevels.map(levelTitle).join(', '),
    },
    {
      key: 'specificTranslators',
      label: 'SPECIFIC_INTERPRETERS',
      value: interpreters,
      shown: namesOf(interpreters),
    },
    {
      key: 'specificCourse',
      label: 'SPECIFIC_COURSE',
      value: booking.translator_trainings ?? [],
      shown: namesOf(booking.translator_trainings),
    },
    plain('bookerName', 'BOOKER_NAME', booking.booker_name),
    plain('staffName', 'STAFF_NAME', booking.staff_name),
    plain('reference', 'REFERENCE', booking.reference),
    ...(isMeeting
      ? [plain('address', 'ADDRESS', booking.address), plain('city', 'CITY', booking.city)]
      : []),
    { key: 'files', label: 'FILES', value: files, shown: namesOf(files) },
    ...(isMeeting ? [plain('instructions', 'INSTRUCTIONS', booking.instructions)] : []),
    {
      key: 'confirmation',
      label: 'CONFIRMATION',
      value: notifications,
      shown: notifications.map(({ recipient }) => recipient).join(', '),
    },
  ];
};

/** What the new order starts with. It can't lie in the past. */
export const prefillsOf = (details: readonly Detail[], { due_date }: Booking) => {
  const prefills: Record<string, any> = Object.fromEntries(
    details.map(({ key, value }) => [key, value]),
  );
  const { dueDate, startTime, endTime } = prefills;
  return {
    ...prefills,
    ...(dueDate && { dueDate: dayjs(dueDate).isAfter(dayjs()) ? dueDate : dayOf() }),
    ...(startTime && { startTime: `${due_date} ${startTime}` }),
    ...(endTime && { endTime: `${due_date} ${endTime}` }),
  };
};
