import type { BookingChange, ChangedOrder } from '../bookings/forms';
import type { Booking } from '../bookings/records';

/**
 * A change as an edit form would create it. Forms group fields into topics, such as day and hour;
 * here, each field is its own topic.
 */
export const bookingChange = (
  booking: { id: number },
  edits: Partial<Booking>,
  files: BookingChange['files'] = [],
): BookingChange => {
  const editedFields = Object.keys(edits) as (keyof Booking)[];
  const topicsOf = (record: Partial<Booking>) =>
    Object.fromEntries(editedFields.map((field) => [field, { [field]: record[field] }]));
  // A copy, because tests change the server's booking afterwards.
  const shownBooking = structuredClone(booking) as Booking;
  return {
    formId: `form ${booking.id}`,
    booking: shownBooking,
    base: topicsOf(shownBooking),
    topics: topicsOf(edits),
    files,
    topicsOf,
    orderOf({ id, type, due, from_language_id, to_language_id }, topics, message_files) {
      const order = { id, type, due, from_language_id, to_language_id, message_files };
      return Object.assign(order, ...Object.values(topics)) as ChangedOrder;
    },
    describe: (topics) => JSON.stringify(topics),
  };
};
