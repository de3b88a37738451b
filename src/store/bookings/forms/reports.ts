import type { TravelMode } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { Booking, Expense, SalaryItem, ValueOf } from '../records';

export type SessionTimeReport = {
  booking?: Booking;
  bookingId: Id;
  /** The length of the session, "HH:mm:ss". */
  session_time: string;
  break_minutes: number | null;
  comment: string;
};

/** A request to end a session. The session time is missing if it has already been reported. */
export type SessionEnd = { booking: Booking } & Partial<SessionTimeReport>;

export type TravelTimeReport = {
  /** The id of the earlier report, if this one changes it. */
  id?: number;
  by_user_id: Id;
  entity_id: Id;
  entity_type: 'bookings';
  travel_distance: number;
  /** The length of the journey, in minutes. */
  travel_time: number;
  traveled_by: ValueOf<typeof TravelMode>;
  comment: string;
  manual: true;
  created_via?: string;
};

/** A fee for travelling at inconvenient hours. */
export type InconvenienceFee = Omit<SalaryItem, 'quantity'> & {
  bookingId: Id;
  /** The hours of travel that the fee is paid for. */
  quantity: number;
};

export type TravelReport = { travelTime: TravelTimeReport; inconvenienceTime?: InconvenienceFee };

export type CombinedReport = {
  booking: Booking;
  sessionTime?: SessionTimeReport & { onFinishedSessionTime?: (() => void) | null };
  travelTime?: TravelTimeReport & { onFinishedTravelTime?: (() => void) | null };
  inconvenienceTime?: InconvenienceFee;
};

export type LateArrival = { id: Id; mins: number; translatorId: Id };

/**
 * A request for the cost of a booking. If it contains a corrected session time, that is saved
 * first.
 */
export type CostingRequest = {
  booking: Booking;
  sessionTime?: SessionTimeReport;
  /** The customer accepts the session time that the interpreter has reported. */
  isTimeAgreed?: boolean;
};

export type ExpenseForm = {
  type_id: Id;
  /** `amount` and `vat_amount` are decimal numbers with a point: "12.50". */
  amount: string;
  vat_amount: string;
  vat_rate: number;
  notes?: string;
  attachments?: LocalFile[];
};

export type ExpenseReport = { booking: Pick<Booking, 'id'>; param: ExpenseForm };
/** A changed expense. `expense` is the server's record, from which the form was filled. */
export type ExpenseChange = ExpenseReport & { expense: Expense };

type OfExpense = { booking: Pick<Booking, 'id'>; expense: Pick<Expense, 'id'> };
export type ExpenseAttachments = OfExpense & { attachments: unknown[] };
export type ExpenseAttachmentRemoval = OfExpense & {
  attachmentId: Id;
  onFinished?: (attachmentId: Id) => void;
};

export type ConveyStart = Booking & { action?: () => void };

export type ConveyEnd = {
  id: number;
  type: 'convey';
  job_done: 0 | 1;
  /** Why the message couldn't be conveyed. */
  comment?: string;
  action?: () => void;
};
