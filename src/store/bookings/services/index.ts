import { decisions } from './decisions';
import { lists } from './lists';
import { orders } from './orders';
import { reading } from './reading';
import { reporting } from './reporting';
import { textTranslations } from './textTranslations';

export { PartlyCreated } from './orders';

/** Every request about bookings and what belongs to them. */
export const BookingApi = {
  ...lists,
  ...reading,
  ...orders,
  ...decisions,
  ...reporting,
  ...textTranslations,
};
