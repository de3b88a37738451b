import { decisions, reporting } from './jobs';
import { lists } from './lists';
import { orders, textTranslations } from './orders';
import { bookingLookups } from './bookingLookups';

/** Every request about bookings and what belongs to them. */
export const BookingApi = {
  ...lists,
  ...bookingLookups,
  ...orders,
  ...decisions,
  ...reporting,
  ...textTranslations,
};
