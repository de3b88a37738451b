import { BookingStatus } from '@/core/constants';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { inParallel, withSpinner } from '../../kit';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { alertBookingErrors } from './alertBookingErrors';
import { changeStatus, changeStatusIfUnchanged } from './changeStatus';
import { saveAndRefresh } from './details';
import { sessionEndLoadActions, withListReload } from './reloadLists';
import { sessionChangesSince } from './sessionTimes';

const isCustomerAbsent = ({ status_id }: Booking) =>
  status_id === BookingStatus.notCarriedOutCustomer;

const isInterpreterAbsent = ({ status_id }: Booking) =>
  status_id === BookingStatus.notCarriedOutTranslator;

/**
 * Reports that the customer was absent. If the session has ended meanwhile, shows a message
 * instead: the user can repeat the report to send it anyway.
 */
export const reportAbsentCustomer = (booking: Booking) =>
  changeStatusIfUnchanged(
    booking,
    sessionChangesSince(booking),
    () => BookingApi.customerEscaped(booking),
    isCustomerAbsent,
  );

export const absenceSagas = alertBookingErrors({
  BOOKING_CUSTOMER_ESCAPED: inParallel(
    withListReload(sessionEndLoadActions, function* ({ payload: booking }) {
      yield* saveAndRefresh(booking.id, reportAbsentCustomer(booking));
      showToast(get('CUSTOMER_DID_NOT_NEED_TRANSLATOR'));
    }),
  ),

  BOOKING_TRANSLATOR_ESCAPED: inParallel(
    withListReload(sessionEndLoadActions, function* ({ payload: booking }) {
      const send = () => BookingApi.translatorEscaped(booking);
      const steps = changeStatus(booking.id, send, isInterpreterAbsent);
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      showToast(get('SUCCESS'));
    }),
  ),
});
