import type { BookingTypeCode } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';

export type ListOptions = {
  /** The number of the page to load, starting at 1. */
  page?: number;
  /** Loads the first pages, as many as this, in one request. */
  pageCount?: number;
  /** Loads the bookings of the customer's whole department, not only their own. */
  isDepartmentBooking?: boolean;
};

/** The user's filter for the lists of bookings. */
export type BookingPreference = {
  /** The ids of the customers whose bookings are listed; 99 stands for the whole department. */
  customers: { value: number }[];
  bookingNumber: string | number | null;
  language: { id: Id }[];
  bookingTypes: BookingTypeCode[];
};
