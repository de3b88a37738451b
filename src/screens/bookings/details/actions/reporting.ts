import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules, isThisMonth } from '@/store/bookings/rules';
import { showOutcome } from '@/store/kit/outcomes';
import { submitTranslation } from '../../submitTranslation';
import type { Details } from '../details';

const { acceptPrice, customerEscaped, getCosting, rejectPrice } = bookings.actions;

/** Asks back first: the customer pays, and it can't be undone. */
export const reportEscapedCustomer = (booking: Booking) =>
  showOutcome('warning', get('CUSTOMER_DID_NOT_CALL_CONFIRMATION_MESSAGE'), {
    booking,
    renderButtons: modalButtons(
      { title: get('CANCEL'), color: 'gray', onPress: Router.pop },
      {
        title: get('YES'),
        color: 'primary',
        onPress: () => {
          Router.pop();
          AppStore.dispatch(customerEscaped(booking));
        },
      },
    ),
  });

/** Details over the app close for its scenes: those below them take their place, for the way back. */
const openExpenses = (key: 'reportExpense' | 'bookingExpenses', booking: Booking) => {
  const open = () => Router.open(key, { booking });
  if (Router.currentScene() !== 'bookingDetailsModal') return open();
  Router.open('bookingDetails', { booking });
  // Only once they are drawn, they stay under the next scene.
  setTimeout(open);
};

/** An invoice can still change in its own month: the session's time, if there was one, is looked at first. */
export function showCosting(booking: Booking) {
  if (isThisMonth(booking) && booking.status_id === BookingStatus.completed)
    Router.open('editSessionTimeModal', { booking });
  else AppStore.dispatch(getCosting({ booking }));
}

/** What is told, and asked for, when the job is over; and the answer to a price. */
export function reporting({ booking, salarySettings }: Details) {
  const price = { booking_id: booking.id, text_translation_id: booking.text_translation?.id ?? '' };
  return {
    onClickCustomerEscaped() {
      logAction('Customer Escaped', booking);
      reportEscapedCustomer(booking);
    },
    onClickFeedback() {
      logAction('Open Feedback', booking);
      Router.open('feedback', { booking });
    },
    onClickSessionAndTravelTime() {
      logAction('Session And Travel Time', booking);
      Router.open('sessionAndTravelTime', {
        booking,
        isSessionTime: BookingRules.showSessionTime(booking),
        isTravelTime:
          BookingRules.showTravelTime2(booking, salarySettings) ||
          BookingRules.showEditTravelTime2(booking, salarySettings),
      });
    },
    onClickInvoice() {
      logAction('Open Invoice', booking);
      showCosting(booking);
    },
    onClickReportExpense() {
      logAction('Open Report Expense', booking);
      openExpenses('reportExpense', booking);
    },
    onClickBookingExpenses() {
      logAction('Open Booking Expenses', booking);
      openExpenses('bookingExpenses', booking);
    },
    onClickAcceptPrice() {
      AppStore.dispatch(acceptPrice(price));
    },
    onClickRejectPrice() {
      logAction('Reject Price', booking);
      AppStore.dispatch(rejectPrice(price));
    },
    onClickSubmitTranslation: () => submitTranslation(booking),
  };
}
