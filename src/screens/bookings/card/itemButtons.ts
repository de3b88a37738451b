/*
 * Works out which buttons a booking gets in a given list. Each list has a fixed table of
 * candidates; `itemButtons` runs their `isShown` tests on the booking, keeps the survivors in
 * table order and fills in titles and defaults. The signed-in user is read from AppStore during
 * each call, so the result depends on the user as well as on the booking and must be computed
 * again when either changes.
 */
import { AppStore } from '@/core/appStore';
import {
  BookingActions,
  BookingListType,
  BookingStatus,
  BookingType,
  type BookingAction,
} from '@/core/constants';
import type { TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { noShowKey } from './menuEntries';

export type ListType = (typeof BookingListType)[keyof typeof BookingListType];

/**
 * A button after its title has been resolved and its defaults filled in, so the renderer needs no
 * access to the booking.
 */
type ItemButton = {
  title: TextKey;
  color: 'blue' | 'danger' | 'darkGray';
  /** Whether the button has an outline instead of a filled background. */
  isQuiet: boolean;
  actionType: BookingAction;
};

/**
 * A candidate in the tables below. `color` and `isQuiet` may be left out; `itemButtons` then uses
 * 'darkGray' and a filled background.
 */
type ListButton = {
  actionType: BookingAction;
  title: TextKey | ((booking: Booking) => TextKey);
  /**
   * The rules are stored as bare function references and called without their object, so a rule
   * used here must not rely on `this`.
   */
  isShown: (booking: Booking) => boolean;
  color?: ItemButton['color'];
  isQuiet?: boolean;
};

const { myBooking, potentialBooking, plannedBookings, historicBooking } = BookingListType;
const { assigned, started } = BookingStatus;

/**
 * Takes the status while the table is built and returns the test that runs later, so the user's
 * role is read at the time of display, not at import. A `convey` booking in `assigned` thus gets
 * START_JOB, and in `started` it gets JOB_DONE and JOB_NOT_DONE instead.
 */
const isConveying = (status: number) => (booking: Booking) =>
  AppStore.getState().user.isTranslator &&
  booking.type === BookingType.convey &&
  booking.status_id === status;

/**
 * Shared by two lists. The title is a function because its wording depends on the type of the
 * booking.
 */
const reportNoShow: ListButton = {
  actionType: BookingActions.customerDidNotCall,
  title: noShowKey,
  isShown: BookingRules.showCustomerDidNotCall,
  color: 'danger',
};

/**
 * The buttons of `BookingItem`. The app only shows it in the list of planned bookings: the buttons
 * of the other lists only appear in the showcase. Elsewhere, the app shows a `BookingTile`, whose
 * buttons are in menuEntries.ts.
 */
const buttonsByList: Record<ListType, ListButton[]> = {
  [myBooking]: [
    {
      actionType: BookingActions.edit,
      title: 'EDIT',
      isShown: BookingRules.showEditBooking,
      color: 'blue',
    },
    {
      actionType: BookingActions.cancel,
      title: 'CANCEL_BOOKING',
      isShown: BookingRules.showCancelBooking,
      color: 'blue',
    },
    reportNoShow,
    {
      actionType: BookingActions.submitFile,
      title: 'SUBMIT_TRANSLATION',
      isShown: BookingRules.showSubmitFile,
    },
    { actionType: BookingActions.startConvey, title: 'START_JOB', isShown: isConveying(assigned) },
    { actionType: BookingActions.doneConvey, title: 'JOB_DONE', isShown: isConveying(started) },
    {
      actionType: BookingActions.notDoneConvey,
      title: 'JOB_NOT_DONE',
      isShown: isConveying(started),
      isQuiet: true,
    },
    {
      actionType: BookingActions.end,
      title: 'END_SESSION',
      // Convey bookings are closed with the two job buttons above, so this one must leave them out
      // or a job under way could offer two ways to end.
      isShown: (booking) =>
        booking.type !== BookingType.convey && BookingRules.showEndSession(booking),
    },
  ],
  // Only in the showcase: the app's "Accept" button is in menuEntries.ts.
  [potentialBooking]: [
    {
      actionType: BookingActions.accept,
      title: 'ACCEPT_BOOKING',
      isShown: BookingRules.showAcceptBooking,
    },
  ],
  [plannedBookings]: [
    {
      actionType: BookingActions.reject,
      title: 'REJECT',
      isShown: BookingRules.showRejectPlannedBooking,
      isQuiet: true,
    },
  ],
  [historicBooking]: [
    reportNoShow,
    { actionType: BookingActions.feedback, title: 'FEEDBACK', isShown: BookingRules.showFeedback },
    {
      actionType: BookingActions.sessionTime,
      title: 'EDIT_SESSION',
      isShown: BookingRules.showSessionTime,
    },
    {
      actionType: BookingActions.journeyTime,
      title: 'TRAVEL_TIME',
      isShown: BookingRules.showTravelTime,
    },
  ],
};

/**
 * Without a list there are no buttons. Filtering comes before mapping, so title functions only run
 * for buttons that are shown. For example, the planned REJECT entry sets no color and comes out as
 * 'darkGray' with `isQuiet` true, while EDIT keeps 'blue' and gets `isQuiet` false.
 */
export const itemButtons = (booking: Booking, list?: ListType): ItemButton[] =>
  (list ? buttonsByList[list] : [])
    .filter(({ isShown }) => isShown(booking))
    .map(({ actionType, title, color = 'darkGray', isQuiet = false }) => ({
      actionType,
      title: typeof title === 'string' ? title : title(booking),
      color,
      isQuiet,
    }));
