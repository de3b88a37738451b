import type { FileViewer } from '@/components';
import { BookingActions, type BookingAction } from '@/core/constants';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { answerOver } from '../../lists/cardActions';
import { answerMine } from '../../lists/myActions';
import type { Details } from '../details';
import { answering } from './answering';
import { conveying } from './conveying';
import { files } from './files';
import { links } from './links';
import { meeting } from './meeting';
import { reporting } from './reporting';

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
  onClickVideoBooking: () => void;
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
export type ScreenActions = {
  /** The times to choose from lie over everything, also over the next question. */
  showSlots: (isShown: boolean) => void;
  /** Asks why a message could not be passed on. */
  askReason: (booking: Booking) => void;
  cancelInSteps: (booking: Booking) => void;
  viewer: Pick<FileViewer, 'open' | 'show'>;
};

const ofOver: BookingAction[] = [BookingActions.costing, BookingActions.requestReSubmitFile];

export const actionsFor = (details: Details, screen: ScreenActions): DetailsActions => ({
  ...answering(details, () => screen.showSlots(false)),
  onClickTimeSlots: () => screen.showSlots(true),
  ...meeting(details),
  ...conveying(details, () => screen.askReason(details.booking)),
  ...reporting(details),
  ...files(details, screen.viewer),
  ...links(details),
  answer(actionType) {
    const answer = ofOver.includes(actionType)
      ? answerOver
      : answerMine(details.isEmergency, screen);
    answer({ data: details.booking, actionType });
  },
});
