import { decisions, reporting } from './jobs';
import { lists } from './lists';
import { orders, textTranslations } from './orders';
import { reading } from './reading';

/** Every request about bookings and what belongs to them. */
export const BookingApi = {
  ...lists,
  ...reading,
  ...orders,
  ...decisions,
  ...reporting,
  ...textTranslations,
};
