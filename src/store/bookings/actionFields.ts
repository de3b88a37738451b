import type { Id } from '@/core/http/endpoints';
import type { SceneKey } from '@/core/sceneKeys';
import type {
  Acceptance,
  AdvanceBooking,
  BookingChange,
  BookingOrder,
  Cancellation,
  CancelAndConvey,
  CombinedReport,
  ConveyEnd,
  ConveyOrder,
  ConveyStart,
  CostingRequest,
  ExpenseAttachmentRemoval,
  ExpenseAttachments,
  ExpenseChange,
  ExpenseReport,
  ListOptions,
  MultipleOrder,
  OrderDraft,
  OrderRequest,
  OrderValidation,
  PlannedRejection,
  PriceDecision,
  PricePreview,
  PriceRequest,
  SeenBooking,
  SessionEnd,
  SessionTimeReport,
  TranslationSubmission,
  TravelReport,
  UnconfirmedOrder,
  WordCountRequest,
} from './forms';
import type {
  Booking,
  BookingHistory,
  ConfirmationFill,
  Expense,
  LateCancellationRules,
  MyBookings,
} from './records';
import type { BookingsState } from './state';

type WithId = { id: Id };

/**
 * The fields of each action. The types of action creators, sagas, reducers and `put` come from this
 * table.
 */
declare module '@/core/appStore' {
  interface RootState {
    bookings: BookingsState;
  }
  interface ActionFields {
    BOOKING_GET_MY_BOOKING: { payload?: ListOptions };
    /** `payload`: the bookings, if they are already loaded. Otherwise, they are fetched. */
    BOOKING_GET_ALL_MY_BOOKINGS: { payload?: Booking[] };
    BOOKING_UPDATE_MY_BOOKING: {
      payload: Pick<Booking, 'id' | 'is_immediate' | 'status' | 'status_id' | 'updated_at'>;
    };
    BOOKING_GET_BOOKING_HISTORY: { payload?: ListOptions };
    BOOKING_SET_MY_BOOKING_FILTER: { payload: Record<string, any> | null };

    GET_BOOKING_BY_ID: { payload: WithId & { route?: SceneKey } };
    GET_BOOKING_DETAILS_BY_ID: { payload: WithId };
    GET_BOOKING_DETAILS_BY_ID_NO_LOADING: { payload: WithId };
    CURRENT_SELECTED_BOOKING: { payload: Booking | null };
    GET_BOOKING_LCR: { payload: Id };
    SET_BOOKING_LCR: { payload: LateCancellationRules | null };
    BOOKING_SET_JITSI_URL: { payload: string };

    BOOKING_VALIDATE_BOOKING: { payload: OrderDraft; advanceBooking?: AdvanceBooking };
    BOOKING_VALIDATE_RECURRING_BOOKING: { payload: OrderDraft };
    BOOKING_CREATE_BOOKING: { payload: OrderRequest; isCollegue?: boolean };
    BOOKING_CREATE_RECURRING_BOOKING: { payload: OrderRequest };
    BOOKING_CREATE_MULTIPLE_BOOKING: { payload: MultipleOrder; cb?: () => void };
    ADD_LOCAL_BOOKING: { payload: BookingOrder[] };
    BOOKING_VALIDATE_EDIT_BOOKING: { payload: BookingChange; bookingStatus: Booking['status_id'] };
    BOOKING_UPDATE_BOOKING: { payload: BookingChange };
    BOOKING_UPDATE_PHYSICAL_VIDEO: { payload: Booking };
    STORE_BOOKING_ATTEMPT: { payload: BookingOrder };
    BOOKING_SET_EMAILS_CONFIRMATION: { payload: ConfirmationFill[] };

    GET_BOOKINGS_CONFLICT_WITH_BOOKING: { payload: Acceptance };
    BOOKING_ACCEPT_BOOKING: { payload: Acceptance };
    BOOKING_RESERVE_BOOKING: { payload: SeenBooking };
    BOOKING_UNRESERVE_BOOKING: { payload: SeenBooking };
    BOOKING_REJECT_BOOKING: { payload: SeenBooking };
    BOOKING_REJECT_PLANNED_BOOKING: { payload: PlannedRejection };
    BOOKING_CANCEL_BOOKING: { payload: Cancellation };

    BOOKING_SESSION_TIME: { payload: Booking };
    BOOKING_END_SESSION: { payload: SessionEnd };
    BOOKING_ACCEPT_SESSION_TIME: { payload: Booking };
    BOOKING_UPDATE_SESSION_TIME: { payload: SessionTimeReport & { booking: Booking } };
    BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: { payload: CombinedReport; cb?: () => void };
    BOOKING_CUSTOMER_ESCAPED: { payload: Booking };
    BOOKING_TRANSLATOR_ESCAPED: { payload: Booking };
    BOOKING_CHECK_TRAVEL_TIME: { payload: unknown };
    BOOKING_SEND_TRAVEL_TIME: { payload: TravelReport };
    BOOKING_EDIT_TRAVEL_TIME: { payload: TravelReport };
    BOOKING_GET_COSTING: { payload: CostingRequest };
    BOOKING_DOWNLOAD_COSTING_FILE: { payload: Booking };
    /**
     * `isReload`: the app reloads the expenses by itself, for example after a change was saved. If
     * that fails, no message is shown.
     */
    BOOKING_GET_EXPENSES: { payload: Id; isReload?: boolean };
    BOOKING_GET_SINGLE_EXPENSE: { payload: unknown };
    BOOKING_ADD_EXPENSE: { payload: ExpenseReport };
    BOOKING_EDIT_SINGLE_EXPENSE: { payload: ExpenseChange };
    BOOKING_ADD_EXPENSE_ATTACHMENT: { payload: ExpenseAttachments };
    BOOKING_DELETE_EXPENSE_ATTACHMENT: { payload: ExpenseAttachmentRemoval };

