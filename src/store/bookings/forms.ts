import type { BookingTypeCode, TravelMode, VideoProvider } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/httpClient';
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

// What screens hand over, to be sent or to be worked on.

type ValueOf<Table> = Table[keyof Table];
type Flag = boolean | 0 | 1;
type Callback<Value = void> = (value: Value) => void;

export type ListOptions = {
  /** The first one is 1. */
  page?: number;
  /** The bookings of all colleagues, in place of the customer's own. */
  isDepartmentBooking?: boolean;
};

/** How the user narrows the lists of bookings. */
export type BookingPreference = {
  /** Of the department; 99 stands for all. */
  customers: { value: number }[];
  /** As typed. */
  bookingNumber: string | number | null;
  language: { id: Id }[];
  bookingTypes: BookingTypeCode[];
};

/** A booking as a screen shows it: what people decide on it is compared with how it stands by then. */
export type SeenBooking = Pick<Booking, 'id'> &
  Partial<Booking> & {
    /** The start that was chosen of a flexible one, "YYYY-MM-DD HH:mm". */
    time_slot?: string;
  };

export type Acceptance = SeenBooking & {
  /** Gives up what is in the way. */
  withdraw_other_bookings?: boolean;
  /** What that is, as its interpreter was shown. It isn't sent. */
  inTheWay?: SeenBooking[] | null;
  /** Who comes at the chosen time. */
  translator_id?: Id;
};

export type Cancellation = SeenBooking & {
  /** Who is to be told. */
  emails?: string[];
};

export type PlannedRejection = { booking: Booking; onFinished?: Callback };

/** A local file that was sent to the file storage, as orders and messages name it. */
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
  /** As the validation gave them. */
  recurring_dates?: unknown;
};

type TextToTranslate = {
  fromLanguage?: { id: Id; name?: string };
  /** A booking is made for each. */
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
  /** Those that a booking has already have an id. */
  text_translation_files?: (Partial<Attachment> & Partial<LocalFile> & { id?: number })[];
};

/** What a customer orders, or changes of it. */
export type BookingOrder = {
  type: BookingTypeCode;
  from_language_id: Id;
  to_language_id?: Id;
  /** "YYYY-MM-DD" and "HH:mm:ss", or both in `due`. */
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
  /** Country codes. */
  countries?: string[];
  countries_required?: Flag;
  startTime?: string | Date;
  endTime?: string | Date;
  dueDate?: string;
  time_slots?: TimeSlot[];

  /** For a colleague. */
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
  /** Picked, or taken over from another booking. */
  message_files?: (LocalFile | StoredFile)[];
  convey?: Convey;
  convey_files?: LocalFile[];
  /** The language's name, spelt as the back-end reads it. */
  lanuage?: { id: Id; name: string };

  created_via?: string;
  accepted_via?: string;
  last_updated_by?: Id;
} & Recurrence &
  TextToTranslate;

export type WithoutFiles = Omit<BookingOrder, 'message_files' | 'convey_files'>;

/** An order with its files as they were picked. */
export type PickedOrder = BookingOrder | ConveyOrder;

/** One that may have arrived unanswered, and the highest number that bookings had before it, if that is known. */
export type LostOrder = { order: PickedOrder; after: number | undefined };

/** An order on its way: its files are uploaded, for the back-end can't reach those on the device. */
export type SentOrder = WithoutFiles & {
  message_files?: (Attachment | StoredFile)[];
  convey_files?: (LocalFile | Attachment | StoredFile)[];
};

/** A message in place of a meeting, which takes along what was attached to that. */
export type ConveyOrder = WithoutFiles & {
  message_files?: (LocalFile | StoredFile)[];
  convey_files?: (LocalFile | StoredFile)[];
};

/** Called when the order is through, however that went. */
type Ending = { onFinish?: Callback };

export type OrderForm = BookingOrder & Ending;

/** Files that join a booking: those on the device are uploaded first. */
export type NewFiles = (LocalFile | Attachment)[];

/** The whole of a booking as it is to be. */
export type ChangedOrder = WithoutFiles & { id: number; message_files: NewFiles };

/** A document of a translation; `booking_id` is the translation's, whatever it is called. */
export type DocumentRemoval = { booking_id: Id; file_id: Id };

/** What a form says of a booking, by the titles of its fields. */
type BookingTopics = Record<string, object>;

