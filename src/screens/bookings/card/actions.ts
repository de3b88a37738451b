import type { BookingAction } from '@/core/constants';
import type { Booking } from '@/store/bookings/records';

/** What a card asks of the list that shows it. */
export type CardAction = { data: Booking; actionType: BookingAction };

/** Lists keep theirs the same from draw to draw, so that a card is drawn anew only when its booking changed. */
export type CallbackAction = (action: CardAction) => void;
