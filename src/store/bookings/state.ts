import type { Id } from '@/core/http/endpoints';
import { type Reducers, set, resetState } from '../kit';
import type { BookingOrder, OrderValidation, PricePreview, UnconfirmedOrder } from './forms';
import type {
  Booking,
  BookingHistory,
  ConfirmationFill,
  Expense,
  LateCancellationRules,
  MyBookings,
  OfferedBookings,
} from './records';
import { split } from './services/lists';

/** Fields that are undefined until their data has been requested. */
type Results = {
  costingFile?: unknown;
  /** Path of the last downloaded invoice. */
  costingFilePath?: string;
  costEstimation?: PricePreview[];
};

export const state = {
  /** Whether a booking is being loaded, ordered or changed. */
  loading: false,
  /** Whether an offer is being checked, accepted or reserved. */
  isPotentialLoading: false,
  isConveyBookingLoading: false,

  myBookings: { emergency: [], normal: [], meta: null } as MyBookings,
  myEmergencyBookings: [] as Booking[],
  /**
   * All upcoming and running bookings of the user, without filters or pages; null until they are
   * loaded. Calendars need this full list, and so does the check whether a booking still belongs to
   * the user.
   */
  allMyBookings: null as Booking[] | null,
  /** Bookings that the interpreter can accept now. */
  potentialBookings: { emergency: [], normal: [] } as OfferedBookings,
  /** Bookings that the interpreter could have accepted earlier, and can still reserve. */
  missedBookings: [] as Booking[],
  /** Bookings for which the agency has planned this interpreter. */
  plannedBookings: [] as Booking[],
  historyBookings: { data: { bookings: [] }, meta: null } as BookingHistory,
  bookingsToReport: [] as Booking[],
  needFeedback: [] as Booking[],
  calendarEvents: {} as Record<string, never>,
  calendarNativeEvents: [] as unknown[],

  /** Orders that the customer has collected, to place them together. */
  localBookings: [] as BookingOrder[],
  /** The ids of the user and the tenant to whom the orders in `keepOnSignOut` belong. */
  orderedBy: null as Id | null,
  orderedFrom: null as Id | null,
  /**
   * The last order that was placed. The form that sent it watches this field, and then resets
   * itself.
   */
  createBookingResult: null as BookingOrder | null,
  unconfirmedOrders: [] as UnconfirmedOrder[],
  /**
   * The highest booking id that the app has seen outside of its lists. Bookings with a higher id
   * are newer.
   */
  highestId: 0,
  /** The booking in the details, with all related records. */
  bookingDetails: null as Booking | null,
  /** The booking that the cancellation sheet shows. */
  currentSelectedBooking: null as Booking | null,
  conflictedBookings: null as Booking[] | null,
  /** The expenses of the booking `expensesOf`. */
  expenses: [] as Expense[],
  /** The booking whose expenses are loaded. While this is null, `expenses` isn't loaded yet. */
  expensesOf: null as Id | null,
  /** The late-cancellation rules of the booking that is being changed or cancelled. */
  lateCanelationRules: null as LateCancellationRules | null,

  /** Whether the user's own bookings are being loaded, or a list is being read from the device. */
  isFetching: false,
  isPotentialFetching: false,
  isFetchingNeedFeedback: false,
  isFetchingHistory: false,
  isFetchingMissedBookings: false,
  isFetchingPlannedBookings: false,
  isFetchingBookingsToReport: false,

  booking: null as Booking | null,
  /**
   * Whether the customer has ordered a message to replace the cancelled meeting. The cancellation
   * sheet then thanks them.
   */
  showConveyNextSheet: false,
  myBookingFilter: null as Record<string, any> | null,
  /** Contact details from earlier orders, which the form of a new one suggests. */
  emailsConfirmation: [] as ConfirmationFill[],
  showFeedback: false,
  jitsiURL: '',

  isSuccess: false,
  isWarning: false,
  isFail: false,
  /** The action whose outcome is shown, and the text of the message. */
  actionType: '',
  message: '',
  sessionTime: null as string | null,
  travelTimeResult: null as unknown,
  validationResult: null as OrderValidation | null,
  ...({} as Results),
};

export type BookingsState = typeof state;

const isSameFill = (one: ConfirmationFill, other: ConfirmationFill) =>
  (['email', 'booker_name', 'reference', 'staff_name', 'instructions'] as const).every(
    (field) => (one[field] ?? null) === (other[field] ?? null),
  );

/**
 * Orders that are collected or unconfirmed. Like unsent forms, they are kept when the session
 * expires: otherwise they would be lost, or placed twice.
 */
export const keepOnSignOut = [
  'localBookings',
  'unconfirmedOrders',
  'highestId',
  'orderedBy',
  'orderedFrom',
] as const;

/** Forgets the kept orders if another user has signed in, or the tenant was changed. */
const keepOrdersOf = (
  bookings: BookingsState,
  owner: 'orderedBy' | 'orderedFrom',
  id: Id,
): void => {
  if (bookings[owner] === id) return;
  const { localBookings, unconfirmedOrders, highestId } = state;
  Object.assign(bookings, { localBookings, unconfirmedOrders, highestId, [owner]: id });
};

