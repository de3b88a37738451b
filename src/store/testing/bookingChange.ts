import type { BookingChange, ChangedOrder } from '../bookings/forms';
import type { Booking } from '../bookings/records';

/** The change that an edit form passes to the store. Its topics are simply the server's fields. */
export const bookingChange = (
  kept: { id: number },
  wanted: Partial<Booking>,
  files: BookingChange['files'] = [],
): BookingChange => {
  const topicsOf = (booking: Partial<Booking>) =>
    Object.fromEntries(
      Object.keys(wanted).map((field) => [field, { [field]: booking[field as keyof Booking] }]),
    );
  return {
    formId: `form ${kept.id}`,
    booking: structuredClone(kept) as Booking,
    topics: topicsOf(wanted),
    base: structuredClone(topicsOf(kept)),
    files,
    topicsOf,
    orderOf({ id, type, due, from_language_id, to_language_id }, topics, message_files) {
      const order = { id, type, due, from_language_id, to_language_id, message_files };
      return Object.assign(order, ...Object.values(topics)) as ChangedOrder;
    },
    describe: (topics) => JSON.stringify(topics),
  };
};
