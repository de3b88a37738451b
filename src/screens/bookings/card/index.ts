export { BookingItem } from './BookingItem';
export { BookingTile, TILE_HEIGHT, type BookingTileProps } from './BookingTile';
export { EmojiView } from './parts';
export { FeedbackTile, RatingMark } from './FeedbackTile';
