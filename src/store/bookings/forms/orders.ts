import type { BookingTypeCode, VideoProvider } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { LocalFile } from '@/core/http/fileStorage';
import type { ParamsOf } from '@/core/sceneKeys';
import type {
  Booking,
  ConfirmationFill,
  Convey,
  Flag,
  NotificationType,
  StoredFile,
  TimeSlot,
  ValueOf,
} from '../records';
import type { Cancellation } from './decisions';
import type { TargetLanguage } from './translations';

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

export type BookingOrder = {
  type: BookingTypeCode;
  from_language_id: Id;
  to_language_id?: Id;
  /** The start of the booking: `date` is "YYYY-MM-DD", `time` is "HH:mm:ss", and `due` has both. */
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
  /** Whether one interpreter must take all bookings that are placed together. */
  same_translator?: boolean;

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

/** An order to pass on a message in place of a cancelled meeting. It keeps the meeting's files. */
export type ConveyOrder = WithoutFiles & {
  message_files?: (LocalFile | StoredFile)[];
  convey_files?: (LocalFile | StoredFile)[];
};

/** An order whose files aren't uploaded yet. */
export type PickedOrder = BookingOrder | ConveyOrder;

/** An order in the format of the server, with uploaded files. */
export type SentOrder = WithoutFiles & {
  message_files?: (Attachment | StoredFile)[];
  convey_files?: (LocalFile | Attachment | StoredFile)[];
};

/** An order whose response was lost: it may have been placed. */
export type UnconfirmedOrder = {
  order: PickedOrder;
  /**
   * The highest booking id before the order was sent, if known. Bookings from this order have
   * higher ids.
   */
  lastId: number | undefined;
};

type Ending = { onFinish?: (isPlaced: boolean) => void };

export type OrderRequest = BookingOrder & Ending;

export type MultipleOrder = { bookings: BookingOrder[]; same_translator?: boolean } & Ending;

export type OrderDraft = {
  data: BookingOrder;
  /**
   * The order form with the customer's input. On the confirmation screen, the customer fills in the
   * remaining fields of the same form.
   */
  form?: ParamsOf<'bookingConfirmation'>['form'];
  /** Whether the customer has edited the form since its order was last sent. */
  isEdited?: boolean;
};

export type AdvanceBooking = {
  /** If true, the order isn't placed at once, but later, together with others. */
  isAdd?: boolean;
  /** Places this order together with those that were collected with `isAdd`. */
  isMultiple?: boolean;
  isSameTranslator?: boolean;
  isRecurring?: boolean;
  isBookingForCollegue?: boolean;
  callback?: { clearNormalBookingStates?: () => void; clearState?: () => void };
  clearState?: () => void;
  clearTextTransState?: () => void;
};

export type SimilarBooking = {
  id: number;
  language_name: string;
  due_date: string;
  due_time: string;
};

/** The server's check of an order before it is placed. */
export type OrderValidation = {
  status?: string;
  message?: string;
  /** The customer has already booked something similar: the app asks before it sends the order. */
  booking_exists?: SimilarBooking | null;
  booking_field?: Record<string, any> | null;
  translator_shortages?: Record<string, any> | null;
  confirmation_fills?: ConfirmationFill[] | Record<string, ConfirmationFill> | null;
  recurring_dates?: unknown;
};

/** A customer who looked at a price but didn't order. The agency may call them. */
export type BookingAttempt = {
  from_language_id: Id;
  to_language_ids: number[];
  phone?: string;
  customer_id?: Id;
};

/** Cancels a meeting and orders a message instead, which an interpreter conveys by phone. */
export type CancelAndConvey = {
  newBooking: { booking_id?: Id; data: ConveyOrder; formType?: 'convey' };
  currentBooking: Booking & Cancellation;
};
