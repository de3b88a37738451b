import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import type { Booking } from '../records';
import { BookingRules } from '../rules';

const { completed, notCarriedOutCustomer, lateCancelledCustomerTranslator } = BookingStatus;

/** Interpreters are also paid for the way to a meeting that came to nothing. */
const isOver = ({ type, status_id }: Booking) =>
  status_id === completed ||
  (AppStore.getState().user.isTranslator &&
    type === BookingType.physical &&
    [notCarriedOutCustomer, lateCancelledCustomerTranslator].some((id) => id === status_id));

const canReportTravel = (booking: Booking) =>
  Config.TRAVEL_TIME_REPORT === 'true' && BookingRules.showTravelTime(booking);

/** Whether the user still has something to tell about a booking: a review, its time or the way to it. */
export const isToReport = (booking: Booking): boolean =>
  isOver(booking) &&
  (BookingRules.showFeedback(booking) ||
    (booking.session_time_report_counter === 0 &&
      (booking.translator_reported_session_time === 0 || canReportTravel(booking))));
