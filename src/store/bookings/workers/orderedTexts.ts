/*
 * Builds the texts that tell of new bookings, one function for each kind of order. Each takes
 * bookings as the server gave them and returns a label of lines; most add a voLabel, a single line
 * for a screen reader. Nothing is stored or sent.
 */
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { dayjs } from '@/core/dates';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { Booking } from '../records';

/**
 * Ids 7 and 8 give "7, 8".
 */
const numbersOf = (bookings: Booking[]) => bookings.map(({ id }) => id).join(', ');

/**
 * With "at" for AT, 2039-01-05 10:15:00 becomes "2039-01-05 at 10:15:00".
 */
const moment = (due: Booking['due']) =>
  `${dayjs(due).format('YYYY-MM-DD')} ${get('AT')} ${dayjs(due).format('HH:mm:ss')}`;

/** What is said of new bookings: on the screen, and by a screen reader. */
export const orderedTexts = {
  meeting({ id, from_language_id, due, is_immediate }: Booking) {
    const { language } = languageById(from_language_id);
    const when = moment(due);
    // An immediate booking gets two lines more, an empty one and the notice; otherwise the spread
    // adds nothing.
    const label = [
      `${get('BOK_NR')}: ${id}`,
      `${get('LANGUAGE')}: ${language}`,
      `${get('DATE_AND_TIME')}:`,
      when,
      ...(is_immediate ? ['', get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER')] : []),
    ];
    const spoken = [
      get('BOOKING_ID2'),
      splitTextFoVoiceOver(id),
      get('LANGUAGE'),
      language,
      get('DATE_AND_TIME'),
      when,
    ];
    return { label: label.join('\n'), voLabel: spoken.join('') };
  },

  message({ id, from_language_id, due }: Booking) {
    const { language } = languageById(from_language_id);
    const label = [
      `${get('BOOKING_ID')}: ${id}`,
      `${get('LANGUAGE')}: ${language}`,
      `${get('DATE_AND_TIME')}:`,
      due,
    ];
    const spoken = [get('BOOKING_ID2'), id, get('LANGUAGE'), language];
    return { label: label.join('\n'), voLabel: spoken.join('') };
  },

  translations(bookings: Booking[]) {
    // Needs at least one booking: the due of the first stands for all of them.
    const label = [
      `${get('BOOKING_ID')}: ${numbersOf(bookings)}`,
      `${get('DATE_AND_TIME')}:`,
      bookings[0].due,
    ];
    return { label: label.join('\n'), voLabel: `${get('BOOKING_ID2')}: ${numbersOf(bookings)}` };
  },

  /** Some languages were taken, and one failed. */
  someTranslations: (bookings: Booking[], { message }: Error) => ({
    label: `${get('BOOKING_ID')}: ${numbersOf(bookings)}\n${message}`,
  }),

  // The last empty entry ends the label with a line break, after one line for each id.
  several: (bookings: Booking[]) => ({
    label: [
      get('BOOKING_ORDER_GENERATED'),
      get('BOKN_ID'),
      ...bookings.map(({ id }) => id),
      '',
    ].join('\n'),
  }),
};
