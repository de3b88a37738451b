import type { BookingTypeCode, TravelMode, VideoProvider } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { ParamsOf } from '@/core/sceneKeys';
import type {
  Booking,
  ConfirmationFill,
  Convey,
  CostEstimation,
  Expense,
  NotificationType,
  SalaryItem,
  StoredFile,
  TimeSlot,
} from './records';

// Data that screens pass to actions.

type ValueOf<Table> = Table[keyof Table];
type Flag = boolean | 0 | 1;
type Callback<Value = void> = (value: Value) => void;

export type ListOptions = {
  /** The number of the page to load, starting at 1. */
  page?: number;
  /** Loads the bookings of all colleagues instead of the customer's own. */
  isDepartmentBooking?: boolean;
};

/** The user's filter for the lists of bookings. */
export type BookingPreference = {
  /** The ids of the customers whose bookings are listed; 99 stands for the whole department. */
  customers: { value: number }[];
  /** The booking number that the user searches for. */
  bookingNumber: string | number | null;
  language: { id: Id }[];
  bookingTypes: BookingTypeCode[];
};

/**
 * A booking as the user saw it. Before their decision about it is sent, it is compared with the
 * server's current version.
 */
export type SeenBooking = Pick<Booking, 'id'> &
  Partial<Booking> & {
    /** The chosen start, if the customer offers several: "YYYY-MM-DD HH:mm". */
    time_slot?: string;
  };

export type Acceptance = SeenBooking & {
  /** The interpreter agrees to withdraw from their jobs that conflict with the offer. */
  withdraw_other_bookings?: boolean;
  /** These jobs as the interpreter saw them. Only the app uses them, to notice changes. */
  conflicts?: SeenBooking[] | null;
  /** The interpreter's id. Only sent together with `time_slot`. */
  translator_id?: Id;
};

export type Cancellation = SeenBooking & {
  /** The addresses that receive an e-mail about the cancellation. */
  emails?: string[];
};

export type PlannedRejection = { booking: Booking; onFinished?: Callback };

/** An uploaded file, in the format that the server expects in orders and messages. */
export type Attachment = {
  key?: string;
  uuid?: string;
  url?: string;
  extension: string;
  file_name: string;
  name: string;
  words_count?: number;
};

type TargetLanguage = { id: Id; name?: string; cost_estimation?: CostEstimation };

type Recurrence = {
  start_on_date?: string;
  end_on_date?: string;
  /** "daily", "weekly" or "monthly". */
  repeat_frequency?: string;
  repeat_period?: number | string;
  repeat_days?: string[];
  monthly_selection?: string;
  monthly_dates?: Id[] | false;
  excluded_recurring_dates?: string[];
  /** The dates of a series, as the validation has returned them. */
  recurring_dates?: unknown;
};

type TextToTranslate = {
  fromLanguage?: { id: Id; name?: string };
  /** The target languages of a translation. One booking is created for each. */
  toLanguages?: TargetLanguage[];
  to_languages?: Id[];
  language_pair_levels?: string[];
  selected_translator_qualification_level?: string;
  descriptions?: string | null;
  phone?: string;
  deliver_with?: string;
  is_asking_price?: Flag;
  is_auto_price_enabled?: boolean;
  is_express?: Flag;
  is_stamped?: Flag;
  is_confidential?: Flag;
  additional_text?: string | null;
  additional_text_words_count?: number | null;
  /** The documents to translate. Those with an `id` are already part of the booking. */
  text_translation_files?: (Partial<Attachment> & Partial<LocalFile> & { id?: number })[];
};

/** The fields of a new order, or of a changed booking. */
export type BookingOrder = {
  type: BookingTypeCode;
  from_language_id: Id;
  to_language_id?: Id;
  /**
   * The start of the booking: `date` is "YYYY-MM-DD", `time` is "HH:mm:ss", and `due` combines
   * both.
   */
  date?: string;
  time?: string;
  due?: string;
  duration?: number;
  is_immediate?: Flag;
  calculate_probability?: boolean;
  gender?: string;
  translator_levels?: Id[];
  specific_translators?: Id[];
  translator_trainings?: Id[];
  alternative_languages?: Id[];
  /** The codes of the countries whose dialects the customer prefers. */
  countries?: string[];
  countries_required?: Flag;
  startTime?: string | Date;
  endTime?: string | Date;
  dueDate?: string;
  time_slots?: TimeSlot[];

  /** The colleague for whom the customer orders. */
  customer_id?: Id;
  is_created_by_colleague?: boolean;

  notification_types?: NotificationType[];
  booker_name?: string;
  staff_name?: string;
  staff_phone?: string;
  reference?: string;
  lma?: string;
  additional_field?: string | null;
  additional_field_label?: string | null;
  client_phone?: string;
  address?: string;
  city?: string;
  instructions?: string;
  fallback_type?: BookingTypeCode;
  booking_specific_preference?: Record<string, unknown>;
  video_provider?: ValueOf<typeof VideoProvider>;
  video_provider_other?: string;
  video_url?: string;

  message?: string;
  /** Files that the user picked, or that were copied from another booking. */
  message_files?: (LocalFile | StoredFile)[];
  convey?: Convey;
  convey_files?: LocalFile[];
  /** The language with its name. The server expects the misspelt field name. */
  lanuage?: { id: Id; name: string };

  created_via?: string;
  accepted_via?: string;
  last_updated_by?: Id;
} & Recurrence &
  TextToTranslate;

