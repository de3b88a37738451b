/*
 * Asks the interpreter to accept an offer and withdraw from a clashing job, or to reject it. It
 * only supplies the texts and clashing bookings; `Confirmation` draws the dialog and handles the
 * answer.
 */
import { get } from '@/i18n';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { Confirmation } from './Confirmation';

type Props = { booking: Acceptance; conflictedBookings?: Booking[] | null };

/** The offer takes place while the interpreter has other jobs. */
export const ConflictedBookingConfirmation = ({ booking, conflictedBookings }: Props) => (
  <Confirmation
    booking={booking}
    inTheWay={conflictedBookings}
    title={get('CONFLICT_WITH_OTHER_BOOKING_TITLE')}
    question={get('ACCEPT_CONFLICTED_BOOKING_CONFIRMATION')}
    options={{ accepted: get('ACCEPT_AND_WITHDRAW_SINGLE_BOOKING'), rejected: get('REJECT') }}
  />
);
