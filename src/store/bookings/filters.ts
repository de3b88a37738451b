import { Config } from '@/core/config';
import { BookingType } from '@/core/constants';
import type { Booking } from './records';

/** A null there marks what isn't to be shown; answers that leave the field out say nothing of it. */
export const removeNullCustomerType = (bookings: Booking[]) =>
  bookings.filter(({ customer_type }) => customer_type !== null);

/** Some editions translate no texts. */
export const removeTextTranslations = (bookings: Booking[]) =>
  Config.TEXT_TRANSLATION === 'false'
    ? bookings.filter(({ type }) => type !== BookingType.textTranslations)
    : bookings;