export type WithoutFiles = Omit<BookingOrder, 'message_files' | 'convey_files'>;

/** An order whose files aren't uploaded yet. */
export type PickedOrder = BookingOrder | ConveyOrder;

/** An order whose response was lost: it may have been placed. */
export type UnconfirmedOrder = {
  order: PickedOrder;
  /**
   * The highest booking id before the order was sent, if known. Bookings from this order have
   * higher ids.
   */
  lastId: number | undefined;
};

/** An order in the format of the server, with uploaded files. */
export type SentOrder = WithoutFiles & {
  message_files?: (Attachment | StoredFile)[];
  convey_files?: (LocalFile | Attachment | StoredFile)[];
};

/** An order for a message instead of a meeting. It keeps the meeting's files. */
export type ConveyOrder = WithoutFiles & {
  message_files?: (LocalFile | StoredFile)[];
  convey_files?: (LocalFile | StoredFile)[];
};

/** Called when the attempt to place an order has ended; true if the order was placed. */
type Ending = { onFinish?: Callback<boolean> };

export type OrderForm = BookingOrder & Ending;

/** Files to add to a booking: either picked on the device, or already uploaded. */
export type NewFiles = (LocalFile | Attachment)[];

/** All fields of a changed booking: the server has no partial updates. */
export type ChangedOrder = WithoutFiles & { id: number; message_files: NewFiles };

/**
 * Removes a document from a translation. `booking_id` is the id of the translation, not of the
 * booking.
 */
export type DocumentRemoval = { booking_id: Id; file_id: Id };

/** The fields of an edit form, grouped by the titles that the user sees. */
type BookingTopics = Record<string, object>;

/**
 * A user's changes of a booking. Before they are saved, they are merged with other users' changes.
 */
export type BookingChange = {
  formId: string;
  /** The booking as it was when the form opened. */
  booking: Booking;
  topics: BookingTopics;
  /** The form's fields before the user changed them. */
  base: BookingTopics;
  files: NewFiles;
  documentsToRemove?: DocumentRemoval[];

  // Map a booking to the form's fields and back. These functions are recreated on every tap, so the
  // check for repeated actions ignores them.
  topicsOf: (booking: Booking) => BookingTopics;
  orderOf: (booking: Booking, topics: BookingTopics, files: NewFiles) => ChangedOrder;
  /** Turns changed fields into a text for the user. */
  describe: (topics: BookingTopics) => string;
};

export type MultipleOrder = { bookings: BookingOrder[]; same_translator?: boolean } & Ending;

/** An order before its confirmation, with the state of its form. */
export type OrderDraft = {
  data: BookingOrder;
  /** The form with which the order was written. The confirmation goes on filling it in. */
  form?: ParamsOf<'bookingConfirmation'>['form'];
};

/**
 * How the confirmation handles the order. `isAdd` collects it for later, `isMultiple` places it
 * together with the collected ones, and `isRecurring` orders a series.
 */
export type AdvanceBooking = {
  isAdd?: boolean;
  isMultiple?: boolean;
  isSameTranslator?: boolean;
  isRecurring?: boolean;
  isBookingForCollegue?: boolean;
  callback?: { clearNormalBookingStates?: Callback; clearState?: Callback };
  clearState?: Callback;
  clearTextTransState?: Callback;
};

/** The server's check of an order before it is placed. */
export type OrderValidation = {
  status?: string;
  message?: string;
  /** A similar booking of the same customer. */
  booking_exists?: {
    id: number;
    language_name: string;
    due_date: string;
    due_time: string;
  } | null;
  booking_field?: Record<string, any> | null;
  translator_shortages?: Record<string, any> | null;
  confirmation_fills?: ConfirmationFill[] | Record<string, ConfirmationFill> | null;
  recurring_dates?: unknown;
};

export type ChangeValidation = { status_id: number; total_translators: number };

/** A customer who looked at a price but didn't order. The agency may call them. */
export type BookingAttempt = {
  from_language_id: Id;
  to_language_ids: number[];
  phone?: string;
  customer_id?: Id;
};

