/*
 * Turns the bookings in both lists into flat rows, the emergency ones first, and notes in each row
 * which role the signed-in user has.
 */
import { AppStore } from '@/core/appStore';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { bookingCustomer } from '@/core/sharedHelpers';
import type { Booking, Customer, Interpreter, MyBookings } from '../records';
import { BookingRules } from '../rules';

/**
 * Somebody who isn't there becomes an empty object without even a name, while a missing number
 * becomes an empty string.
 */
const person = (found: Customer | Interpreter | null | undefined) =>
  hasFields(found)
    ? { name: found.name, mobile: found.mobile ?? '', phone: found.phone ?? '' }
    : {};

const entryOf = (booking: Booking) => {
  const { isCustomer, isTranslator } = AppStore.getState().user;
  // A booking due at 23:30 for 60 minutes ends at "00:30", with no hint of the next day; without a
  // duration it ends when it starts.
  const start = dayjs(booking.due);
  return {
    id: booking.id,
    type: BookingRules.bookingType(booking.type),
    status: booking.status,
    date: booking.due_date,
    startTime: start.format('HH:mm'),
    endTime: start.add(booking.duration ?? 0, 'minutes').format('HH:mm'),
    duration: booking.duration,
    language: booking.language_name,
    address: booking.address ?? '',
    coordinates: booking.coordinates ?? '',
    customer: person(bookingCustomer(booking)),
    translator: person(booking.assigned_translator),
    isCustomer,
    isTranslator,
  };
};

/** What a watch shows of the user's bookings. */
export const companionMessage = ({ emergency, normal }: MyBookings) => ({
  bookings: [...emergency, ...normal].map(entryOf),
});
