import type { FileViewer } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingActions, BookingType, type BookingAction } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { openUrl } from '@/core/openUrl';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { dial } from '@/platform/dialer';
import { platform } from '@/platform/device';
import { canOpenWithoutGesture } from '@/platform/links';
import { acceptFromDetails } from '@/screens/interpreter/offers/acceptOffer';
import { bookings } from '@/store/bookings';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { closeDetails } from '@/store/bookings/sagas/details';
import { clearSpinner, withTimeout } from '@/store/kit';
import {
  createActiveBookingHandler,
  handlePastBooking,
  confirmRejection,
  confirmConveyingFailed,
  reportNoShow,
  showCosting,
  submitTranslation,
} from '../cardActions';
import type { Details } from './details';

/** The actions that the sections call. Irreversible ones ask for confirmation first. */
export type DetailsActions = {
  // Answers to an offer
  onClickAcceptBooking: () => void;
  /** Opens the list of times of a flexible booking, where the interpreter accepts one. */
  onClickTimeSlots: () => void;
  onClickReserve: () => void;
  onClickUnReserve: () => void;
  /** Closes the details without answering the offer. */
  onClickIgnoreBooking: () => void;
  onClickRejectBooking: () => void;
  onClickRejectPlannedBooking: () => void;

  // The accepted job, and the reports on it
  onClickVideoBooking: () => Promise<void>;
  onClickStartConvey: () => void;
  onClickDoneConvey: () => void;
  onClickNotDoneConvey: () => void;
  onClickCustomerEscaped: () => void;
  onClickFeedback: () => void;
  onClickSessionAndTravelTime: () => void;
  onClickInvoice: () => void;
  onClickReportExpense: () => void;
  onClickBookingExpenses: () => void;
  onClickAcceptPrice: () => void;
  onClickRejectPrice: () => void;
  /** Opens the form to submit a translation, or Scribonyx if the text is translated there. */
  onClickSubmitTranslation: () => void;

  // Files, links and other actions
  onViewAttachments: (file: StoredFile) => void;
  onDownloadIssueFile: (path: string) => void;
  onClickAddress: () => void;
  handlePriceLink: () => void;
  /** Runs any other action that the booking's card offers. */
  runCardAction: (actionType: BookingAction) => void;
  /** Calls a phone number. */
  redirectToCall: (number: string) => void;
};

/** Actions that open the screen's own sheets and forms. */
type ScreenActions = {
  showSlots: () => void;
  /** Asks why a message couldn't be conveyed. */
  askReason: (booking: Booking) => void;
  cancelInSteps: (booking: Booking) => void;
  viewer: Pick<FileViewer, 'open' | 'show'>;
};

const pastActions: BookingAction[] = [BookingActions.costing, BookingActions.requestReSubmitFile];

export const actionsFor = (details: Details, screen: ScreenActions): DetailsActions => ({
  ...offerActions(details),
  onClickTimeSlots: screen.showSlots,
  ...meetingActions(details),
  ...conveyActions(details, () => screen.askReason(details.booking)),
  ...reportActions(details),
  ...fileActions(details, screen.viewer),
  ...linkActions(details),
  runCardAction(actionType) {
    const answer = pastActions.includes(actionType)
      ? handlePastBooking
      : createActiveBookingHandler(details.isEmergency, screen);
    answer({ data: details.booking, actionType });
  },
});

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

/** The interpreter's answers to an offer. */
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

/** Joins one of the agency's own video meetings inside the app. */
function joinInApp(link: string) {
  const jitsiUrl = Config.USE_JITSI_MEET_URL === 'true' ? publicRoomUrl(link) : link;
  const { userDetails, isCustomer, isTranslator } = AppStore.getState().user;
  AppStore.dispatch(bookings.actions.setJitsiURL(jitsiUrl));
  Router.reset('jitsi', {
    jitsiUrl,
    user: userDetails?.name,
    email: userDetails?.email,
    isCustomer: !!isCustomer,
    isTranslator: !!isTranslator,
  });
}

function joinMeeting({ type, video_booking }: Booking) {
  const link = video_booking?.url?.trim();
  if (!link) return;
  if (type === BookingType.videoJitsi) return joinInApp(link);
  const address = meetingUrl(link, { isDecoded: platform === 'android' });
  if (address) openUrl(address);
  // The customer has typed a text instead of a URL. Show it, as it may say how to join.
  else showAlert(get('VIDEO_URL'), link);
}

/**
 * Milliseconds to wait for the latest version of the booking before its meeting opens. After that,
 * the app joins the meeting that it already knows.
 */
const TIMEOUT_MS = 3000;

const meetingActions = ({ booking }: Details) => ({
  async onClickVideoBooking() {
    logAction(`VideoBooking: ${booking.type}`, booking);
    if (booking.type !== BookingType.videoJitsi && !canOpenWithoutGesture)
      return joinMeeting(booking);
    const [scene, spinner] = [Router.sceneId(), 'BOOKING_SET_LOADING'] as const;
    AppStore.dispatch({ type: spinner, payload: true });
    // The customer may have changed the meeting since the booking was loaded.
    const now = await withTimeout(TIMEOUT_MS, BookingApi.getBookingById(booking.id));
    clearSpinner(spinner);
    if (now) AppStore.dispatch({ type: 'SET_BOOKING_DETAILS', payload: now });
    if (Router.sceneId() === scene) joinMeeting(now ?? booking);
  },
});

/**
 * The actions of an interpreter who conveys a message: start, and report whether it was conveyed.
 */
const conveyActions = ({ booking }: Details, askReason: () => void) => ({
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
    confirmConveyingFailed(askReason);
  },
});

/**
 * Reports that the message couldn't be conveyed. Calls `onSaved` when the report has been saved.
 */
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
 * The details modal closes when a normal screen opens. Open the normal details screen first, so
 * that Back returns to it.
 */
const openExpenses = (key: 'reportExpense' | 'bookingExpenses', booking: Booking) => {
  const open = () => Router.open(key, { booking });
  if (Router.currentScene() !== 'bookingDetailsModal') return open();
  Router.open('bookingDetails', { booking });
  // Wait until the details have rendered. Otherwise the next screen would replace them.
  setTimeout(open);
};

/** Handlers for the reports and expenses of a job, and for the customer's answer to a price. */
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
      AppStore.dispatch(rejectPrice(price));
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

/**
 * The URL of a meeting room on the brand's public meeting server, whatever server the link names.
 */
const publicRoomUrl = (link: string) => {
  const [path] = link.split('?');
  return `${Config.MEETING_URL ?? ''}${path.slice(path.lastIndexOf('/') + 1)}`;
};

const tryDecode = (link: string) => {
  try {
    return decodeURI(link);
  } catch {
    return link;
  }
};

/**
 * The URL of a meeting as the customer typed it, or `undefined` if it isn't a web page. Links with
 * other schemes could trigger actions in this app or another one.
 */
export function meetingUrl(typed: string, { isDecoded = false } = {}): string | undefined {
  const link = typed.trim();
  const hasScheme = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(link);
  if (hasScheme && !/^https?:\/\//i.test(link)) return undefined;
  const address = hasScheme ? link : `https://${link}`;
  return isDecoded ? tryDecode(address) : address;
}

const mapUrl = (place: string) =>
  `${Config.MAPS_URL}/maps/search/?api=1&query=${encodeURIComponent(place)}`;
