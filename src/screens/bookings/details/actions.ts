import type { FileViewer } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingActions, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { showAlert } from '@/platform/alert';
import { dial } from '@/platform/dialer';
import { acceptFromDetails } from '@/screens/interpreter/offers/acceptOffer';
import { bookings } from '@/store/bookings';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { closeDetails } from '@/store/bookings/sagas/details';
import {
  confirmCancellation,
  createActiveBookingHandler,
  handlePastBooking,
  confirmRejection,
  confirmConveyingFailed,
  reportNoShow,
  showCosting,
  submitTranslation,
} from '../cardActions';
import type { Details } from './details';
import { joinMeeting } from './joinMeeting';

type ScreenActions = {
  /** Opens the list of times of a flexible booking, where the interpreter accepts one. */
  showSlots: () => void;
  askWhyNotConveyed: (booking: Booking) => void;
  cancelInSteps: (booking: Booking) => void;
  viewer: Pick<FileViewer, 'open' | 'show'>;
};

const pastActions: BookingAction[] = [BookingActions.costing, BookingActions.requestReSubmitFile];

export const actionsFor = (details: Details, screen: ScreenActions) => ({
  ...offerActions(details),
  onClickTimeSlots: screen.showSlots,
  onClickVideoBooking: () => joinMeeting(details.booking),
  ...conveyActions(details, () => screen.askWhyNotConveyed(details.booking)),
  ...reportActions(details),
  ...fileActions(details, screen.viewer),
  ...linkActions(details),
  /** Runs an action that the card of the booking offers as well, such as cancelling the booking. */
  runCardAction(actionType: BookingAction) {
    const handle = pastActions.includes(actionType)
      ? handlePastBooking
      : createActiveBookingHandler(details.isEmergency, screen);
    handle({ data: details.booking, actionType });
  },
});

export type DetailsActions = ReturnType<typeof actionsFor>;

const {
  rejectBooking,
  rejectPlannedBooking,
  reserveBooking,
  unReserveBooking,
  endConvey,
  startConvey,
  acceptPrice,
  rejectPrice,
} = bookings.actions;

const offerActions = ({ booking }: Details) => ({
  onClickAcceptBooking: () => acceptFromDetails(booking),
  onClickReserve() {
    logAction('Reserve Booking', booking);
    AppStore.dispatch(reserveBooking(booking));
  },
  onClickUnReserve() {
    logAction('UnReserve Booking', booking);
    AppStore.dispatch(unReserveBooking(booking));
  },
  onClickIgnoreBooking() {
    logAction('Ignore Booking', booking);
    Router.pop();
  },
  onClickRejectBooking() {
    logAction('Reject Booking', booking);
    confirmRejection(booking, () => AppStore.dispatch(rejectBooking(booking)));
  },
  onClickRejectPlannedBooking() {
    logAction('Reject Planned Booking', booking);
    confirmRejection(booking, () => AppStore.dispatch(rejectPlannedBooking({ booking })));
  },
});

const conveyActions = ({ booking }: Details, askWhyNotConveyed: () => void) => ({
  onClickStartConvey() {
    logAction('Start Convey', booking);
    AppStore.dispatch(startConvey({ ...booking, action: () => closeDetails(booking) }));
  },
  onClickDoneConvey() {
    logAction('Done Convey', booking);
    const action = () => closeDetails(booking);
    AppStore.dispatch(endConvey({ id: booking.id, type: 'convey', job_done: 1, action }));
  },
  onClickNotDoneConvey() {
    logAction('Not Done Convey', booking);
    confirmConveyingFailed(askWhyNotConveyed);
  },
});

/** Reports that the message couldn't be conveyed. */
export function submitNotDoneConvey(
  booking: Booking,
  comment: string | undefined,
  onSaved: () => void,
) {
  logAction('Submit not done convey', booking);
  const action = () => {
    onSaved();
    closeDetails(booking);
  };
  AppStore.dispatch(endConvey({ id: booking.id, type: 'convey', job_done: 0, comment, action }));
}

/**
 * Opening a screen closes the details modal, and Back couldn't return to it: replace the modal by
 * the details screen first.
 */
const openExpenses = (key: 'reportExpense' | 'bookingExpenses', booking: Booking) => {
  const open = () => Router.open(key, { booking });
  if (Router.currentScene() !== 'bookingDetailsModal') return open();
  Router.open('bookingDetails', { booking });
  // Wait until the details have rendered. Otherwise the next screen would replace them.
  setTimeout(open);
};

function reportActions({ booking, salarySettings }: Details) {
  const price = {
    booking_id: booking.id,
    text_translation_id: booking.text_translation?.id ?? '',
    seen: booking,
  };
  return {
    onClickCustomerEscaped() {
      logAction('Customer Escaped', booking);
      reportNoShow(booking);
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
      // Rejecting the price cancels the translation.
      confirmCancellation(booking, () => AppStore.dispatch(rejectPrice(price)));
    },
    onClickSubmitTranslation: () => submitTranslation(booking),
  };
}

const fileActions = ({ booking }: Details, viewer: Pick<FileViewer, 'open' | 'show'>) => ({
  onViewAttachments(file: StoredFile) {
    logAction('View Attachment', booking);
    if (file.path) viewer.open(file);
  },
  onDownloadIssueFile(path: string) {
    logAction('Download issue file', booking);
    void viewer.show(() => BookingApi.downloadIssueFile(path));
  },
});

const linkActions = ({ booking, salarySettings }: Details) => ({
  onClickAddress() {
    logAction('Open Address', booking);
    if (booking.address) openUrl(mapUrl(booking.address));
  },
  handlePriceLink: () => openUrl(salarySettings?.price_link || (Config.FEES_URL ?? '')),
  redirectToCall: (number: string) =>
    void dial(number).catch(() => showAlert('Phone number is not available', '')),
});

const mapUrl = (place: string) =>
  `${Config.MAPS_URL}/maps/search/?api=1&query=${encodeURIComponent(place)}`;
