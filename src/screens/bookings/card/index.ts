export { BookingTile, type BookingTileProps } from './BookingTile';
export { EmojiView } from './EmojiView';
export type { CallbackAction, CardAction } from './actions';
