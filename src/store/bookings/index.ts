import type { Action } from '@/core/appStore';
import { carrying, defineModule, plain } from '../kit';
import type {
  AdvanceBooking,
  BookingChange,
  CombinedReport,
  MultipleOrder,
  OrderDraft,
  OrderForm,
} from './forms';
import type { Booking } from './records';
import { mutations, state } from './state';
import { sagas } from './workers';

const actions = {
  reset: plain('BOOKING_RESET'),
  setLoading: carrying('BOOKING_SET_LOADING'),

  // lists
  getMyBooking: carrying('BOOKING_GET_MY_BOOKING'),
  getLocalMyBooking: plain('BOOKING_GET_LOCAL_MY_BOOKING'),
  updateMyBooking: carrying('BOOKING_UPDATE_MY_BOOKING'),
  getPotentialBooking: plain('BOOKING_GET_POTENTIAL_BOOKING'),
  getLocalPotentialBooking: plain('BOOKING_GET_LOCAL_POTENTIAL_BOOKING'),
  getMissedBooking: plain('BOOKING_GET_MISSED_BOOKING'),
  getPlannedBookings: plain('BOOKING_GET_PLANNED_BOOKINGS'),
  getLocalPlannedBookings: plain('BOOKING_GET_LOCAL_PLANNED_BOOKING'),
  getHistory: carrying('BOOKING_GET_BOOKING_HISTORY'),
  getLocalHistory: plain('BOOKING_GET_LOCAL_BOOKING_HISTORY'),
  getBookingsToReport: plain('BOOKING_GET_BOOKINGS_TO_REPORT'),
  getLocalBookingsToReport: plain('BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT'),
  getNeedFeedback: plain('BOOKING_GET_NEED_FEEDBACK'),
  getLastSession: plain('BOOKING_GET_LAST_SESSION'),
  setMyBookingFilter: carrying('BOOKING_SET_MY_BOOKING_FILTER'),

  // a single booking
  /** Opens it in the scene of that key, or else in its details. */
  getBookingById: carrying('GET_BOOKING_BY_ID'),
  getBookingDetailsById: carrying('GET_BOOKING_DETAILS_BY_ID'),
  getBookingDetailsByIdWithoutLoading: carrying('GET_BOOKING_DETAILS_BY_ID_NO_LOADING'),
  setCurrentSelectedBooking: carrying('CURRENT_SELECTED_BOOKING'),
  getBookingLcr: carrying('GET_BOOKING_LCR'),
  setBokingLcr: carrying('SET_BOOKING_LCR'),
  setJitsiURL: carrying('BOOKING_SET_JITSI_URL'),

  // orders and their changes
  validateBooking: (
    payload: OrderDraft,
    advanceBooking?: AdvanceBooking,
  ): Action<'BOOKING_VALIDATE_BOOKING'> => ({
    type: 'BOOKING_VALIDATE_BOOKING',
    payload,
    advanceBooking,
  }),
  validateRecurringBooking: carrying('BOOKING_VALIDATE_RECURRING_BOOKING'),
  createBooking: (payload: OrderForm, isCollegue?: boolean): Action<'BOOKING_CREATE_BOOKING'> => ({
    type: 'BOOKING_CREATE_BOOKING',
    payload,
    isCollegue,
  }),
  createRecurringBooking: carrying('BOOKING_CREATE_RECURRING_BOOKING'),
  createMultipleBooking: (
    payload: MultipleOrder,
    cb?: () => void,
  ): Action<'BOOKING_CREATE_MULTIPLE_BOOKING'> => ({
    type: 'BOOKING_CREATE_MULTIPLE_BOOKING',
    payload,
    cb,
  }),
  addLocalBooking: carrying('ADD_LOCAL_BOOKING'),
  validateEditBooking: (
    payload: BookingChange,
    bookingStatus: Booking['status_id'],
  ): Action<'BOOKING_VALIDATE_EDIT_BOOKING'> => ({
    type: 'BOOKING_VALIDATE_EDIT_BOOKING',
    payload,
    bookingStatus,
  }),
  updateBooking: carrying('BOOKING_UPDATE_BOOKING'),
  updatePhysicalVideo: carrying('BOOKING_UPDATE_PHYSICAL_VIDEO'),
  storeBookingAttempt: carrying('STORE_BOOKING_ATTEMPT'),
  getEmailsConfirmation: plain('BOOKING_GET_EMAILS_CONFIRMATION'),
  setEmailsConfirmation: carrying('BOOKING_SET_EMAILS_CONFIRMATION'),

  // decisions
  acceptIfFree: carrying('GET_BOOKINGS_CONFLICT_WITH_BOOKING'),
  acceptBooking: carrying('BOOKING_ACCEPT_BOOKING'),
  reserveBooking: carrying('BOOKING_RESERVE_BOOKING'),
  unReserveBooking: carrying('BOOKING_UNRESERVE_BOOKING'),
  rejectBooking: carrying('BOOKING_REJECT_BOOKING'),
  rejectPlannedBooking: carrying('BOOKING_REJECT_PLANNED_BOOKING'),
  cancelBooking: carrying('BOOKING_CANCEL_BOOKING'),

  // what is told afterwards
  getSessionTime: carrying('BOOKING_SESSION_TIME'),
  endSession: carrying('BOOKING_END_SESSION'),
  acceptSessionTime: carrying('BOOKING_ACCEPT_SESSION_TIME'),
  updateSessionTime: carrying('BOOKING_UPDATE_SESSION_TIME'),
  saveSessionAndTravelTime: (
    payload: CombinedReport,
    cb?: () => void,
  ): Action<'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME'> => ({
    type: 'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME',
    payload,
    cb,
  }),
  customerEscaped: carrying('BOOKING_CUSTOMER_ESCAPED'),
  translatorEscaped: carrying('BOOKING_TRANSLATOR_ESCAPED'),
  checkTravelTime: carrying('BOOKING_CHECK_TRAVEL_TIME'),
  sendTravelTime: carrying('BOOKING_SEND_TRAVEL_TIME'),
  editTravelTime: carrying('BOOKING_EDIT_TRAVEL_TIME'),
  getCosting: carrying('BOOKING_GET_COSTING'),
  downloadCostingFile: carrying('BOOKING_DOWNLOAD_COSTING_FILE'),
  getExpenses: carrying('BOOKING_GET_EXPENSES'),
  getSingleExpense: carrying('BOOKING_GET_SINGLE_EXPENSE'),
  addExpense: carrying('BOOKING_ADD_EXPENSE'),
  editSingleExpense: carrying('BOOKING_EDIT_SINGLE_EXPENSE'),
  addExpenseAttachment: carrying('BOOKING_ADD_EXPENSE_ATTACHMENT'),
  deleteExpenseAttachment: carrying('BOOKING_DELETE_EXPENSE_ATTACHMENT'),

  // conveyed messages and translated texts
  startConvey: carrying('BOOKING_START_CONVEY'),
  endConvey: carrying('BOOKING_END_CONVEY'),
  cancelBookingAndCreateConvey: carrying('CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING'),
  setShowSuccessSheet: carrying('CONVEY_SET_OPEN_NEXT_SHEET'),
  acceptPrice: carrying('BOOKING_ACCEPT_PRICE_TEXT_BOOKING'),
  rejectPrice: carrying('BOOKING_REJECT_PRICE_TEXT_BOOKING'),
  submitFiles: carrying('BOOKING_SUBMIT_FILES_TEXT_BOOKING'),
  requestResubmitFiles: carrying('REQUEST_RESUBMIT_FILE'),
  getWordCount: carrying('GET_WORD_COUNT'),
  getTextBookingInvoicePreview: carrying('GET_TEXT_BOOKING_INVOICE_PREVIEW'),
  setTextBookingCostEstimation: carrying('SET_TEXT_BOOKING_COST_ESTIMATION'),
};

export const bookings = defineModule({ name: 'bookings', state, actions, mutations, sagas });
