import { toList } from '@/core/serverValues';
import type { Booking } from './records';

/**
 * Turns the fields named in `lists` into arrays. Missing fields stay missing: not all responses
 * include every list.
 */
const withLists = <Owner extends object>(owner: Owner, lists: (keyof Owner)[]): Owner => {
  const present = lists.filter((list) => list in owner);
  const arrays = present.map((list) => [list, toList(owner[list] as unknown[])]);
  return { ...owner, ...Object.fromEntries(arrays) };
};

const withFiles = <Owner extends { files?: unknown }>(owner: Owner): Owner =>
  withLists(owner, ['files']);

/**
 * Turns all lists into arrays, because the server sends some of them as objects. Also turns the
 * status code into a string.
 */
export const normalizeBooking = (booking: Booking): Booking => {
  const { messages, convey, status, text_translation } = booking;
  return {
    ...withLists(booking, [
      'alternative_languages',
      'booking_time_slots',
      'acceptable_booking_dates',
      'countries',
      'language_pair_levels',
      'notification_types',
      'specific_translators',
      'translator_levels',
      'translator_trainings',
    ]),
    ...(status && { status: { ...status, code: String(status.code ?? '') } }),
    ...(messages && { messages: withFiles(messages) }),
    ...(convey && { convey: withFiles(convey) }),
    ...(text_translation && { text_translation: withFiles(text_translation) }),
  };
};
