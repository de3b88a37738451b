import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { languageById } from '@/core/languageById';
import { get } from '@/i18n';
import { shownLanguage } from '../../languages/service';
import type { BookingOrder, OrderValidation } from '../forms';
import type { Booking } from '../records';
import type { Duplicate } from './duplicateOrders';

export const listIds = (bookings: Booking[]) => bookings.map(({ id }) => id).join(', ');

export const describeBooking = ([booking]: Booking[]) => {
  const { id, from_language_id, due, is_immediate } = booking;
  const { language } = languageById(from_language_id);
  const start = `${dayjs(due).format('YYYY-MM-DD')} ${get('AT')} ${dayjs(due).format('HH:mm:ss')}`;
  return [
    `${get('BOK_NR')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    start,
    ...(is_immediate ? ['', get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER')] : []),
  ].join('\n');
};

export const describeSeveral = (bookings: Booking[]) => {
  const ids = bookings.map(({ id }) => id);
  return [get('BOOKING_ORDER_GENERATED'), get('BOKN_ID'), ...ids, ''].join('\n');
};

/**
 * For a series, `bookings` is usually empty. It only contains the new bookings if the app had to
 * search for them after a lost response.
 */
export const describeSeries = (bookings: Booking[]) =>
  bookings.length ? describeSeveral(bookings) : get('SUCCESS');

export const describeConveying = ([{ id, from_language_id, due }]: Booking[]) => {
  const { language } = languageById(from_language_id);
  return [
    `${get('BOOKING_ID')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    due,
  ].join('\n');
};

export const describeTranslations = (bookings: Booking[], { is_asking_price }: BookingOrder) =>
  [
    `${get('BOOKING_ID')}: ${listIds(bookings)}`,
    `${get('DATE_AND_TIME')}:`,
    bookings[0].due,
    ...(is_asking_price ? ['', get('THANK_YOU_FOR_REQUESTING_PRICE_QUOTE_ESTIMATION')] : []),
  ].join('\n');

/**
 * The question whether to order although the server has found a similar booking. False if it has
 * found none.
 */
export const similarBookingQuestion = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: shownLanguage(similar.language_name),
    date: similar.due_date,
    time: similar.due_time,
    bookingId: similar.id,
  });

/**
 * Asks whether to order again, because a similar order has already created a booking, or its
 * response was lost.
 */
export const duplicatesQuestion = (duplicates: Duplicate[]) => {
  const questions = duplicates.map(({ earlier: { order }, bookings }) => {
    const { language } = languageById(order.from_language_id);
    if (!bookings)
      return get('ORDER_UNCONFIRMED', { language, date: order.date, time: order.time });
    const [{ id, due }] = bookings;
    const [due_date, due_time] = (due ?? '').split(' ');
    return similarBookingQuestion({
      booking_exists: { id, language_name: language, due_date, due_time },
    });
  });
  return [...new Set(questions)].join('\n\n');
};