export const reducers: Reducers<BookingsState> = {
  BOOKING_RESET: resetState<BookingsState>(
    { ...state, myBookings: { emergency: [], normal: [] } },
    keepOnSignOut,
  ),
  USER_SET_USER_DETAILS: (bookings, { userDetails }) =>
    keepOrdersOf(bookings, 'orderedBy', userDetails.id),
  USER_SET_TENANT: (bookings, { payload: tenant }) =>
    keepOrdersOf(bookings, 'orderedFrom', tenant.id),

  BOOKING_SET_LOADING: set('loading'),
  BOOKING_SET_IS_FETCHING: set('isFetching'),
  BOOKING_SET_IS_POTENTIAL_LOADING: set('isPotentialLoading'),
  BOOKING_SET_IS_POTENTIAL_FETCHING: set('isPotentialFetching'),
  BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT: set('isFetchingBookingsToReport'),
  BOOKING_SET_IS_FETCHING_NEED_FEEDBACK: set('isFetchingNeedFeedback'),
  BOOKING_SET_IS_FETCHING_HISTORY: set('isFetchingHistory'),
  BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS: set('isFetchingMissedBookings'),
  BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS: set('isFetchingPlannedBookings'),
  CONVEY_BOOKING_SET_LOADING: set('isConveyBookingLoading'),

  BOOKING_SET_IS_SUCCESS: set('isSuccess'),
  BOOKING_SET_IS_WARNING: set('isWarning'),
  BOOKING_SET_IS_FAIL: set('isFail'),
  BOOKING_SET_MESSAGE: set('message', 'message'),
  BOOKING_SET_ACTION_TYPE: set('actionType', 'actionType'),

  /** Clear the list: rows of the previous filter must not stay if the next request fails. */
  USER_SET_BOOKING_USER_VIEW_PREFERENCE: (bookings) => {
    bookings.myBookings = state.myBookings;
    bookings.myEmergencyBookings = [];
    bookings.historyBookings = state.historyBookings;
  },

  BOOKING_SET_MY_BOOKINGS: set('myBookings', 'bookings'),
  BOOKING_SET_MY_EMERGENCY_BOOKINGS: set('myEmergencyBookings', 'bookings'),
  BOOKING_SET_ALL_MY_BOOKINGS: set('allMyBookings', 'bookings'),
  UPDATE_CALENDER_EVENTS: (state, { payload }) => {
    state.allMyBookings = state.allMyBookings?.filter(({ id }) => id !== payload.id) ?? null;
  },
  BOOKING_SET_POTENTIAL_BOOKINGS: (state, { bookings }) => {
    state.potentialBookings = split(bookings);
  },
  BOOKING_SET_MISSED_BOOKING: set('missedBookings', 'bookings'),
  BOOKING_SET_HISTORY_BOOKINGS: set('historyBookings', 'bookings'),
  BOOKING_SET_PLANNED_BOOKINGS: set('plannedBookings', 'bookings'),
  BOOKING_SET_BOOKINGS_TO_REPORT: set('bookingsToReport', 'bookings'),
  BOOKING_SET_NEED_FEEDBACK: set('needFeedback', 'bookings'),
  BOOKING_SET_CALENDAR_NATIVE_EVENTS: set('calendarNativeEvents'),
  BOOKING_SET_MY_BOOKING_FILTER: set('myBookingFilter'),
  ADD_LOCAL_BOOKING: set('localBookings'),

  BOOKING_SET_BOOKING: set('booking', 'booking'),
  SET_BOOKING_DETAILS: set('bookingDetails'),
  CURRENT_SELECTED_BOOKING: set('currentSelectedBooking'),
  SET_BOOKINGS_CONFLICT_WITH_BOOKING: set('conflictedBookings'),
  SET_BOOKING_LCR: set('lateCanelationRules'),
  CONVEY_SET_OPEN_NEXT_SHEET: set('showConveyNextSheet'),

  BOOKING_SET_VALIDATION_RESULT: set('validationResult', 'result'),
  BOOKING_SET_UNCONFIRMED_ORDERS: set('unconfirmedOrders', 'result'),
  BOOKING_SET_HIGHEST_ID: set('highestId', 'result'),
  BOOKING_SET_CREATE_BOOKING_RESULT: set('createBookingResult', 'result'),
  SET_TEXT_BOOKING_COST_ESTIMATION: set('costEstimation'),
  BOOKING_SET_EMAILS_CONFIRMATION: (state, { payload }) => {
    const known = state.emailsConfirmation;
    state.emailsConfirmation = [
      ...known,
      ...payload.filter((fill) => !known.some((earlier) => isSameFill(earlier, fill))),
    ];
  },

  BOOKING_SET_SESSION_TIME: set('sessionTime', 'sessionTime'),
  BOOKING_SET_TRAVEL_TIME: set('travelTimeResult', 'travelTime'),
  BOOKING_SET_COSTING_FILE: set('costingFile', 'costingFile'),
  BOOKING_SET_COSTING_FILE_DATA: set('costingFilePath', 'costingFilePath'),
  BOOKING_SET_EXPENSES: (state, { payload, bookingId = null }) => {
    state.expenses = payload;
    state.expensesOf = bookingId;
  },
  BOOKING_SET_SHOW_FEEDBACK: set('showFeedback', 'showFeedback'),
  BOOKING_SET_JITSI_URL: set('jitsiURL'),
};
