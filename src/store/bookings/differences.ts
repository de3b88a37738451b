import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { placeOf, sessionTexts } from './bookingTexts';
import type { Booking, Convey, TextTranslation } from './records';
import { isTaken, wordCount } from './rules';

export type Changes = Record<string, { from?: unknown; to?: unknown } | null>;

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
 * Returns the fields that matter when a user accepts, reserves, rejects or cancels a booking. If
 * one of them has changed meanwhile, the user must see that first.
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
    // Interpreters can't see the message to convey until the booking is assigned.
    ...(convey && (isCustomer || isTaken(booking)) && messageTerms(convey)),
  };
};

/** Bookings from a list lack some fields: these can't be compared. */
const isKnown = (value: unknown) => value !== undefined && value !== null;

/** Returns undefined if nothing has changed that matters to the user's decision. */
export function changesOf(seen: Partial<Booking>, current: Partial<Booking>): Changes | undefined {
  const before: Record<string, unknown> = termsOf(seen);
  const changes: Changes = {};
  for (const [term, to] of Object.entries(termsOf(current))) {
    const from = before[term];
    // The start of an immediate booking isn't fixed until an interpreter accepts: ignore changes.
    const isOpenStart = term === 'due' && current.is_immediate;
    if (isKnown(from) && isKnown(to) && !isOpenStart && String(from) !== String(to))
      changes[term] = { from, to };
  }
  return hasFields(changes) ? changes : undefined;
}

/**
 * Like `changesOf`, but also compares the other sessions of the group, which are accepted together
 * with the offer.
 */
export function changesOfOffer(
  seen: Partial<Booking>,
  current: Partial<Booking>,
): Changes | undefined {
  const changes = changesOf(seen, current);
  if (!seen.booking_group) return changes;
  const from = sessionTexts(seen, current.id);
  const to = sessionTexts(current, current.id);
  return equal(from, to) ? changes : { ...changes, booking_group: { from, to } };
}

/** Updates the new values in a notification: the booking may have been changed again since. */
export const withCurrentValues = (changes: Changes, current: Booking): Changes =>
  Object.fromEntries(
    Object.entries(changes).map(([key, change]) => [
      key,
      key in current ? { ...change, to: current[key as keyof Booking] } : change,
    ]),
  );