/** What is to become of a booking, beside what others do with it meanwhile. */
export type BookingChange = {
  /** The form's scene: what was said in one that was left counts no more. */
  scene: string | undefined;
  /** As it was shown. */
  booking: Booking;
  topics: BookingTopics;
  files: NewFiles;
  documentsToRemove?: DocumentRemoval[];

  // How its form sees any state of the booking. They don't tell one change from another: each tap brings new ones.
  topicsOf: (booking: Booking) => BookingTopics;
  orderOf: (booking: Booking, topics: BookingTopics, files: NewFiles) => ChangedOrder;
  /** In the person's words. */
  tell: (topics: BookingTopics) => string;
};

export type MultipleOrder = { bookings: BookingOrder[]; same_translator?: boolean } & Ending;

/** An order on its way to the confirmation, with what the form needs to show itself again. */
export type OrderDraft = {
  data: BookingOrder;
  /** In which it was written: its confirmation goes on with it. */
  form?: ParamsOf<'bookingConfirmation'>['form'];
};

/** How an order goes on from its confirmation. */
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

/** What the back-end says of an order before it is made. */
export type OrderValidation = {
  status?: string;
  message?: string;
  /** A booking of the customer's that looks the same. */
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

/** Who looked at a price and left, to be called back. */
export type BookingAttempt = {
  from_language_id: Id;
  to_language_ids: number[];
  phone?: string;
  customer_id?: Id;
};

export type SessionTimeReport = {
  booking?: Booking;
  bookingId: Id;
  /** "HH:mm:ss". */
  session_time: string;
  break_minutes: number | null;
  comment: string;
};

/** Without a time when that was reported before. */
export type SessionEnd = { booking: Booking } & Partial<SessionTimeReport>;

export type TravelTimeReport = {
  /** Of the report that it changes. */
  id?: number;
  by_user_id: Id;
  /** The booking's. */
  entity_id: Id;
  entity_type: 'bookings';
  travel_distance: number;
  /** Minutes. */
  travel_time: number;
  traveled_by: ValueOf<typeof TravelMode>;
  comment: string;
  manual: true;
  /** Of a new report. */
  created_via?: string;
};

export type InconvenienceFee = Omit<SalaryItem, 'quantity'> & {
  bookingId: Id;
  /** Hours. */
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

/** The cost of a booking, after its time was corrected if need be. */
export type CostingRequest = {
  booking: Booking;
  sessionTime?: SessionTimeReport;
  /** The time that the booking shows is to be paid for, and no other. */
  isTimeAgreed?: boolean;
};

export type ExpenseForm = {
  type_id: Id;
  /** Decimal texts with a point. */
  amount: string;
  vat_amount: string;
  vat_rate: number;
  notes?: string;
  /** The receipts. */
  attachments?: LocalFile[];
};

export type ExpenseReport = { booking: Pick<Booking, 'id'>; param: ExpenseForm };
/** With the expense as its form was filled from it. */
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
  /** Why it couldn't be done. */
  comment?: string;
  action?: Callback;
};

export type PriceDecision = {
  booking_id: Id;
  text_translation_id: Id;
  /** The booking with its price, as it was shown. */
  seen: Booking;
};

export type TranslationSubmission = {
  /** The text translation's. */
  id: number;
  booking: Booking;
  uploaded_by: Id;
  submission_type: 'submited_for_review';
  hours_by_translator: number | string;
  words_amount: number | string;
  files: ((LocalFile & { fileName?: string; file_name?: string }) | Attachment)[];
  translated_text: string;
  /** Called however it went: with true once the work is taken. */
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
  /** The target language, which comes back with its price. */
  language: TargetLanguage;
};

export type PricePreview = TargetLanguage & { cost_estimation: CostEstimation };

export type PriceRequest = { data: PriceQuestion[]; callback: Callback<PricePreview[]> };

export type WordCountRequest = {
  /** The one document. */
  message_files: LocalFile[];
  is_eligible_for_word_count: boolean;
  /** The back-end's answers, or 0 for what can't be counted. */
  callback: (counts: any[] | 0, document?: Attachment) => void;
  /** Called however it went. */
  onFinish?: Callback;
};

/** In place of the meeting somebody phones and passes on a message. */
export type CancelAndConvey = {
  newBooking: { booking_id?: Id; data: ConveyOrder; formType?: 'convey' };
  currentBooking: Booking & Cancellation;
};
