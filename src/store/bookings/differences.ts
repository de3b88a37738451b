import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { BookingType } from '@/core/constants';
import { languageById } from '@/core/languageById';
import { get, type TextKey } from '@/i18n';
import { shownLanguage } from '../languages/service';
import type { Booking, Convey, GroupMember, TextTranslation } from './records';
import { BookingRules, isOffer, isTaken, wordCount } from './rules';

// Compares a booking as the user saw it with its current state.

export type Changes = Record<string, { from?: unknown; to?: unknown } | null>;

const { physical, videoPhysical, textTranslations } = BookingType;

const translationTerms = (text: TextTranslation) => ({
  translator_deadline: text.translator_deadline?.slice(0, 16),
  words_amount: wordCount(text),
  files: text.files
    ?.filter(({ pivot }) => pivot?.submission_type === 'review')
    .map(({ name }) => name)
    .join(', '),
  // Interpreters don't see what the customer pays.
  cost: AppStore.getState().user.isCustomer ? text.cost : undefined,
});

const messageTerms = ({ message, phone, additional_info }: Convey) => ({
  message,
  phone,
  additional_info,
});

/**
 * The address of a meeting on site; an empty text for other types. Undefined if the booking comes
 * from a list that leaves the address out.
 */
const placeOf = ({ type, address }: Partial<Booking>) =>
  !type || type === physical || type === videoPhysical ? address || undefined : '';

/**
 * What users agree to when they accept, reserve, reject or cancel a booking. Bookings from a list
 * may lack some of these fields.
 */
const termsOf = (booking: Partial<Booking>) => {
  const { due, duration, type, from_language_id, to_language_id } = booking;
  const { text_translation: text, convey } = booking;
  const { isCustomer } = AppStore.getState().user;
  return {
    due: due?.slice(0, 16),
    duration,
    type,
    from_language_id,
    to_language_id,
    address: placeOf(booking),
    ...(text && translationTerms(text)),
    // Interpreters may only see the message once they have the job.
    ...(convey && (isCustomer || isTaken(booking)) && messageTerms(convey)),
  };
};

/**
 * The terms that differ between the booking that the user saw and the current one; undefined if
 * none do.
 */
export function changesOf(seen: Partial<Booking>, current: Partial<Booking>): Changes | undefined {
  const before: Record<string, unknown> = termsOf(seen);
  const changes = Object.entries(termsOf(current)).flatMap(([key, to]) => {
    const from = before[key];
    const isKnown = [from, to].every((value) => value !== undefined && value !== null);
    // Ignore the start of an immediate booking: it isn't fixed until an interpreter accepts.
    const isOpenStart = key === 'due' && current.is_immediate;
    return isKnown && !isOpenStart && String(from) !== String(to) ? [[key, { from, to }]] : [];
  });
  return changes.length ? Object.fromEntries(changes) : undefined;
}

/**
 * The sessions of a group that must have the same interpreter, this booking included. For an offer,
 * only those that can still be accepted; otherwise, those that an interpreter has accepted. Empty
 * if the booking isn't part of such a group.
 */
export const sessionsOf = (booking: Partial<Booking>): GroupMember[] => {
  const { booking_group: group, status_id } = booking;
  if (!group?.same_translator) return [];
  const isOpen = !status_id || isOffer({ status_id });
  return (group.bookings ?? []).filter(isOpen ? isOffer : isTaken);
};

/** Describes a booking in one line: its time, type, language and place. */
export function bookingText(booking: Partial<Booking>) {
  const { due, will_end_at, type, language_name } = booking;
  const end = type === textTranslations ? undefined : will_end_at;
  const time = [due?.slice(0, 16), end?.slice(11, 16)].filter(Boolean).join('–');
  return [time, BookingRules.bookingType(type), shownLanguage(language_name), placeOf(booking)]
    .filter(Boolean)
    .join(', ');
}

/** Describes the sessions of the booking's group, except the one with the id `exceptId`. */
export const sessionTexts = (booking: Partial<Booking>, exceptId?: number) =>
  sessionsOf(booking)
    .filter(({ id }) => id !== exceptId)
    .map(bookingText)
    .sort();

