import { decisions } from './decisions';
import { lists } from './lists';
import { orders, textTranslations } from './orders';
import { bookingLookups } from './bookingLookups';
import { reporting } from './reports';

export const BookingApi = {
  ...lists,
  ...bookingLookups,
  ...orders,
  ...decisions,
  ...reporting,
  ...textTranslations,
};
