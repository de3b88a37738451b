import type { BookingChange, ChangedOrder } from '../bookings/forms';
import type { Booking } from '../bookings/records';

/**
 * Like the change that an edit form passes to the store, but each field has its own entry in
 * `topics`. Forms group related fields there, such as day and hour.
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
