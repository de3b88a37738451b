import type { Id } from '@/core/http/endpoints';
import { type Reducers, set, resetState } from '../kit';
import type { BookingOrder, OrderValidation, PricePreview, UnconfirmedOrder } from './forms';
import { splitByUrgency } from './listHelpers';
import type {
  Booking,
  BookingHistory,
  BookingsByUrgency,
  ConfirmationFill,
  Expense,
  LateCancellationRules,
  MyBookings,
} from './records';

const lists = {
  /**
   * The user's upcoming and running bookings that match the chosen filter. Contains only the pages
   * loaded so far.
   */
  myBookings: { emergency: [], normal: [], meta: null } as MyBookings,
  myEmergencyBookings: [] as Booking[],
  /**
   * All upcoming and running bookings of the user, without filters or pages; null until they are
   * loaded. Calendars need this full list, and so does the check whether a booking still belongs to
   * the user.
   */
  allMyBookings: null as Booking[] | null,
  /** Whether `myBookings` or `expenses` is being loaded, or a list is being read from the device. */
  isFetching: false,

  /** Bookings that the interpreter can accept now. */
  potentialBookings: { emergency: [], normal: [] } as BookingsByUrgency,
  /** Whether `potentialBookings` is being loaded. */
  isPotentialFetching: false,
  /** Whether an offer is being checked, accepted or reserved. */
  isPotentialLoading: false,
  /**
   * Offers that the interpreter has missed. They can still ask for the job, in case no other
   * interpreter takes it.
   */
  missedBookings: [] as Booking[],
  isFetchingMissedBookings: false,
  /** Bookings for which the agency has planned this interpreter. */
  plannedBookings: [] as Booking[],
  isFetchingPlannedBookings: false,

  historyBookings: { data: { bookings: [] }, meta: null } as BookingHistory,
  isFetchingHistory: false,
  bookingsToReport: [] as Booking[],
  isFetchingBookingsToReport: false,
  needFeedback: [] as Booking[],
  isFetchingNeedFeedback: false,
};

const openedBookings = {
  /** Whether a booking is being loaded, ordered or changed. */
  loading: false,
  /** The booking that the details screen has loaded, with all related records. */
  bookingDetails: null as Booking | null,
  expenses: [] as Expense[],
  /** The id of the booking to which `expenses` belong; null until they are loaded. */
  expensesOf: null as Id | null,

  /** The booking for which the customer has opened the cancellation sheet. */
  currentSelectedBooking: null as Booking | null,
  /** Whether the app is cancelling a meeting and ordering a message in its place. */
  isConveyBookingLoading: false,
  /**
   * Whether the message that replaces a cancelled meeting was ordered. The cancellation sheet then
   * thanks the customer.
   */
  showConveyNextSheet: false,
};

const unsentOrders = {
  /** Orders that the customer has collected, to place them together. */
  localBookings: [] as BookingOrder[],
  unconfirmedOrders: [] as UnconfirmedOrder[],
  /**
   * The highest booking id that the app has seen. If the response to an order is lost, the new
   * booking is recognised by a higher id.
   */
  highestId: 0,
};

const orders = {
  ...unsentOrders,
  /** The ids of the user and the tenant to whom the collected and unconfirmed orders belong. */
  ordersUserId: null as Id | null,
  ordersTenantId: null as Id | null,
  /** The collected and unconfirmed orders of other users and tenants, by `ordersKey`. */
  ordersOfOthers: {} as Record<string, typeof unsentOrders>,

  /** The last order that was placed. The form that sent it then resets itself. */
  createBookingResult: null as BookingOrder | null,
  emailsConfirmation: [] as ConfirmationFill[],
};

type OptionalFields = {
  costingFile?: unknown;
  costingFilePath?: string;
  costEstimation?: PricePreview[];
};

/**
 * No screen reads these fields. Keep them nevertheless: they belong to the store's agreed
 * interface, like the actions that set them.
 */
