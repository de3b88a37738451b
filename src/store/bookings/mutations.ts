import { type Mutations, set } from '../kit';
import type { ConfirmationFill } from './records';
import { split } from './split';
import { ownState, type BookingsState } from './state';

const isSame = (one: ConfirmationFill, other: ConfirmationFill) =>
  (['email', 'booker_name', 'reference', 'staff_name', 'instructions'] as const).every(
    (field) => (one[field] ?? null) === (other[field] ?? null),
  );

export const mutations: Mutations<BookingsState> = {
  BOOKING_RESET: (state) => void Object.assign(state, ownState()),

  BOOKING_SET_LOADING: set('loading'),
  BOOKING_SET_IS_FETCHING: set('isFetching'),
  BOOKING_SET_IS_POTENTIAL_LOADING: set('isPotentialLoading'),
  BOOKING_SET_IS_POTENTIAL_FETCHING: set('isPotentialFetching'),
  BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT: set('isFetchingBookingsToReport'),
  BOOKING_SET_IS_FETCHING_NEED_FEEDBACK: set('isFetchingNeedFeedback'),
  BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS: set('isFetchingPlannedBookings'),
  CONVEY_BOOKING_SET_LOADING: set('isConveyBookingLoading'),

  BOOKING_SET_IS_SUCCESS: set('isSuccess'),
  BOOKING_SET_IS_WARNING: set('isWarning'),
  BOOKING_SET_IS_FAIL: set('isFail'),
  BOOKING_SET_MESSAGE: set('message', 'message'),
  BOOKING_SET_ACTION_TYPE: set('actionType', 'actionType'),

  BOOKING_SET_MY_BOOKINGS: set('myBookings', 'bookings'),
  BOOKING_SET_MY_EMERGENCY_BOOKINGS: set('myEmergencyBookings', 'bookings'),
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
  BOOKING_SET_UNANSWERED_ORDERS: set('unansweredOrders', 'result'),
  BOOKING_SET_CREATE_BOOKING_RESULT: set('createBookingResult', 'result'),
  SET_TEXT_BOOKING_COST_ESTIMATION: set('costEstimation'),
  BOOKING_SET_EMAILS_CONFIRMATION: (state, { payload }) => {
    const held = state.emailsConfirmation;
    state.emailsConfirmation = [
      ...held,
      ...payload.filter((fill) => !held.some((earlier) => isSame(earlier, fill))),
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
