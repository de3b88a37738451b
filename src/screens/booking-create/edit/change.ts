/*
 * Builds the complete booking to send from the edit form, the saved booking and the customer's
 * details. `changeOf` merges the results of the helpers, which return just the keys that apply.
 * Gender, levels and recipients also draw on the saved booking, so that wishes the customer didn't
 * touch or couldn't see are kept. The parts are spread in order, so a later one replaces equal
 * keys of an earlier one.
 */
import { origin } from '@/core/http/origin';
import type { BookingChange, BookingOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import type { TranslatorLevel } from '@/store/translators';
import type { Tenant } from '@/store/user/records';
import { recipientsOf, type DetailFields } from '../details/form';
import { genderOf, genders, hasPlace, levelsOf, ownLanguage } from '../parts/options';
import type { EditFields } from './fields';

/** Who changes it, and what they were offered to choose from. */
type Customer = { id?: number; tenant: Tenant; levels: readonly TranslatorLevel[] };

/**
 * A missing or null list gives an empty one.
 */
const idsOf = (levels: { translator_level_id: number }[] | null | undefined) =>
  (levels ?? []).map(({ translator_level_id }) => translator_level_id);

/** The booking's own, until the customer chooses others; levels that nobody offers stay with it. */
const wishesOf = (
  { gender, translator_levels }: Booking,
  { translatorLevels: chosen }: EditFields,
  offered: readonly TranslatorLevel[],
): Pick<BookingChange, 'gender' | 'translator_levels'> => {
  const own = idsOf(translator_levels);
  if (!chosen) {
    // The saved gender is a comma-separated text of codes. Codes that `genders()` doesn't list are
    // dropped, and a missing gender gives none.
    const codes = gender?.split(',') ?? [];
    return {
      gender: genderOf(genders().filter(({ code }) => codes.includes(code))),
      translator_levels: own,
    };
  }
  // The customer couldn't deselect a level that wasn't offered, so it is added back. With own
  // levels 1 and 9, offered levels 1 and 2, and 2 chosen, the result is 2 and 9: level 1 was
  // offered and dropped, 9 was not.
  const unseen = own.filter((id) => !offered.some((level) => level.id === id));
  const ids = levelsOf(chosen).map(({ id }) => id);
  return { gender: genderOf(chosen), translator_levels: [...new Set([...ids, ...unseen])] };
};

/**
 * Without a chosen platform, `video_skype` falls back to skype. Its link is sent even if it is
 * empty after trimming.
 */
const meetingOf = ({ type, skypeBookingVideoApp, videoUrl }: EditFields) => {
  if (type === 'video') return { video_provider: 'jitsi' };
  if (type !== 'video_skype') return {};
  return { video_provider: skypeBookingVideoApp || 'skype', video_url: videoUrl.trim() };
};

/**
 * Uses the first instructions entry only; if there is none, the spread adds nothing. A filled
 * address or city comes later and so replaces the same key from that entry.
 */
const placeOf = ({ type, address, city, instructions: [found] }: EditFields) =>
  hasPlace(type) ? { ...found, ...(address && { address }), ...(city && { city }) } : {};

/** Who is told: the recipients in the form, and those that hear of it another way. */
export const toldOf = ({ notification_types }: Booking, fields: DetailFields) => [
  ...recipientsOf(fields),
  ...(notification_types ?? []).filter(({ type }) => type !== fields.selectedNotificationType),
];

/** The whole booking as it is to be: what the customer left alone stays as it was. */
export const changeOf = (
  booking: Booking,
  fields: EditFields,
  { id, tenant, levels }: Customer,
): BookingChange => {
  const { dueDate: date, startTime: time, selectedCountries, time_slots } = fields;
  // Takes the first entry of each list. An empty list gives undefined, which adds no keys when
  // spread below, but the fields themselves must be lists: null would throw here.
  const [[staff], [reference], [booker]] = [fields.staffName, fields.reference, fields.bookerName];
  // `due` repeats the date and time as one text, such as "2030-05-06 13:00:00". Without countries,
  // `countries_required` is sent as 0, whatever the form holds.
  return {
    id: booking.id,
    type: fields.type,
    is_immediate: booking.is_immediate ?? undefined,
    from_language_id: fields.languageId,
    to_language_id: ownLanguage(tenant),
    due: `${date} ${time}`,
    date,
    time,
    duration: fields.duration,
    ...wishesOf(booking, fields, levels),
    notification_types: toldOf(booking, fields),
    ...staff,
    ...reference,
    ...booker,
    ...(fields.additionalField && { additional_field: fields.additionalField }),
    ...(fields.message && { message: fields.message }),
    message_files: fields.newFiles,
    ...placeOf(fields),
    ...(meetingOf(fields) as Partial<BookingOrder>),
    last_updated_by: id,
    created_via: origin,
    countries: selectedCountries.map(({ id: code }) => code),
    countries_required: selectedCountries.length ? fields.countries_required : 0,
    ...(time_slots.length && { time_slots }),
  };
};
