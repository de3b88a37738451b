import { decisions, reporting } from './jobs';
import { lists } from './lists';
import { orders, textTranslations } from './orders';
import { bookingLookups } from './bookingLookups';

/** All requests about bookings. */
export const BookingApi = {
  ...lists,
  ...bookingLookups,
  ...orders,
  ...decisions,
  ...reporting,
  ...textTranslations,
};
