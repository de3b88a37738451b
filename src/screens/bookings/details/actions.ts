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
import { acceptFromDetails } from '@/screens/interpreter/offers/accepting';
import { bookings } from '@/store/bookings';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { closeDetails } from '@/store/bookings/workers/details';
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

/** What the sections ask for. Each asks the user back where something can't be undone. */
export type DetailsActions = {
  // an offer
  onClickAcceptBooking: () => void;
  /** Shows the times of a flexible booking, one of which is accepted there. */
  onClickTimeSlots: () => void;
  onClickReserve: () => void;
  onClickUnReserve: () => void;
  /** Leaves it as it is. */
  onClickIgnoreBooking: () => void;
  onClickRejectBooking: () => void;
  onClickRejectPlannedBooking: () => void;

  // the job, and afterwards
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
  /** Hands a translation in, or shows what there is to translate. */
  onClickSubmitTranslation: () => void;

  // files and links
  onViewAttachments: (file: StoredFile) => void;
  /** Takes the path of an issue report. */
  onDownloadIssueFile: (path: string) => void;
  onClickAddress: () => void;
  handlePriceLink: () => void;
  /** Whatever else a card of this booking offers in a list. */
  answer: (actionType: BookingAction) => void;
  /** Calls a number. */
  redirectToCall: (number: string) => void;
};

/** What the screen itself has to do for them. */
type ScreenActions = {
  showSlots: () => void;
  /** Asks why a message could not be passed on. */
  askReason: (booking: Booking) => void;
  cancelInSteps: (booking: Booking) => void;
  viewer: Pick<FileViewer, 'open' | 'show'>;
};

const ofOver: BookingAction[] = [BookingActions.costing, BookingActions.requestReSubmitFile];

export const actionsFor = (details: Details, screen: ScreenActions): DetailsActions => ({
  ...answering(details),
  onClickTimeSlots: screen.showSlots,
  ...meeting(details),
  ...conveying(details, () => screen.askReason(details.booking)),
  ...reporting(details),
  ...files(details, screen.viewer),
  ...links(details),
  answer(actionType) {
    const answer = ofOver.includes(actionType)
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

/** What an interpreter says to an offer. */
const answering = ({ booking, isGroupBooking }: Details) => ({
  onClickAcceptBooking: () => acceptFromDetails(booking, isGroupBooking),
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
    confirmRejection(() => AppStore.dispatch(rejectBooking(booking)));
  },
  onClickRejectPlannedBooking() {
    logAction('Reject Planned Booking', booking);
    confirmRejection(() => AppStore.dispatch(rejectPlannedBooking({ booking })));
  },
});

/** Joins a room of the agency's own inside the app. */
function initiateVideoCall(link: string) {
  const jitsiUrl = Config.USE_JITSI_MEET_URL === 'true' ? publicRoom(link) : link;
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

/** Enters the room that a booking names. */
function enterRoom({ type, video_booking }: Booking) {
  const link = video_booking?.url?.trim();
  if (!link) return;
  if (type === BookingType.videoJitsi) return initiateVideoCall(link);
  const address = pageAddress(link, { isDecoded: platform === 'android' });
  if (address) openUrl(address);
  // It is no page: what is written there may still tell how to meet.
  else showAlert(get('VIDEO_URL'), link);
}

/** Milliseconds that anybody waits at the door, before the room that is known will do. */
const TIMEOUT_MS = 3000;

const meeting = ({ booking }: Details) => ({
  async onClickVideoBooking() {
    logAction(`VideoBooking: ${booking.type}`, booking);
    if (booking.type !== BookingType.videoJitsi && !canOpenWithoutGesture)
      return enterRoom(booking);
    const [scene, spinner] = [Router.sceneId(), 'BOOKING_SET_LOADING'] as const;
    AppStore.dispatch({ type: spinner, payload: true });
    // The customer may have chosen another room since the booking was loaded.
    const now = await withTimeout(TIMEOUT_MS, BookingApi.getBookingById(booking.id));
    clearSpinner(spinner);
    if (now) AppStore.dispatch({ type: 'SET_BOOKING_DETAILS', payload: now });
    if (Router.sceneId() === scene) enterRoom(now ?? booking);
  },
});

/** Passing a message on: the interpreter phones the recipient. */
const conveying = ({ booking }: Details, askReason: () => void) => ({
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

/** Reports that the message could not be passed on, and says when the report has arrived. */
export function submitNotDoneConvey(
  booking: Booking,
  comment: string | undefined,
  onArrived: () => void,
) {
  logAction('Submit not done convey', booking);
  const action = () => {
    onArrived();
    closeDetails(booking);
  };
  AppStore.dispatch(endConvey({ id: booking.id, type: 'convey', job_done: 0, comment, action }));
}

/** Details over the app close for its scenes: those below them take their place, for the way back. */
const openExpenses = (key: 'reportExpense' | 'bookingExpenses', booking: Booking) => {
  const open = () => Router.open(key, { booking });
  if (Router.currentScene() !== 'bookingDetailsModal') return open();
  Router.open('bookingDetails', { booking });
  // Only once they are drawn, they stay under the next scene.
  setTimeout(open);
};

/** What is told, and asked for, when the job is over; and the answer to a price. */
function reporting({ booking, salarySettings }: Details) {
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

const files = ({ booking }: Details, viewer: Pick<FileViewer, 'open' | 'show'>) => ({
  onViewAttachments(file: StoredFile) {
    logAction('View Attachment', booking);
    if (file.path) viewer.open(file);
  },
  onDownloadIssueFile(path: string) {
    logAction('Download issue file', booking);
    void viewer.show(() => BookingApi.downloadIssueFile(path));
  },
});

const links = ({ booking, salarySettings }: Details) => ({
  onClickAddress() {
    logAction('Open Address', booking);
    if (booking.address) openUrl(mapAddress(booking.address));
  },
  handlePriceLink: () => openUrl(salarySettings?.price_link || (Config.FEES_URL ?? '')),
  redirectToCall: (number: string) =>
    void dial(number).catch(() => showAlert('Phone number is not available', '')),
});

/** The room of that name at the public meeting service. */
const publicRoom = (link: string) => {
  const [path] = link.split('?');
  return `${Config.MEETING_URL ?? ''}${path.slice(path.lastIndexOf('/') + 1)}`;
};

const decoded = (link: string) => {
  try {
    return decodeURI(link);
  } catch {
    return link;
  }
};

/**
 * What a customer typed as a meeting's address, if it leads to a page. Any other scheme would reach
 * into this app or another one.
 */
export function pageAddress(typed: string, { isDecoded = false } = {}): string | undefined {
  const link = typed.trim();
  const hasScheme = /^[a-z][a-z\d+.-]*:(?!\d)/i.test(link);
  if (hasScheme && !/^https?:\/\//i.test(link)) return undefined;
  const address = hasScheme ? link : `https://${link}`;
  return isDecoded ? decoded(address) : address;
}

const mapAddress = (place: string) =>
  `${Config.MAPS_URL}/maps/search/?api=1&query=${encodeURIComponent(place)}`;
