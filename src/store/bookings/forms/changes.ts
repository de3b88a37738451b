import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { Booking } from '../records';
import type { Attachment, WithoutFiles } from './orders';

export type NewFiles = (LocalFile | Attachment)[];

/** All fields of a changed booking: the server has no partial updates. */
export type ChangedOrder = WithoutFiles & { id: number; message_files: NewFiles };

/**
 * Removes a document from a translation. `booking_id` is the id of the translation, not of the
 * booking.
 */
export type DocumentRemoval = { booking_id: Id; file_id: Id };

/** The fields of an edit form, grouped by the titles that the user sees. */
type BookingTopics = Record<string, object>;

/**
 * A user's changes of a booking. Before they are saved, they are merged with other users' changes.
 */
export type BookingChange = {
  formId: string;
  /** The booking as it was when the form opened. */
  booking: Booking;
  topics: BookingTopics;
  /** The form's fields before the user changed them. */
  base: BookingTopics;
  files: NewFiles;
  documentsToRemove?: DocumentRemoval[];

  // Map a booking to the form's fields and back. These functions are recreated on every tap, so the
  // check for repeated actions ignores them.
  topicsOf: (booking: Booking) => BookingTopics;
  orderOf: (booking: Booking, topics: BookingTopics, files: NewFiles) => ChangedOrder;
  describe: (topics: BookingTopics) => string;
};

export type ChangeValidation = { status_id: number; total_translators: number };