/**
 * Describes each booking that an interpreter accepts together: the offer, and the other sessions of
 * its group.
 */
export const offerTexts = (offer: Partial<Booking>) =>
  [bookingText(offer), ...sessionTexts(offer, offer.id)].sort();

/**
 * Like `changesOf`, but also compares the other sessions of the group, which are accepted together
 * with the offer.
 */
export function changesOfOffer(
  seen: Partial<Booking>,
  current: Partial<Booking>,
): Changes | undefined {
  const own = changesOf(seen, current);
  const [from, to] = [seen, current].map((offer) => sessionTexts(offer, current.id));
  const isSame = !seen.booking_group || equal(from, to);
  return isSame ? own : { ...own, booking_group: { from, to } };
}

/**
 * Replaces the new values in a notification about changes by those of the current booking, which
 * may have been changed again since.
 */
export const asOfNow = (changes: Changes, now: Booking): Changes =>
  Object.fromEntries(
    Object.entries(changes).map(([key, change]) => [
      key,
      key in now ? { ...change, to: now[key as keyof Booking] } : change,
    ]),
  );

const NOTHING = '–';

/**
 * A record as text: its name, interpreter or address. If it has none of these, all of its values.
 */
const recordText = (record: Record<string, unknown>) =>
  valueText(record.name ?? record.translator ?? record.address ?? Object.values(record));

/** The value of a booking's field as text, whatever its type; a dash if it is empty. */
function valueText(value: unknown): string {
  if (value === null || value === undefined || value === '') return NOTHING;
  if (Array.isArray(value)) return value.length ? value.map(valueText).join(', ') : NOTHING;
  return typeof value === 'object' ? recordText(value as Record<string, unknown>) : String(value);
}

const genders: Record<string, TextKey> = { male: 'MALE', female: 'FEMALE' };

type Field = { label: TextKey; show?: (value: any) => string };

const fields: Record<string, Field> = {
  from_language_id: { label: 'LANGUAGE', show: (id) => languageById(id).language },
  due: { label: 'DUE' },
  type: { label: 'TYPE', show: (type) => BookingRules.bookingType(String(type)) },
  gender: {
    label: 'GENDER',
    show: (gender) => (Object.hasOwn(genders, gender) ? get(genders[gender]) : gender),
  },
  duration: { label: 'DURATION', show: (minutes) => `${minutes} mins` },
  specific_translators: { label: 'SPECIFIC_INTERPRETER' },
  address: { label: 'ADDRESS' },
  booking_group: { label: 'GROUP_BOOKING' },
  to_language_id: { label: 'TARGET_LANGUAGE', show: (id) => languageById(id).language },
  translator_deadline: { label: 'DELIVERY_DATE' },
  words_amount: { label: 'WORDS_AMOUNT' },
  files: { label: 'DOCUMENT' },
  cost: { label: 'COST' },
  message: { label: 'MESSAGE_TO_BE_CONVEYED' },
  phone: { label: 'PHONE' },
  additional_info: { label: 'OTHER_INSTRUCTIONS_TO_INTERPRETER' },
};

/** For each changed field, returns its label, and its old and new value as texts. */
export const listChanges = (changes: Changes) =>
  Object.entries(changes).map(([key, change]) => {
    const field = Object.hasOwn(fields, key) ? fields[key] : undefined;
    const text = (value: unknown) =>
      field?.show && value !== null && typeof value !== 'object' && value !== undefined
        ? field.show(value)
        : valueText(value);
    return {
      key,
      label: field ? get(field.label) : '',
      from: text(change?.from),
      to: text(change?.to),
    };
  });

/** Returns a line for each changed field, with its label and its new value. */
export const changesText = (changes: Changes = {}) =>
  listChanges(changes)
    // In some languages, the translation of "DUE" means "ready" or "deadline": use a clearer label.
    .map(({ key, label, to }) => `${key === 'due' ? get('DATE_AND_TIME') : label}: ${to}`)
    .join('\n');