    BOOKING_START_CONVEY: { payload: ConveyStart };
    BOOKING_END_CONVEY: { payload: ConveyEnd };
    CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING: { payload: CancelAndConvey };
    CONVEY_SET_OPEN_NEXT_SHEET: { payload: boolean };
    BOOKING_ACCEPT_PRICE_TEXT_BOOKING: { payload: PriceDecision };
    BOOKING_REJECT_PRICE_TEXT_BOOKING: { payload: PriceDecision };
    BOOKING_SUBMIT_FILES_TEXT_BOOKING: { payload: TranslationSubmission };
    REQUEST_RESUBMIT_FILE: { payload: Id; bookingId: Id };
    GET_WORD_COUNT: { payload: WordCountRequest };
    GET_TEXT_BOOKING_INVOICE_PREVIEW: { payload: PriceRequest };
    SET_TEXT_BOOKING_COST_ESTIMATION: { payload: PricePreview[] };

    BOOKING_CREATE_TEXT_BOOKING: { payload: OrderRequest };
    BOOKING_CREATE_CONVEYING_BOOKING: { payload: OrderRequest };
    CONVEY_BOOKING_CANCEL_BOOKING: {
      payload: CancelAndConvey['currentBooking'];
      newBooking: ConveyOrder;
    };
    CONVEY_BOOKING_CREATE_BOOKING: { payload: ConveyOrder };

    BOOKING_SET_LOADING: { payload: boolean };
    BOOKING_SET_IS_FETCHING: { payload: boolean };
    BOOKING_SET_IS_POTENTIAL_LOADING: { payload: boolean };
    BOOKING_SET_IS_POTENTIAL_FETCHING: { payload: boolean };
    BOOKING_SET_IS_FETCHING_BOOKINGS_TO_REPORT: { payload: boolean };
    BOOKING_SET_IS_FETCHING_NEED_FEEDBACK: { payload: boolean };
    BOOKING_SET_IS_FETCHING_HISTORY: { payload: boolean };
    BOOKING_SET_IS_FETCHING_MISSED_BOOKINGS: { payload: boolean };
    BOOKING_SET_IS_FETCHING_PLANNED_BOOKINGS: { payload: boolean };
    CONVEY_BOOKING_SET_LOADING: { payload: boolean };

    BOOKING_SET_MY_BOOKINGS: { bookings: MyBookings };
    BOOKING_SET_MY_EMERGENCY_BOOKINGS: { bookings: Booking[] };
    BOOKING_SET_ALL_MY_BOOKINGS: { bookings: Booking[] };
    BOOKING_SET_POTENTIAL_BOOKINGS: { bookings: Booking[] };
    BOOKING_SET_MISSED_BOOKING: { bookings: Booking[] };
    BOOKING_SET_HISTORY_BOOKINGS: { bookings: BookingHistory };
    BOOKING_SET_PLANNED_BOOKINGS: { bookings: Booking[] };
    BOOKING_SET_BOOKINGS_TO_REPORT: { bookings: Booking[] };
    BOOKING_SET_NEED_FEEDBACK: { bookings: Booking[] };
    SET_BOOKING_DETAILS: { payload: Booking | null };
    BOOKING_SET_EXPENSES: { payload: Expense[]; bookingId?: Id };
    BOOKING_SET_UNCONFIRMED_ORDERS: { result: UnconfirmedOrder[] };
    BOOKING_SET_HIGHEST_ID: { result: number };
    BOOKING_SET_CREATE_BOOKING_RESULT: { result: BookingOrder | null };

    BOOKING_SET_BOOKING: { booking: Booking | null };
    BOOKING_SET_CALENDAR_NATIVE_EVENTS: { payload: unknown[] };
    SET_BOOKINGS_CONFLICT_WITH_BOOKING: { payload: Booking[] | null };
    BOOKING_SET_VALIDATION_RESULT: { result: OrderValidation | null };
    BOOKING_SET_SESSION_TIME: { sessionTime: string | null };
    BOOKING_SET_TRAVEL_TIME: { travelTime: unknown };
    BOOKING_SET_COSTING_FILE: { costingFile: unknown };
    BOOKING_SET_COSTING_FILE_DATA: { costingFilePath: string };
    BOOKING_SET_SHOW_FEEDBACK: { showFeedback: boolean };
    BOOKING_SET_IS_SUCCESS: { payload: boolean };
    BOOKING_SET_IS_WARNING: { payload: boolean };
    BOOKING_SET_IS_FAIL: { payload: boolean };
    BOOKING_SET_MESSAGE: { message: string };
    BOOKING_SET_ACTION_TYPE: { actionType: string };
  }
}
