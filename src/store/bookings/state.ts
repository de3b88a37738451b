import type { Id } from '@/core/http/endpoints';
import type { BookingOrder, OrderValidation, PricePreview, WithoutFiles } from './forms';
import type {
  Booking,
  BookingHistory,
  ConfirmationFill,
  Expense,
  LateCancellationRules,
  MyBookings,
  OfferedBookings,
} from './records';

/** What belongs to one account alone, and must never be shown to the next. */
export const ownState = () => ({
  /** A booking is loaded, ordered or changed. */
  loading: false,
  /** An offer is checked, accepted or reserved. */
  isPotentialLoading: false,
  isConveyBookingLoading: false,

  myBookings: { emergency: [], normal: [] } as MyBookings,
  myEmergencyBookings: [] as Booking[],
  potentialBookings: { emergency: [], normal: [] } as OfferedBookings,
  missedBookings: [] as Booking[],
  plannedBookings: [] as Booking[],
  historyBookings: { data: { bookings: [] }, meta: null } as BookingHistory,
  bookingsToReport: [] as Booking[],
  needFeedback: [] as Booking[],
  calendarEvents: {} as Record<string, never>,
  calendarNativeEvents: [] as unknown[],

  /** What a customer has gathered for an order of several bookings. */
  localBookings: [] as BookingOrder[],
  /** What was ordered last: its form is done with it. */
  createBookingResult: null as BookingOrder | null,
  /** Orders that were sent and never answered: they may stand all the same. */
  unansweredOrders: [] as WithoutFiles[],
  /** The booking in the details, with everything that belongs to it. */
  bookingDetails: null as Booking | null,
  /** The booking that the cancellation sheet is about. */
  currentSelectedBooking: null as Booking | null,
  conflictedBookings: null as Booking[] | null,
  /** Of the booking that is being reported on, `expensesOf`. */
  expenses: [] as Expense[],
  /** The booking whose expenses have been loaded; without one, the empty list says nothing. */
  expensesOf: null as Id | null,
  /** Of the booking that is being changed or cancelled. */
  lateCanelationRules: null as LateCancellationRules | null,
});

type Results = {
  costingFile?: unknown;
  /** Where the last invoice was written to. */
  costingFilePath?: string;
  costEstimation?: PricePreview[];
};

export const state = {
  ...ownState(),
  myBookings: { emergency: [], normal: [], meta: null } as MyBookings,
  /** The user's own bookings or the history are loaded, or a list is read from the device. */
  isFetching: false,
  isPotentialFetching: false,
  isFetchingNeedFeedback: false,
  isFetchingPlannedBookings: false,
  isFetchingBookingsToReport: false,

  booking: null as Booking | null,
  /** The message was ordered: the cancellation sheet moves on. */
  showConveyNextSheet: false,
  myBookingFilter: null as Record<string, any> | null,
  /** What was written into earlier orders; the colleagues who share a device share it too. */
  emailsConfirmation: [] as ConfirmationFill[],
  showFeedback: false,
  jitsiURL: '',

  isSuccess: false,
  isWarning: false,
  isFail: false,
  /** The last action whose outcome is shown, and its text. */
  actionType: '',
  message: '',
  sessionTime: null as string | null,
  travelTimeResult: null as unknown,
  validationResult: null as OrderValidation | null,
  ...({} as Results),
};

export type BookingsState = typeof state;
