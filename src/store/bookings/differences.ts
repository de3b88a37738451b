import equal from 'fast-deep-equal';
import { BookingType } from '@/core/constants';
import { languageById } from '@/core/sharedHelpers';
import { get, type TextKey } from '@/i18n';
import type { Booking, GroupMember } from './records';
import { BookingRules, isOffer, isTaken } from './rules';

// What somebody saw of a booking, and what it has become.

export type Changes = Record<string, { from?: unknown; to?: unknown } | null>;

const { physical, videoPhysical } = BookingType;

/** What people go by when they decide on a booking. A list may lack some of it. */
const factsOf = ({ due, duration, type, from_language_id, address }: Partial<Booking>) => ({
  due: due?.slice(0, 16),
  duration,
  type,
  from_language_id,
  // Only where somebody has to go there.
  address: !type || type === physical || type === videoPhysical ? address || undefined : '',
});

/** Each fact that has become another, if there is any. */
export function changesOf(seen: Partial<Booking>, now: Partial<Booking>): Changes | undefined {
  const before: Record<string, unknown> = factsOf(seen);
  const changes = Object.entries(factsOf(now)).flatMap(([key, to]) => {
    const from = before[key];
    const isKnown = [from, to].every((fact) => fact !== undefined && fact !== null);
    // An immediate one begins when somebody takes it.
    const isAwaited = key === 'due' && now.is_immediate;
    return isKnown && !isAwaited && String(from) !== String(to) ? [[key, { from, to }]] : [];
  });
  return changes.length ? Object.fromEntries(changes) : undefined;
}

const momentText = ({ due, will_end_at, type }: GroupMember) =>
  [due?.slice(0, 16), will_end_at?.slice(11, 16), BookingRules.bookingType(type)]
    .filter(Boolean)
    .join(' – ');

/** The other bookings of a group that one interpreter has to take as a whole. */
const otherSessions = ({ id, booking_group: group }: Partial<Booking>) =>
  group?.same_translator ? group.bookings?.filter((each) => each.id !== id) : undefined;

/** The bookings that an interpreter accepts together with this one. */
export const openSessions = (offer: Partial<Booking>) =>
  otherSessions(offer)?.filter(isOffer) ?? [];

/** The same for whoever accepts it, and with it the others of its group. */
export function changesOfOffer(seen: Partial<Booking>, now: Partial<Booking>): Changes | undefined {
  const own = changesOf(seen, now);
  const [from, to] = [seen, now].map((offer) =>
    otherSessions(offer)
      ?.filter((session) => isOffer(session) || isTaken(session))
      .map(momentText)
      .sort(),
  );
  return from && to && !equal(from, to) ? { ...own, booking_group: { from, to } } : own;
}

/** What a notification told of, as far as it still holds: the booking may have been changed again. */
export const asOfNow = (changes: Changes, now: Booking): Changes =>
  Object.fromEntries(
    Object.entries(changes).map(([key, change]) => [
      key,
      key in now ? { ...change, to: now[key as keyof Booking] } : change,
    ]),
  );

const NOTHING = '–';

/** What names a record of the agency's, or else all that it says. */
const recordText = (record: Record<string, unknown>) =>
  valueText(record.name ?? record.translator ?? record.address ?? Object.values(record));

/** Anything that a field of a booking may hold, in words. */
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
};

/** A customer's changes to a booking, each with what it was called, was, and is now. */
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

/** Each changed field with its new value, one a line. Empty without changes. */
export const changesText = (changes: Changes = {}) =>
  listChanges(changes)
    // "DUE" alone reads as "ready" or "deadline" in some languages.
    .map(({ key, label, to }) => `${key === 'due' ? get('DATE_AND_TIME') : label}: ${to}`)
    .join('\n');
