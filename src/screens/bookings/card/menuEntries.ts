import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingActions, BookingStatus, BookingType, type BookingAction } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';

const { assigned, started, completed } = BookingStatus;

export type MenuEntry = {
  /** A translation key. */
  title: TextKey;
  color: 'dark' | 'primary' | 'danger';
  icon: string;
  actionType: BookingAction;
};

type Entry = MenuEntry & { isShown: boolean };

/** Where a card stands decides what it offers, beside the rules. */
export type CardPlace = { isDashboard?: boolean; isMissedBooking?: boolean };

export function menuEntries(booking: Booking, { isDashboard, isMissedBooking }: CardPlace) {
  const { status_id, text_translation } = booking;
  const isOffered = !isMissedBooking;
  const isChangeable = isOffered && !isDashboard;
  const isConveying = isChangeable && isToBePassedOn(booking);
  const reportTitle = reportKey(booking);
  const canResubmit = !!text_translation?.can_resubmit_file && status_id === completed;

  const entries: Entry[] = [
    {
      title: 'VIEW_DETAILS',
      isShown: true,
      color: 'dark',
      icon: 'ios-information-circle',
      actionType: BookingActions.view,
    },
    {
      title: 'EDIT',
      isShown: isChangeable && BookingRules.showEditBooking(booking),
      color: 'dark',
      icon: 'ios-create',
      actionType: BookingActions.edit,
    },
    {
      title: 'ACCEPT_BOOKING',
      isShown: isChangeable && BookingRules.showAcceptBooking(booking),
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.accept,
    },
    {
      title: 'REJECT',
      isShown: isChangeable && BookingRules.showRejectBooking(booking),
      color: 'danger',
      icon: 'ios-close-circle',
      actionType: BookingActions.reject,
    },
    {
      title: 'CANCEL_BOOKING',
      isShown: isChangeable && BookingRules.showCancelBooking(booking),
      color: 'danger',
      icon: 'ios-close-circle',
      actionType: BookingActions.cancel,
    },
    {
      title: 'END_SESSION',
      isShown: isChangeable && isSession(booking) && BookingRules.showEndSession(booking),
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.end,
    },
    {
      title: 'FEEDBACK',
      isShown: isOffered && BookingRules.showFeedback(booking),
      color: 'primary',
      icon: 'ios-star',
      actionType: BookingActions.feedback,
    },
    {
      title: reportTitle!,
      isShown: isChangeable && !!reportTitle,
      color: 'primary',
      icon: 'md-create',
      actionType: BookingActions.sessionAndTravelTime,
    },
    {
      title: noShowKey(booking),
      isShown: isChangeable && BookingRules.showCustomerDidNotCall(booking),
      color: 'danger',
      icon: 'ios-close-circle',
      actionType: BookingActions.customerDidNotCall,
    },
    {
      title: 'START_JOB',
      isShown: isConveying && status_id === assigned,
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.startConvey,
    },
    {
      title: 'JOB_DONE',
      isShown: isConveying && status_id === started,
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.doneConvey,
    },
    {
      title: 'JOB_NOT_DONE',
      isShown: isConveying && status_id === started,
      color: 'danger',
      icon: 'ios-close-circle',
      actionType: BookingActions.notDoneConvey,
    },
    {
      title: canResubmit ? 'RE_SUBMIT_FILES' : 'SUBMIT_TRANSLATION',
      isShown: isOffered && BookingRules.showSubmitFile(booking),
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.submitFile,
    },
    {
      title: 'REQUEST_FILE_RESUBMIT',
      isShown: BookingRules.showResubmitFile(booking),
      color: 'dark',
      icon: 'ios-information-circle',
      actionType: BookingActions.requestReSubmitFile,
    },
    {
      title: 'COSTING',
      isShown: BookingRules.showTextBookingCosting(booking),
      color: 'dark',
      icon: 'cash-outline',
      actionType: BookingActions.costing,
    },
    {
      title: 'CLONE_BOOKING',
      isShown: isChangeable && BookingRules.showCloneBooking(booking),
      color: 'dark',
      icon: 'ios-information-circle',
      actionType: BookingActions.clone,
    },
  ];
  return entries.filter(({ isShown }) => isShown);
}

/** What an interpreter says of a customer who never came, or never called. */
export const noShowKey = ({ type }: Booking) =>
  type === BookingType.phone ? 'CUSTOMER_DID_NOT_CALL' : 'CUSTOMER_DID_NOT_USE';

function reportKey(booking: Booking): TextKey | undefined {
  if (!booking.due || !dayjs(booking.due).isSame(dayjs(), 'month')) return undefined;
  const isTravelOpen =
    BookingRules.showTravelTime(booking) || BookingRules.showEditTravelTime(booking);
  if (!BookingRules.showSessionTime(booking)) return isTravelOpen ? 'TRAVEL_TIME' : undefined;
  return isTravelOpen ? 'SESSION_AND_TRAVEL_TIME' : 'EDIT_SESSION';
}

const { accept, end, startConvey, doneConvey, submitFile, feedback } = BookingActions;

/** An interpreter says when a message has been passed on, where the edition asks for that. */
const isToBePassedOn = ({ type }: Booking) =>
  type === BookingType.convey &&
  AppStore.getState().user.isTranslator &&
  Config.CONVEYING_RESTRICTIONS === 'false';

/** Whether it ends as a session does. A text never does, and a message only where nothing else ends it. */
const isSession = (booking: Booking) =>
  booking.type === BookingType.convey
    ? AppStore.getState().user.isTranslator && !isToBePassedOn(booking)
    : booking.type !== BookingType.textTranslations;

/** The one thing that waits to be done with a booking: it stands on the card as a button. */
export function nextStep(booking: Booking, place: CardPlace) {
  const job: BookingAction[] = [accept, end, startConvey, doneConvey, submitFile];
  const { isTranslator } = AppStore.getState().user;
  // Later it can still be corrected, but nothing has to be done.
  const steps = booking.status_id === completed ? [feedback] : isTranslator ? job : [end];
  return menuEntries(booking, place).find(({ actionType }) => steps.includes(actionType));
}

/** These go to the agency at once, where a thumb may have met them while scrolling. */
export const isFinal = ({ actionType }: MenuEntry) =>
  actionType === end || actionType === startConvey || actionType === doneConvey;

/** What a card asks of the list that shows it. */
export type CardAction = { data: Booking; actionType: BookingAction };

/** Lists keep theirs the same from draw to draw, so that a card is drawn anew only when its booking changed. */
export type CallbackAction = (action: CardAction) => void;
