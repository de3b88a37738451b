/*
 * Works out what the user can do with a booking from its card: the whole menu, and the one entry
 * to put forward as the next step. `menuEntries` evaluates a fixed table against the booking and
 * the card's place, and `nextStep` searches that filtered result, so it cannot offer an action
 * that the menu hides. `needsConfirmation` then judges a single entry. The user's role comes from
 * AppStore during each call, so results go stale when the user changes.
 */
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingActions, BookingStatus, BookingType, type BookingAction } from '@/core/constants';
import { dayjs } from '@/core/dates';
import type { TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';

const { assigned, started, completed } = BookingStatus;

/**
 * One line of the menu. `actionType` identifies it: `nextStep` and `needsConfirmation` go by that
 * field, not by the title, which can vary for the same action.
 */
export type MenuEntry = {
  title: TextKey;
  color: 'dark' | 'primary' | 'danger';
  icon: string;
  actionType: BookingAction;
};

/**
 * What a card hands to its callback: the action together with the booking, so that one function
 * can serve a whole list.
 */
export type CardAction = { data: Booking; actionType: BookingAction };

/** Pass a stable function: otherwise, all cards of a list re-render. */
export type CallbackAction = (action: CardAction) => void;

/**
 * `isDashboard` hides the actions that change the booking, `isMissedBooking` also those for
 * feedback and translated files.
 */
export type CardPlace = { isDashboard?: boolean; isMissedBooking?: boolean };

/**
 * The table order is the order of the menu, and also decides which entry `nextStep` finds first,
 * so moving an entry can change both. VIEW_DETAILS has no condition, so the result is never empty.
 */
export function menuEntries(booking: Booking, { isDashboard, isMissedBooking }: CardPlace) {
  const { status_id, text_translation } = booking;
  // Combined with the rules by `&&`, so where changes are ruled out, the rule behind it isn't even
  // called.
  const isChangeable = !isMissedBooking && !isDashboard;
  const canReportConveying = isChangeable && reportsConveying(booking);
  // Computed once because it serves as both title and condition: an undefined title hides the
  // entry, which is what makes the `!` in the table valid.
  const reportTitle = reportKey(booking);
  // Changes only the wording of the submit entry; the action stays `submitFile`. Bookings without
  // a `text_translation` keep the normal title.
  const canResubmit = !!text_translation?.can_resubmit_file && status_id === completed;

  // Titles and conditions are worked out for hidden entries too, so the helpers called here have
  // to cope with bookings of other types and statuses.
  const entries: (MenuEntry & { isShown: boolean })[] = [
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
      isShown: isChangeable && endsAsSession(booking) && BookingRules.showEndSession(booking),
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
      isShown: canReportConveying && status_id === assigned,
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.startConvey,
    },
    {
      title: 'JOB_DONE',
      isShown: canReportConveying && status_id === started,
      color: 'primary',
      icon: 'ios-checkmark-circle',
      actionType: BookingActions.doneConvey,
    },
    {
      title: 'JOB_NOT_DONE',
      isShown: canReportConveying && status_id === started,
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
  // The returned objects still carry `isShown`, which is true for each of them; the inferred
  // return type includes it.
  return entries.filter(({ isShown }) => isShown);
}

/** The text key for reporting that the customer never called, or never came. */
export const noShowKey = ({ type }: Booking) =>
  type === BookingType.phone ? 'CUSTOMER_DID_NOT_CALL' : 'CUSTOMER_DID_NOT_USE';

/**
 * The text key for reporting session and travel time. Reports are only possible in the month of the
 * booking.
 */
function reportKey(booking: Booking): TextKey | undefined {
  // Comparing by 'month' also compares the year: a booking due on 31 March can be reported until
  // that March ends, but not on 1 April, nor in March a year later. An unreadable date never
  // matches, so it gives no report either.
  if (!booking.due || !dayjs(booking.due).isSame(dayjs(), 'month')) return undefined;
  // Either rule is enough, so travel time that can only be edited opens the same entry as travel
  // time not yet reported.
  const isTravelOpen =
    BookingRules.showTravelTime(booking) || BookingRules.showEditTravelTime(booking);
  // Four outcomes follow from the two checks: session and travel give the combined title, session
  // alone gives EDIT_SESSION, travel alone gives TRAVEL_TIME, and neither gives undefined, which
  // hides the entry.
  if (!BookingRules.showSessionTime(booking)) return isTravelOpen ? 'TRAVEL_TIME' : undefined;
  return isTravelOpen ? 'SESSION_AND_TRAVEL_TIME' : 'EDIT_SESSION';
}

/** Only some brands require the interpreter to report whether they have conveyed the message. */
const reportsConveying = ({ type }: Booking) =>
  type === BookingType.convey &&
  AppStore.getState().user.isTranslator &&
  Config.CONVEYING_RESTRICTIONS === 'false';

/**
 * Complements `reportsConveying`: an interpreter's convey booking either ends as a session or goes
 * through the job entries, never both. Customers can't end a convey booking here, and text
 * translations don't end as sessions for anyone. The setting is compared as the string 'false', so
 * any other value, even a missing one, selects END_SESSION.
 */
const endsAsSession = (booking: Booking) =>
  booking.type === BookingType.convey
    ? AppStore.getState().user.isTranslator && !reportsConveying(booking)
    : booking.type !== BookingType.textTranslations;

const { accept, end, startConvey, doneConvey, submitFile, feedback } = BookingActions;

/**
 * The actions worth putting forward, as opposed to those merely possible. Their order has no
 * effect, because `nextStep` only tests membership. `notDoneConvey` is left out, so a started
 * convey job puts forward JOB_DONE while JOB_NOT_DONE stays in the menu.
 */
function possibleSteps({ status_id }: Booking): BookingAction[] {
  // Checked before the role, so a completed booking only puts forward feedback, even if its menu
  // also lets the interpreter submit files again.
  if (status_id === completed) return [feedback];
  const { isTranslator } = AppStore.getState().user;
  return isTranslator ? [accept, end, startConvey, doneConvey, submitFile] : [end];
}

/**
 * Returns undefined when no step is in the menu. That is always so for a missed booking, since the
 * conditions of these steps exclude it; on the dashboard only feedback and submitting a file can
 * remain.
 */
export function nextStep(booking: Booking, place: CardPlace) {
  const steps = possibleSteps(booking);
  return menuEntries(booking, place).find(({ actionType }) => steps.includes(actionType));
}

/**
 * Ask before these actions: they take effect at once, and users press the buttons by accident while
 * scrolling.
 */
export const needsConfirmation = ({ actionType }: MenuEntry) =>
  actionType === end || actionType === startConvey || actionType === doneConvey;
