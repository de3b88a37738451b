import type { Action } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { payloadAction, defineModule, plainAction } from '../kit';
import type {
  AdvanceBooking,
  BookingChange,
  CombinedReport,
  MultipleOrder,
  OrderDraft,
  OrderRequest,
} from './forms';
import type { Booking } from './records';
import { keepOnSignOut, reducers, state } from './state';
import { sagas } from './sagas';

const actions = {
  reset: plainAction('BOOKING_RESET'),
  setLoading: payloadAction('BOOKING_SET_LOADING'),

  getMyBooking: payloadAction('BOOKING_GET_MY_BOOKING'),
  getLocalMyBooking: plainAction('BOOKING_GET_LOCAL_MY_BOOKING'),
  updateMyBooking: payloadAction('BOOKING_UPDATE_MY_BOOKING'),
  getPotentialBooking: plainAction('BOOKING_GET_POTENTIAL_BOOKING'),
  getLocalPotentialBooking: plainAction('BOOKING_GET_LOCAL_POTENTIAL_BOOKING'),
  getMissedBooking: plainAction('BOOKING_GET_MISSED_BOOKING'),
  getPlannedBookings: plainAction('BOOKING_GET_PLANNED_BOOKINGS'),
  getLocalPlannedBookings: plainAction('BOOKING_GET_LOCAL_PLANNED_BOOKING'),
  getHistory: payloadAction('BOOKING_GET_BOOKING_HISTORY'),
  getLocalHistory: plainAction('BOOKING_GET_LOCAL_BOOKING_HISTORY'),
  getBookingsToReport: plainAction('BOOKING_GET_BOOKINGS_TO_REPORT'),
  getLocalBookingsToReport: plainAction('BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT'),
  getNeedFeedback: plainAction('BOOKING_GET_NEED_FEEDBACK'),
  getLastSession: plainAction('BOOKING_GET_LAST_SESSION'),
  setMyBookingFilter: payloadAction('BOOKING_SET_MY_BOOKING_FILTER'),

  /** Loads a booking, and opens it in the scene `route`. By default, its details open. */
  getBookingById: payloadAction('GET_BOOKING_BY_ID'),
  getBookingDetailsById: payloadAction('GET_BOOKING_DETAILS_BY_ID'),
  getBookingDetailsByIdWithoutLoading: payloadAction('GET_BOOKING_DETAILS_BY_ID_NO_LOADING'),
  setCurrentSelectedBooking: payloadAction('CURRENT_SELECTED_BOOKING'),
  /** Loads the late-cancellation rules of a booking. */
  getBookingLcr: payloadAction('GET_BOOKING_LCR'),
  setBokingLcr: payloadAction('SET_BOOKING_LCR'),
  setJitsiURL: payloadAction('BOOKING_SET_JITSI_URL'),

  validateBooking: (
    payload: OrderDraft,
    advanceBooking?: AdvanceBooking,
  ): Action<'BOOKING_VALIDATE_BOOKING'> => ({
    type: 'BOOKING_VALIDATE_BOOKING',
    payload,
    advanceBooking,
  }),
  validateRecurringBooking: payloadAction('BOOKING_VALIDATE_RECURRING_BOOKING'),
  createBooking: (
    payload: OrderRequest,
    isCollegue?: boolean,
  ): Action<'BOOKING_CREATE_BOOKING'> => ({
    type: 'BOOKING_CREATE_BOOKING',
    payload,
    isCollegue,
  }),
  createRecurringBooking: payloadAction('BOOKING_CREATE_RECURRING_BOOKING'),
  createMultipleBooking: (
    payload: MultipleOrder,
    cb?: () => void,
  ): Action<'BOOKING_CREATE_MULTIPLE_BOOKING'> => ({
    type: 'BOOKING_CREATE_MULTIPLE_BOOKING',
    payload,
    cb,
  }),
  /** Replaces the list of orders that the customer has collected, to place them together. */
  addLocalBooking: payloadAction('ADD_LOCAL_BOOKING'),
  validateEditBooking: (
    payload: BookingChange,
    bookingStatus: Booking['status_id'],
  ): Action<'BOOKING_VALIDATE_EDIT_BOOKING'> => ({
    type: 'BOOKING_VALIDATE_EDIT_BOOKING',
    payload,
    bookingStatus,
  }),
  updateBooking: payloadAction('BOOKING_UPDATE_BOOKING'),
  updatePhysicalVideo: payloadAction('BOOKING_UPDATE_PHYSICAL_VIDEO'),
  storeBookingAttempt: payloadAction('STORE_BOOKING_ATTEMPT'),
  getEmailsConfirmation: plainAction('BOOKING_GET_EMAILS_CONFIRMATION'),
  setEmailsConfirmation: payloadAction('BOOKING_SET_EMAILS_CONFIRMATION'),

  /**
   * Accepts an offer. If it conflicts with other jobs of the interpreter, asks whether to withdraw
   * from them.
   */
  getBookingsConflictWithBooking: payloadAction('GET_BOOKINGS_CONFLICT_WITH_BOOKING'),
  acceptBooking: payloadAction('BOOKING_ACCEPT_BOOKING'),
  reserveBooking: payloadAction('BOOKING_RESERVE_BOOKING'),
  unReserveBooking: payloadAction('BOOKING_UNRESERVE_BOOKING'),
  rejectBooking: payloadAction('BOOKING_REJECT_BOOKING'),
  rejectPlannedBooking: payloadAction('BOOKING_REJECT_PLANNED_BOOKING'),
  cancelBooking: payloadAction('BOOKING_CANCEL_BOOKING'),

  /**
   * Ends a session. If it took clearly longer than booked, or its length is unknown, asks for the
   * length first.
   */
  getSessionTime: payloadAction('BOOKING_SESSION_TIME'),
  endSession: payloadAction('BOOKING_END_SESSION'),
  acceptSessionTime: payloadAction('BOOKING_ACCEPT_SESSION_TIME'),
  updateSessionTime: payloadAction('BOOKING_UPDATE_SESSION_TIME'),
  saveSessionAndTravelTime: (
    payload: CombinedReport,
    cb?: () => void,
  ): Action<'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME'> => ({
    type: 'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME',
    payload,
    cb,
  }),
  /** Reports that the customer didn't come, or didn't need the interpreter. */
  customerEscaped: payloadAction('BOOKING_CUSTOMER_ESCAPED'),
  /** Reports that the interpreter didn't come, or didn't answer the call. */
  translatorEscaped: payloadAction('BOOKING_TRANSLATOR_ESCAPED'),
  checkTravelTime: payloadAction('BOOKING_CHECK_TRAVEL_TIME'),
  sendTravelTime: payloadAction('BOOKING_SEND_TRAVEL_TIME'),
  editTravelTime: payloadAction('BOOKING_EDIT_TRAVEL_TIME'),
  getCosting: payloadAction('BOOKING_GET_COSTING'),
  downloadCostingFile: payloadAction('BOOKING_DOWNLOAD_COSTING_FILE'),
  getExpenses: payloadAction('BOOKING_GET_EXPENSES'),
  getSingleExpense: payloadAction('BOOKING_GET_SINGLE_EXPENSE'),
  addExpense: payloadAction('BOOKING_ADD_EXPENSE'),
  editSingleExpense: payloadAction('BOOKING_EDIT_SINGLE_EXPENSE'),
  addExpenseAttachment: payloadAction('BOOKING_ADD_EXPENSE_ATTACHMENT'),
  deleteExpenseAttachment: payloadAction('BOOKING_DELETE_EXPENSE_ATTACHMENT'),

  startConvey: payloadAction('BOOKING_START_CONVEY'),
  endConvey: payloadAction('BOOKING_END_CONVEY'),
  cancelBookingAndCreateConvey: payloadAction('CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING'),
  setShowSuccessSheet: payloadAction('CONVEY_SET_OPEN_NEXT_SHEET'),
  acceptPrice: payloadAction('BOOKING_ACCEPT_PRICE_TEXT_BOOKING'),
  rejectPrice: payloadAction('BOOKING_REJECT_PRICE_TEXT_BOOKING'),
  submitFiles: payloadAction('BOOKING_SUBMIT_FILES_TEXT_BOOKING'),
  requestResubmitFiles: (translationId: Id, bookingId: Id): Action<'REQUEST_RESUBMIT_FILE'> => ({
    type: 'REQUEST_RESUBMIT_FILE',
    payload: translationId,
    bookingId,
  }),
  getWordCount: payloadAction('GET_WORD_COUNT'),
  getTextBookingInvoicePreview: payloadAction('GET_TEXT_BOOKING_INVOICE_PREVIEW'),
  setTextBookingCostEstimation: payloadAction('SET_TEXT_BOOKING_COST_ESTIMATION'),
};

export const bookings = defineModule({
  name: 'bookings',
  state,
  actions,
  reducers,
  keepOnSignOut,
  sagas,
});