const unreadFields = {
  /** A single booking. The details screen uses `bookingDetails` instead. */
  booking: null as Booking | null,
  /** Always empty: the calendar entries are in the module `calendar`. */
  calendarEvents: {} as Record<string, never>,
  calendarNativeEvents: [] as unknown[],
  myBookingFilter: null as Record<string, any> | null,
  conflictedBookings: null as Booking[] | null,
  lateCanelationRules: null as LateCancellationRules | null,
  validationResult: null as OrderValidation | null,
  sessionTime: null as string | null,
  travelTimeResult: null as unknown,
  showFeedback: false,
  jitsiURL: '',

  /** The name of the last action on a booking, its outcome and its message. */
  actionType: '',
  isSuccess: false,
  isWarning: false,
  isFail: false,
  message: '',
  ...({} as OptionalFields),
};

export const state = { ...lists, ...openedBookings, ...orders, ...unreadFields };

export type BookingsState = typeof state;

/**
 * Keep these fields when the session expires. Otherwise, the customer would lose the collected
 * orders, and could place an unconfirmed order twice.
 */
export const keepOnSignOut = [
  'localBookings',
  'unconfirmedOrders',
  'highestId',
  'ordersUserId',
  'ordersTenantId',
  'ordersOfOthers',
] as const;

const ordersKey = ({ ordersUserId, ordersTenantId }: BookingsState) =>
  `${ordersUserId} ${ordersTenantId}`;

/**
 * When the user or tenant changes, stores the previous one's collected and unconfirmed orders, and
 * restores those of the new one.
 */
const switchOrders = (
  bookings: BookingsState,
  owner: Partial<Pick<BookingsState, 'ordersUserId' | 'ordersTenantId'>>,
): void => {
  const { localBookings, unconfirmedOrders, highestId, ordersOfOthers } = bookings;
  ordersOfOthers[ordersKey(bookings)] = { localBookings, unconfirmedOrders, highestId };
  Object.assign(bookings, owner);
  Object.assign(bookings, ordersOfOthers[ordersKey(bookings)] ?? unsentOrders);
};

const isSameFill = (one: ConfirmationFill, other: ConfirmationFill) =>
  (['email', 'booker_name', 'reference', 'staff_name', 'instructions'] as const).every(
    (field) => (one[field] ?? null) === (other[field] ?? null),
  );

