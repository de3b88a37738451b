import { Config } from '@/core/config';
import { BOOKING_STATUS, BookingType } from '@/core/constants';
import { hasFields } from '@/core/hasFields';
import type { CacheRecord, Stored } from '@/core/storage';
import type { Booking, BookingHistory, BookingsByUrgency } from './records';

/** Leaves out corrupt bookings, which lack the flag `is_immediate`. */
export const splitByUrgency = (bookings: Booking[]): BookingsByUrgency => ({
  emergency: bookings.filter(({ is_immediate }) => is_immediate === true),
  normal: bookings.filter(({ is_immediate }) => is_immediate === false),
});

export const sortByUrgency = (bookings: Booking[]): Booking[] => {
  const { emergency, normal } = splitByUrgency(bookings);
  return [...emergency, ...normal];
};

/** Shows a planned booking as assigned. `status_id` keeps the real status. */
export const asAssigned = (booking: Booking): Booking => {
  const { status } = booking;
  if (status?.code !== BOOKING_STATUS.CODE.PLANNED) return booking;
  const { CODE, NAME } = BOOKING_STATUS;
  return { ...booking, status: { ...status, code: CODE.ASSIGNED, name: NAME.ASSIGNED } };
};

/**
 * The server sets `customer_type` to null for bookings that must not be shown. Bookings without
 * this field stay.
 */
export const removeNullCustomerType = (bookings: Booking[]) =>
  bookings.filter(({ customer_type }) => customer_type !== null);

export const removeTextTranslations = (bookings: Booking[]) =>
  Config.TEXT_TRANSLATION === 'false'
    ? bookings.filter(({ type }) => type !== BookingType.textTranslations)
    : bookings;

export const selectVisible = (bookings: Booking[]) =>
  removeNullCustomerType(removeTextTranslations(bookings));

export const selectVisibleByUrgency = ({ emergency, normal }: BookingsByUrgency) => ({
  emergency: selectVisible(emergency),
  normal: selectVisible(normal),
});

/** Past text translations stay visible, even if the brand no longer offers new ones. */
export const selectVisibleHistory = (history: BookingHistory): BookingHistory => ({
  ...history,
  data: { ...history.data, bookings: removeNullCustomerType(history.data.bookings) },
});

export const parseCachedList = <List = Booking[]>(record: Stored<CacheRecord>): List | undefined =>
  hasFields(record) ? JSON.parse(record.data) : undefined;
