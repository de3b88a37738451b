import { AppStore } from '@/core/appStore';
import {
  BookingActions,
  BookingListType,
  BookingStatus,
  BookingType,
  type BookingAction,
} from '@/core/constants';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { notUsedKey } from './menuEntries';

export type ListType = (typeof BookingListType)[keyof typeof BookingListType];

type ItemButton = {
  /** A translation key. */
  title: string;
  color: 'blue' | 'danger' | 'darkGray';
  /** Turning something down is never the strongest button. */
  isQuiet: boolean;
  actionType: BookingAction;
};

type Offer = [
  actionType: BookingAction,
  title: string | ((booking: Booking) => string),
  isShown: (booking: Booking) => boolean,
  color?: ItemButton['color'],
];

const isConveying = (status: number) => (booking: Booking) =>
  AppStore.getState().user.isTranslator &&
  booking.type === BookingType.convey &&
  booking.status_id === status;

const { myBooking, potentialBooking, plannedBookings, historicBooking } = BookingListType;
const { assigned, started } = BookingStatus;
const { showCustomerDidNotCall, showEndSession } = BookingRules;

const notUsed: Offer = [
  BookingActions.customerDidNotCall,
  notUsedKey,
  showCustomerDidNotCall,
  'danger',
];

/** What a card offers in each list. */
const offers: Record<ListType, Offer[]> = {
  [myBooking]: [
    [BookingActions.edit, 'EDIT', BookingRules.showEditBooking, 'blue'],
    [BookingActions.cancel, 'CANCEL_BOOKING', BookingRules.showCancelBooking, 'blue'],
    notUsed,
    [BookingActions.submitFile, 'SUBMIT_TRANSLATION', BookingRules.showSubmitFile],
    [BookingActions.startConvey, 'START_JOB', isConveying(assigned)],
    [BookingActions.doneConvey, 'JOB_DONE', isConveying(started)],
    [BookingActions.notDoneConvey, 'JOB_NOT_DONE', isConveying(started)],
    [
      BookingActions.end,
      'END_SESSION',
      (booking) => booking.type !== BookingType.convey && showEndSession(booking),
    ],
  ],
  [potentialBooking]: [[BookingActions.accept, 'ACCEPT_BOOKING', BookingRules.showAcceptBooking]],
  [plannedBookings]: [[BookingActions.reject, 'REJECT', BookingRules.showRejectPlannedBooking]],
  [historicBooking]: [
    notUsed,
    [BookingActions.feedback, 'FEEDBACK', BookingRules.showFeedback],
    [BookingActions.sessionTime, 'EDIT_SESSION', BookingRules.showSessionTime],
    [BookingActions.journeyTime, 'TRAVEL_TIME', BookingRules.showTravelTime],
  ],
};

export const itemButtons = (booking: Booking, list?: ListType): ItemButton[] =>
  (list ? offers[list] : [])
    .filter(([, , isShown]) => isShown(booking))
    .map(([actionType, title, , color = 'darkGray']) => ({
      actionType,
      title: typeof title === 'string' ? title : title(booking),
      color,
      isQuiet: actionType === BookingActions.reject || actionType === BookingActions.notDoneConvey,
    }));
