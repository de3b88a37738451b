import { BookingStatus } from '@/core/constants';
import type { Booking } from '../records';
import { isMine } from '../rules';
import { BookingApi } from '../services';
import { inParallel, showSuccess, withSpinner } from '../../kit';
import { alertBookingErrors } from './alertBookingErrors';
import { changesSince, changeStatus, changeStatusIfUnchanged } from './changeStatus';
import { sessionEndLoadActions, withListReload } from './reloadLists';

const { started, completed, notCarriedOutTranslator, notCarriedOutCustomer } = BookingStatus;
const failedStatuses: number[] = [notCarriedOutTranslator, notCarriedOutCustomer];

/** The interpreter phones the recipient, and reports whether the message was passed on. */
export const conveyingSagas = alertBookingErrors({
  BOOKING_START_CONVEY: inParallel(
    withListReload(['BOOKING_GET_MY_BOOKING'], function* ({ payload: { action, ...booking } }) {
      const isDone = (current: Booking) => current.status_id === started && isMine(current);
      const send = () => BookingApi.startConvey(booking);
      // Before starting, show the interpreter what the customer has changed since the booking was
      // loaded, such as the message or the phone number.
      const steps = changeStatusIfUnchanged(booking, changesSince(booking), send, isDone, {
        isCheckRequired: true,
      });
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      action?.();
      showSuccess('SUCCESS', { bookingIds: [booking.id], wait: 0 });
    }),
  ),

  BOOKING_END_CONVEY: inParallel(
    withListReload(sessionEndLoadActions, function* ({ payload: { action, ...report } }) {
      const statuses = report.job_done ? [completed] : failedStatuses;
      const isDone = (current: Booking) => isMine(current) && statuses.includes(current.status_id);
      const steps = changeStatus(report.id, () => BookingApi.endConvey(report), isDone);
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      action?.();
    }),
  ),
});
