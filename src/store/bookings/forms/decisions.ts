import type { Id } from '@/core/http/endpoints';
import type { Booking } from '../records';

/**
 * A booking as the user saw it. Before their decision about it is sent, it is compared with the
 * server's current version.
 */
export type SeenBooking = Pick<Booking, 'id'> &
  Partial<Booking> & {
    /** The chosen start, if the customer offers several: "YYYY-MM-DD HH:mm". */
    time_slot?: string;
  };

export type Acceptance = SeenBooking & {
  /** The interpreter agrees to withdraw from their jobs that conflict with the offer. */
  withdraw_other_bookings?: boolean;
  /** The conflicting jobs as the interpreter saw them. Not sent: the app uses them to notice changes. */
  conflicts?: SeenBooking[] | null;
  /** The interpreter's id. Only sent together with `time_slot`. */
  translator_id?: Id;
};

export type Cancellation = SeenBooking & {
  /** The addresses that receive an e-mail about the cancellation. */
  emails?: string[];
  onCancelled?: () => void;
};

export type PlannedRejection = { booking: Booking; onFinished?: () => void };
