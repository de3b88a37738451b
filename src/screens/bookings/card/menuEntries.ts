import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingActions, BookingStatus, BookingType, type BookingAction } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';

const { assigned, started, completed } = BookingStatus;

export type MenuEntry = {
  title: TextKey;
  color: 'dark' | 'primary' | 'danger';
  icon: string;
  actionType: BookingAction;
};

type Entry = MenuEntry & { isShown: boolean };

/** Where the card is shown. The dashboard and the list of missed bookings offer fewer actions. */
export type CardPlace = { isDashboard?: boolean; isMissedBooking?: boolean };

export function menuEntries(booking: Booking, { isDashboard, isMissedBooking }: CardPlace) {
  const { status_id, text_translation } = booking;
  const isChangeable = !isMissedBooking && !isDashboard;
  const isConveying = isChangeable && isConveyingTracked(booking);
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
      isShown: !isMissedBooking && BookingRules.showFeedback(booking),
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
      isShown: !isMissedBooking && BookingRules.showSubmitFile(booking),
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

/** Text key for reporting that the customer never called, or didn't need the interpreter. */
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

/**
 * Whether the interpreter has to report if they have conveyed the message. Only some brands require
 * it.
 */
const isConveyingTracked = ({ type }: Booking) =>
  type === BookingType.convey &&
  AppStore.getState().user.isTranslator &&
  Config.CONVEYING_RESTRICTIONS === 'false';

/**
 * Whether the booking ends with "End session". Translations never do; messages do if the brand
 * doesn't track whether they were conveyed.
 */
const isSession = (booking: Booking) =>
  booking.type === BookingType.convey
    ? AppStore.getState().user.isTranslator && !isConveyingTracked(booking)
    : booking.type !== BookingType.textTranslations;

function stepsFor({ status_id }: Booking): BookingAction[] {
  // The reports on a completed booking can still be changed, but the only next step is the
  // feedback.
  if (status_id === completed) return [feedback];
  const { isTranslator } = AppStore.getState().user;
  return isTranslator ? [accept, end, startConvey, doneConvey, submitFile] : [end];
}

/** The next step of a booking, which its card shows as a button. */
export function nextStep(booking: Booking, place: CardPlace) {
  const steps = stepsFor(booking);
  return menuEntries(booking, place).find(({ actionType }) => steps.includes(actionType));
}

/**
 * Whether to ask for confirmation before an action. The ones listed here take effect at once, and
 * are easily pressed by accident while scrolling.
 */
export const needsConfirmation = ({ actionType }: MenuEntry) =>
  actionType === end || actionType === startConvey || actionType === doneConvey;

/** An action that the user has chosen on a card. The card passes it to its list. */
export type CardAction = { data: Booking; actionType: BookingAction };

/** Pass a stable function: cards are memoized, and would all re-render otherwise. */
export type CallbackAction = (action: CardAction) => void;