export type SessionTimeReport = {
  booking?: Booking;
  bookingId: Id;
  /** The length of the session, "HH:mm:ss". */
  session_time: string;
  break_minutes: number | null;
  comment: string;
};

/** A request to end a session. The session time is missing if it has already been reported. */
export type SessionEnd = { booking: Booking } & Partial<SessionTimeReport>;

export type TravelTimeReport = {
  /** The id of the earlier report, if this one changes it. */
  id?: number;
  by_user_id: Id;
  /** The id of the booking. */
  entity_id: Id;
  entity_type: 'bookings';
  travel_distance: number;
  /** In minutes. */
  travel_time: number;
  traveled_by: ValueOf<typeof TravelMode>;
  comment: string;
  manual: true;
  /** Sent with new reports, but not with changed ones. */
  created_via?: string;
};

export type InconvenienceFee = Omit<SalaryItem, 'quantity'> & {
  bookingId: Id;
  /** In hours. */
  quantity: number;
};

export type TravelReport = { travelTime: TravelTimeReport; inconvenienceTime?: InconvenienceFee };

export type CombinedReport = {
  booking: Booking;
  sessionTime?: SessionTimeReport & { onFinishedSessionTime?: Callback | null };
  travelTime?: TravelTimeReport & { onFinishedTravelTime?: Callback | null };
  inconvenienceTime?: InconvenienceFee;
};

export type LateArrival = { id: Id; mins: number; translatorId: Id };

/**
 * A request for the cost of a booking. If it contains a corrected session time, that is saved
 * first.
 */
export type CostingRequest = {
  booking: Booking;
  sessionTime?: SessionTimeReport;
  /** The customer accepts the session time that the interpreter has reported. */
  isTimeAgreed?: boolean;
};

export type ExpenseForm = {
  type_id: Id;
  /** Like `vat_amount`, a decimal number with a point. */
  amount: string;
  vat_amount: string;
  vat_rate: number;
  notes?: string;
  /** The receipts. */
  attachments?: LocalFile[];
};

export type ExpenseReport = { booking: Pick<Booking, 'id'>; param: ExpenseForm };
/** A changed expense. `expense` is the server's record, from which the form was filled. */
export type ExpenseChange = ExpenseReport & { expense: Expense };

type OfExpense = { booking: Pick<Booking, 'id'>; expense: Pick<Expense, 'id'> };
export type ExpenseAttachments = OfExpense & { attachments: unknown[] };
export type ExpenseAttachmentRemoval = OfExpense & {
  attachmentId: Id;
  onFinished?: Callback<Id>;
};

export type ConveyStart = Booking & { action?: Callback };

export type ConveyEnd = {
  id: number;
  type: 'convey';
  job_done: 0 | 1;
  /** Why the message couldn't be conveyed. */
  comment?: string;
  action?: Callback;
};

export type PriceDecision = {
  booking_id: Id;
  text_translation_id: Id;
  /** The booking with the price, as the user saw it. */
  seen: Booking;
};

export type TranslationSubmission = {
  /** The id of the text translation. */
  id: number;
  booking: Booking;
  uploaded_by: Id;
  submission_type: 'submited_for_review';
  hours_by_translator: number | string;
  words_amount: number | string;
  files: ((LocalFile & { fileName?: string; file_name?: string }) | Attachment)[];
  translated_text: string;
  /** Called when the request has ended; true if the server accepted the files. */
  onFinish?: Callback<boolean>;
};

export type PriceQuestion = {
  from_language_id: Id;
  to_language_id: Id;
  total_words: number;
  customer_deadline: string;
  is_stamped: Flag;
  language_pair_levels?: string[];
  deliver_with?: string;
  customer_id?: Id;
  hours_by_translator: number;
  /** The target language. It is returned together with its price. */
  language: TargetLanguage;
};

export type PricePreview = TargetLanguage & { cost_estimation: CostEstimation };

export type PriceRequest = { data: PriceQuestion[]; callback: Callback<PricePreview[]> };

export type WordCountRequest = {
  /** An array with a single document. */
  message_files: LocalFile[];
  is_eligible_for_word_count: boolean;
  /** Receives the server's word counts, or 0 if the words of this type of file can't be counted. */
  callback: (counts: any[] | 0, document?: Attachment) => void;
  /** Called when the request has ended, successful or not. */
  onFinish?: Callback;
};

/** Cancels a meeting and orders a message instead, which an interpreter conveys by phone. */
export type CancelAndConvey = {
  newBooking: { booking_id?: Id; data: ConveyOrder; formType?: 'convey' };
  currentBooking: Booking & Cancellation;
};
