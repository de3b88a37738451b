import { AppStore } from '@/core/appStore';
import { dayjs, endOf } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { bookingCustomer } from '@/core/bookingPeople';
import type { Booking, Customer, Interpreter } from '../records';
import { BookingRules } from '../rules';

const contactOf = (person: Customer | Interpreter | null | undefined) =>
  hasFields(person)
    ? { name: person.name, mobile: person.mobile ?? '', phone: person.phone ?? '' }
    : {};

/** Returns a booking in the format of the companion app on a watch. */
export const companionEntry = (booking: Booking) => {
  const { isCustomer, isTranslator } = AppStore.getState().user;
  return {
    id: booking.id,
    type: BookingRules.bookingType(booking.type),
    status: booking.status,
    date: booking.due_date,
    startTime: dayjs(booking.due).format('HH:mm'),
    endTime: endOf(booking).format('HH:mm'),
    duration: booking.duration,
    language: booking.language_name,
    address: booking.address ?? '',
    coordinates: booking.coordinates ?? '',
    customer: contactOf(bookingCustomer(booking)),
    translator: contactOf(booking.assigned_translator),
    isCustomer,
    isTranslator,
  };
};