export const reducers: Reducers<BookingsState> = {
  BOOKING_RESET: resetState<BookingsState>(
    { ...state, myBookings: { emergency: [], normal: [] } },
    keepOnSignOut,
  ),
  USER_SET_USER_DETAILS(bookings, { userDetails: { id } }) {
    // Also reset the tenant: `USER_SET_TENANT` doesn't follow if the new user has no tenants.
    if (id !== bookings.ordersUserId)
      switchOrders(bookings, { ordersUserId: id, ordersTenantId: null });
  },
  USER_SET_TENANT: (bookings, { payload: tenant }) =>
    switchOrders(bookings, { ordersTenantId: tenant.id }),
  /** Clear the lists: rows of the previous filter must not stay if the next request fails. */
  USER_SET_BOOKING_USER_VIEW_PREFERENCE(bookings) {
    bookings.myBookings = state.myBookings;
    bookings.myEmergencyBookings = [];
    bookings.historyBookings = state.historyBookings;
  },

  BOOKING_SET_MY_BOOKINGS: set('myBookings', 'bookings'),
  BOOKING_SET_MY_EMERGENCY_BOOKINGS: set('myEmergencyBookings', 'bookings'),
  BOOKING_SET_ALL_MY_BOOKINGS: set('allMyBookings', 'bookings'),
  /** Removes a booking that is cancelled, or that the interpreter no longer has. */
  UPDATE_CALENDER_EVENTS(bookings, { payload: removed }) {
    bookings.allMyBookings = bookings.allMyBookings?.filter(({ id }) => id !== removed.id) ?? null;
  },
  BOOKING_SET_IS_FETCHING: set('isFetching'),
  BOOKING_SET_POTENTIAL_BOOKINGS(bookings, { bookings: offers }) {
    bookings.potentialBookings = splitByUrgency(offers);
  },
  BOOKING_SET_IS_POTENTIAL_FETCHING: set('isPotentialFetching'),
  BOOKING_SET_IS_POTENTIAL_LOADING: set('isPotentialLoading'),
  BOOKING_SET_MISSED_BOOKING: set('missedBookings', 'bookings'),
  BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS: set('isFetchingMissedBookings'),
  BOOKING_SET_PLANNED_BOOKINGS: set('plannedBookings', 'bookings'),
  BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS: set('isFetchingPlannedBookings'),
  BOOKING_SET_HISTORY_BOOKINGS: set('historyBookings', 'bookings'),
  BOOKING_SET_IS_FETCHING_HISTORY: set('isFetchingHistory'),
  BOOKING_SET_BOOKINGS_TO_REPORT: set('bookingsToReport', 'bookings'),
  BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT: set('isFetchingBookingsToReport'),
  BOOKING_SET_NEED_FEEDBACK: set('needFeedback', 'bookings'),
  BOOKING_SET_IS_FETCHING_NEED_FEEDBACK: set('isFetchingNeedFeedback'),

  BOOKING_SET_LOADING: set('loading'),
  SET_BOOKING_DETAILS: set('bookingDetails'),
  BOOKING_SET_EXPENSES(bookings, { payload, bookingId = null }) {
    bookings.expenses = payload;
    bookings.expensesOf = bookingId;
  },
  CURRENT_SELECTED_BOOKING: set('currentSelectedBooking'),
  CONVEY_BOOKING_SET_LOADING: set('isConveyBookingLoading'),
  CONVEY_SET_OPEN_NEXT_SHEET: set('showConveyNextSheet'),

  ADD_LOCAL_BOOKING: set('localBookings'),
  BOOKING_SET_UNCONFIRMED_ORDERS: set('unconfirmedOrders', 'result'),
  BOOKING_SET_HIGHEST_ID: set('highestId', 'result'),
  BOOKING_SET_CREATE_BOOKING_RESULT: set('createBookingResult', 'result'),
  BOOKING_SET_EMAILS_CONFIRMATION(bookings, { payload: fills }) {
    const known = bookings.emailsConfirmation;
    const added = fills.filter((fill) => !known.some((earlier) => isSameFill(earlier, fill)));
    bookings.emailsConfirmation = [...known, ...added];
  },

  BOOKING_SET_BOOKING: set('booking', 'booking'),
  BOOKING_SET_CALENDAR_NATIVE_EVENTS: set('calendarNativeEvents'),
  BOOKING_SET_MY_BOOKING_FILTER: set('myBookingFilter'),
  SET_BOOKINGS_CONFLICT_WITH_BOOKING: set('conflictedBookings'),
  SET_BOOKING_LCR: set('lateCanelationRules'),
  BOOKING_SET_VALIDATION_RESULT: set('validationResult', 'result'),
  BOOKING_SET_SESSION_TIME: set('sessionTime', 'sessionTime'),
  BOOKING_SET_TRAVEL_TIME: set('travelTimeResult', 'travelTime'),
  BOOKING_SET_SHOW_FEEDBACK: set('showFeedback', 'showFeedback'),
  BOOKING_SET_JITSI_URL: set('jitsiURL'),
  BOOKING_SET_ACTION_TYPE: set('actionType', 'actionType'),
  BOOKING_SET_IS_SUCCESS: set('isSuccess'),
  BOOKING_SET_IS_WARNING: set('isWarning'),
  BOOKING_SET_IS_FAIL: set('isFail'),
  BOOKING_SET_MESSAGE: set('message', 'message'),
  BOOKING_SET_COSTING_FILE: set('costingFile', 'costingFile'),
  BOOKING_SET_COSTING_FILE_DATA: set('costingFilePath', 'costingFilePath'),
  SET_TEXT_BOOKING_COST_ESTIMATION: set('costEstimation'),
};
