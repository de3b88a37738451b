import type { Id } from '@/core/http/endpoints';
import type { SceneKey } from '@/core/sceneKeys';
import { carrying, plain } from '../kit/shapes';
import type {
  Acceptance,
  AdvanceBooking,
  BookingChange,
  BookingOrder,
  Cancellation,
  CancelAndConvey,
  CombinedReport,
  ConveyEnd,
  ConveyStart,
  CostingRequest,
  ExpenseAttachmentRemoval,
  ExpenseAttachments,
  ExpenseChange,
  ExpenseReport,
  ListOptions,
  MultipleOrder,
  OrderDraft,
  OrderForm,
  PlannedRejection,
  PriceDecision,
  PricePreview,
  PriceRequest,
  SessionEnd,
  SessionTimeReport,
  TranslationSubmission,
  TravelReport,
  WordCountRequest,
} from './forms';
import type { Booking, ConfirmationFill, LateCancellationRules } from './records';

type WithId = { id: Id };

export const actions = {
  reset: plain('BOOKING_RESET'),
  setLoading: carrying<boolean>('BOOKING_SET_LOADING'),

  // lists
  getMyBooking: carrying<ListOptions | void>('BOOKING_GET_MY_BOOKING'),
  getLocalMyBooking: plain('BOOKING_GET_LOCAL_MY_BOOKING'),
  updateMyBooking: carrying<
    Pick<Booking, 'id' | 'is_immediate' | 'status' | 'status_id' | 'updated_at'>
  >('BOOKING_UPDATE_MY_BOOKING'),
  getPotentialBooking: plain('BOOKING_GET_POTENTIAL_BOOKING'),
  getLocalPotentialBooking: plain('BOOKING_GET_LOCAL_POTENTIAL_BOOKING'),
  getMissedBooking: plain('BOOKING_GET_MISSED_BOOKING'),
  getPlannedBookings: plain('BOOKING_GET_PLANNED_BOOKINGS'),
  getLocalPlannedBookings: plain('BOOKING_GET_LOCAL_PLANNED_BOOKING'),
  getHistory: carrying<ListOptions | void>('BOOKING_GET_BOOKING_HISTORY'),
  getLocalHistory: plain('BOOKING_GET_LOCAL_BOOKING_HISTORY'),
  getBookingsToReport: plain('BOOKING_GET_BOOKINGS_TO_REPORT'),
  getLocalBookingsToReport: plain('BOOKING_GET_LOCAL_BOOKINGS_TO_REPORT'),
  getNeedFeedback: plain('BOOKING_GET_NEED_FEEDBACK'),
  getLastSession: plain('BOOKING_GET_LAST_SESSION'),
  setMyBookingFilter: carrying<Record<string, any> | null>('BOOKING_SET_MY_BOOKING_FILTER'),

  // a single booking
  /** Opens it in the scene of that key, or else in its details. */
  getBookingById: carrying<WithId & { route?: SceneKey }>('GET_BOOKING_BY_ID'),
  getBookingDetailsById: carrying<WithId>('GET_BOOKING_DETAILS_BY_ID'),
  getBookingDetailsByIdWithoutLoading: carrying<WithId>('GET_BOOKING_DETAILS_BY_ID_NO_LOADING'),
  setCurrentSelectedBooking: carrying<Booking | null>('CURRENT_SELECTED_BOOKING'),
  getBookingLcr: carrying<Id>('GET_BOOKING_LCR'),
  setBokingLcr: carrying<LateCancellationRules | null>('SET_BOOKING_LCR'),
  setJitsiURL: carrying<string>('BOOKING_SET_JITSI_URL'),

  // orders and their changes
  validateBooking: (payload: OrderDraft, advanceBooking?: AdvanceBooking) => ({
    type: 'BOOKING_VALIDATE_BOOKING' as const,
    payload,
    advanceBooking,
  }),
  validateRecurringBooking: carrying<OrderDraft>('BOOKING_VALIDATE_RECURRING_BOOKING'),
  createBooking: (payload: OrderForm, isCollegue?: boolean) => ({
    type: 'BOOKING_CREATE_BOOKING' as const,
    payload,
    isCollegue,
  }),
  createRecurringBooking: carrying<OrderForm>('BOOKING_CREATE_RECURRING_BOOKING'),
  createMultipleBooking: (payload: MultipleOrder, cb?: () => void) => ({
    type: 'BOOKING_CREATE_MULTIPLE_BOOKING' as const,
    payload,
    cb,
  }),
  addLocalBooking: carrying<BookingOrder[]>('ADD_LOCAL_BOOKING'),
  validateEditBooking: (payload: BookingChange, bookingStatus: Booking['status_id']) => ({
    type: 'BOOKING_VALIDATE_EDIT_BOOKING' as const,
    payload,
    bookingStatus,
  }),
  updateBooking: carrying<BookingChange>('BOOKING_UPDATE_BOOKING'),
  updatePhysicalVideo: carrying<Booking>('BOOKING_UPDATE_PHYSICAL_VIDEO'),
  storeBookingAttempt: carrying<BookingOrder>('STORE_BOOKING_ATTEMPT'),
  getEmailsConfirmation: plain('BOOKING_GET_EMAILS_CONFIRMATION'),
  setEmailsConfirmation: carrying<ConfirmationFill[]>('BOOKING_SET_EMAILS_CONFIRMATION'),

  // decisions
  getBookingsConflictWithBooking: carrying<Acceptance>('GET_BOOKINGS_CONFLICT_WITH_BOOKING'),
  acceptBooking: carrying<Acceptance>('BOOKING_ACCEPT_BOOKING'),
  reserveBooking: carrying<Booking>('BOOKING_RESERVE_BOOKING'),
  unReserveBooking: carrying<Booking>('BOOKING_UNRESERVE_BOOKING'),
  rejectBooking: carrying<Booking>('BOOKING_REJECT_BOOKING'),
  rejectPlannedBooking: carrying<PlannedRejection>('BOOKING_REJECT_PLANNED_BOOKING'),
  cancelBooking: carrying<Cancellation>('BOOKING_CANCEL_BOOKING'),

  // what is told afterwards
  getSessionTime: carrying<Booking>('BOOKING_SESSION_TIME'),
  endSession: carrying<SessionEnd>('BOOKING_END_SESSION'),
  acceptSessionTime: carrying<Booking>('BOOKING_ACCEPT_SESSION_TIME'),
  updateSessionTime: carrying<SessionTimeReport>('BOOKING_UPDATE_SESSION_TIME'),
  saveSessionAndTravelTime: (payload: CombinedReport, cb?: () => void) => ({
    type: 'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME' as const,
    payload,
    cb,
  }),
  customerEscaped: carrying<Booking>('BOOKING_CUSTOMER_ESCAPED'),
  translatorEscaped: carrying<Booking>('BOOKING_TRANSLATOR_ESCAPED'),
  checkTravelTime: carrying<unknown>('BOOKING_CHECK_TRAVEL_TIME'),
  sendTravelTime: carrying<TravelReport>('BOOKING_SEND_TRAVEL_TIME'),
  editTravelTime: carrying<TravelReport>('BOOKING_EDIT_TRAVEL_TIME'),
  getCosting: carrying<CostingRequest>('BOOKING_GET_COSTING'),
  downloadCostingFile: carrying<Booking>('BOOKING_DOWNLOAD_COSTING_FILE'),
  getExpenses: carrying<Id>('BOOKING_GET_EXPENSES'),
  getSingleExpense: carrying<unknown>('BOOKING_GET_SINGLE_EXPENSE'),
  addExpense: carrying<ExpenseReport>('BOOKING_ADD_EXPENSE'),
  editSingleExpense: carrying<ExpenseChange>('BOOKING_EDIT_SINGLE_EXPENSE'),
  addExpenseAttachment: carrying<ExpenseAttachments>('BOOKING_ADD_EXPENSE_ATTACHMENT'),
  deleteExpenseAttachment: carrying<ExpenseAttachmentRemoval>('BOOKING_DELETE_EXPENSE_ATTACHMENT'),

  // conveyed messages and translated texts
  startConvey: carrying<ConveyStart>('BOOKING_START_CONVEY'),
  endConvey: carrying<ConveyEnd>('BOOKING_END_CONVEY'),
  cancelBookingAndCreateConvey: carrying<CancelAndConvey>(
    'CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING',
  ),
  setShowSuccessSheet: carrying<boolean>('CONVEY_SET_OPEN_NEXT_SHEET'),
  acceptPrice: carrying<PriceDecision>('BOOKING_ACCEPT_PRICE_TEXT_BOOKING'),
  rejectPrice: carrying<PriceDecision>('BOOKING_REJECT_PRICE_TEXT_BOOKING'),
  submitFiles: carrying<TranslationSubmission>('BOOKING_SUBMIT_FILES_TEXT_BOOKING'),
  /** Takes the text translation's id. */
  requestResubmitFiles: carrying<Id>('REQUEST_RESUBMIT_FILE'),
  getWordCount: carrying<WordCountRequest>('GET_WORD_COUNT'),
  getTextBookingInvoicePreview: carrying<PriceRequest>('GET_TEXT_BOOKING_INVOICE_PREVIEW'),
  setTextBookingCostEstimation: carrying<PricePreview[]>('SET_TEXT_BOOKING_COST_ESTIMATION'),
};
