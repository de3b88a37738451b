import type {
  BookingTypeCode,
  ExpenseStatus,
  TextTranslationStatus,
  TravelMode,
  VideoProvider,
} from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import type { PageInfo } from '../kit';

export type ValueOf<Table> = Table[keyof Table];

/** Fields that the server may omit or send as null. */
export type Sparse<Fields> = { [Field in keyof Fields]?: Fields[Field] | null };

/** The server sends some flags as 0 and 1. */
export type Flag = boolean | 0 | 1;

export type StoredFile = { id: number } & Sparse<{
  name: string;
  file_name: string;
  extension: string;
  path: string;
  type: string;
  key: string;
}>;

type Department = Sparse<{
  id: number;
  name: string;
  company: Sparse<{ id: number; name: string; municipality: { name: string } | null }>;
  /**
   * If this is "allowed", customers reach their interpreter by calling `number_settings_number` and
   * entering the booking id.
   */
  number_settings_status: string;
  number_settings_number: string;
}>;

export type Customer = Sparse<{
  id: number;
  name: string;
  email: string;
  mobile: string;
  phone: string;
  department: Department;
  customer_data: Sparse<{
    id: number;
    address: string;
    address_2: string;
    city: string;
    department_id: number;
    department: Department;
    customer_type: { id: number; name: string };
  }>;
}>;

export type Interpreter = Sparse<{
  id: number;
  name: string;
  email: string;
  mobile: string;
  phone: string;
  gender: string;
  translator_data: Sparse<{ id: number; photo: string }>;
}>;

/** The server's suggestions for the travel report, in minutes and kilometres. */
type TravelSuggestions = {
  temp_travel_time_public: number;
  temp_travel_time_car: number;
  temp_travel_time_bicycling: number;
  temp_travel_time_walking: number;
  temp_travel_distance_public: number;
  temp_travel_distance_car: number;
  temp_travel_distance_bicycling: number;
  temp_travel_distance_walking: number;
};

/** An interpreter who is assigned to a booking, planned for it, or requested by the customer. */
export type Assignment = Interpreter &
  Sparse<{ translator_id: Id; translator: Interpreter; accepted_via: string } & TravelSuggestions>;

/**
 * One of several times that a customer offers. `date` is "YYYY-MM-DD", start and end are "HH:mm:ss".
 */
export type TimeSlot = { date: string; start_time: string; end_time: string } & Sparse<{
  id: number;
  booking_id: number;
  created_at: string;
  updated_at: string;
}>;

/** A time slot, and whether the signed-in interpreter can accept it. */
export type CheckedSlot = TimeSlot & {
  can_accept: boolean;
  /**
   * Why the interpreter can't accept this time: "booking_conflict", "booking_due_is_past",
   * "translator_unavailable_time" and others.
   */
  reason?: string | null;
  conflict_booking?: number | null;
};

/** A booking of a group, and whether the signed-in interpreter can accept it. */
export type GroupMember = Booking & {
  translator_schedule?: { acceptable: boolean; reason?: string | null; booking?: Booking[] } | null;
};

type BookingGroup = Sparse<{
  id: number;
  /** Whether one interpreter must take all bookings of the group. */
  same_translator: boolean;
  bookings: GroupMember[];
}>;

export type Convey = Sparse<{
  id: number;
  message: string;
  phone: string;
  email: string;
  additional_info: string;
  files: StoredFile[];
}>;

export type TextTranslation = { id: number } & Sparse<{
  status: number;
  status_code: ValueOf<typeof TextTranslationStatus> | (string & {});
  from_language_id: Id;
  to_language_id: Id;
  from_language: string;
  to_language: string;
  can_resubmit_file: Flag;
  translator_resubmit_attempt: number;
  translator_deadline: string;
  customer_deadline: string;
  deliver_with: string;
  is_express: Flag;
  is_stamped: Flag;
  is_confidential: Flag;
  is_asking_price: Flag;
  is_auto_price_enabled: Flag;
  /** The interpreter translates in the web product Scribonyx. */
  is_scribonyx: Flag;
  /** The quoted price; "0.00" without a quotation. */
  cost: string;
  words_amount: number;
  descriptions: string;
  additional_text: string;
  translated_text: string;
  phone: string;
  updated_at: string;
  files: (StoredFile & {
    pivot?: Sparse<{
      /**
       * "review" for the documents to translate; "submited_for_review", "complete" or "completed"
       * for the interpreter's translations.
       */
      submission_type: string;
      words_count: number;
    }> | null;
  })[];
}>;

type Message = { id: number } & Sparse<{ message: string; files: StoredFile[] }>;

export type Review = { review_from_id: number } & Sparse<{
  id: number;
  booking_id: number;
  review_to_id: number;
  review_from: { id: number; name: string };
  review_to: { id: number; name: string };
  rating: number;
  comment: string;
  created_at: string;
  updated_at: string;
}>;

type TravelSetting = Sparse<{
  pay_travel_time: boolean;
  pay_travel_distance: boolean;
  pay_inconvenience_travel_time: boolean;
  maximum_travel_hours: number;
}>;

export type SalarySetting = Sparse<{
  travel_setting: TravelSetting;
  will_pay_break: boolean;
  price_link: string;
}>;

type SalarySettingEntry = { salary_setting?: SalarySetting | null };

/** A travel report, with `travel_time` in minutes and `travel_distance` in kilometres. */
export type TravelTime = Sparse<{
  id: number;
  traveled_by: ValueOf<typeof TravelMode>;
  travel_time: number;
  travel_distance: number;
  comment: string;
  /** After three changes, only the customer service can change the report. */
  travel_time_update_counter: number;
}>;

export type NotificationType = { type: 'email' | 'fax' | 'sms'; recipient: string };

type BookingStatusRecord = { code: string; name: string; id?: number; status_id?: number };

/**
 * A booking as the server sends it. Times are "YYYY-MM-DD HH:mm:ss" in the agency's time zone (only
 * `exclusive_until` is in Stockholm's), and durations are whole minutes.
 */
export type Booking = {
  id: number;
  type: BookingTypeCode;
  /** One of `BookingStatus`. */
  status_id: number;
} & Sparse<{
  status: BookingStatusRecord;
  is_immediate: boolean;
  is_compensation: boolean;
  /**
   * The id of an earlier, linked booking. The customer has changed it, and its interpreter was then
   * removed from it or declined the changes.
   */
  parent_booking_id: number;
  /** The status that the booking would probably get if it were cancelled now. */
  probable_cancel_status: number;
  booking_group: BookingGroup;
  booking_group_id: number;
  created_at: string;
  updated_at: string;

  due: string;
  /**
   * In the last `hours` before its start, most fields of an accepted booking are locked, and only a
   * call can cancel it.
   */
  late_cancellation_rule: { hours: number | string };
  due_date: string;
  due_time: string;
  end_time: string;
  will_end_at: string;
  duration: number;
  /** Whether the customer offers several start times, of which the interpreter chooses one. */
  is_flexible_booking: boolean;
  booking_time_slots: TimeSlot[];
  acceptable_booking_dates: CheckedSlot[];

  from_language_id: Id;
  to_language_id: Id;
  language_name: string;
  alternative_languages: { language_id: Id }[];
  language_pair_levels: { code: string }[];
  translator_levels: { translator_level_id: number }[];
  translator_trainings: { id: number; name: string }[];
  /** The requested genders of the interpreter, as comma-separated codes. */
  gender: string;
  /** The countries whose dialects the customer prefers. */
  countries: { iso: string }[];
  countries_required: Flag;

  customer_id: number;
  /** In some responses, this is an array: read it with `bookingCustomer`. */
  customer: Customer | Customer[];
  customer_type: { id: number; name: string };
  municipality_name: string;
  assigned_translator: Assignment;
  /** The interpreter whom the agency intends to assign. */
  planned_translator: Assignment;
  presumptive_translator: Assignment;
  /** The interpreters requested by the customer. */
  specific_translators: Assignment[];

  address: string;
  city: string;
  coordinates: string;
  /** Directions to the address, for example to the entrance. */
  instructions: string;
  video_booking: Sparse<{ id: number; url: string; provider: ValueOf<typeof VideoProvider> }>;
  convey: Convey;
  text_translation: TextTranslation;
  messages: Message;
  message_to_translator: string;
  notification_types: NotificationType[];
  booker_name: string;
  staff_name: string;
  staff_phone: string;
  reference: string;
  lma: string;
  additional_field: string;
  additional_field_label: string;

  feedback: Review[];
  issues: ({ id: number } & Sparse<{
    entity_id: number;
    type: { type: string; type_name: string };
  }>)[];
  /** An array or a single record, like `travel_time`: read both with `firstRecord`. */
  salary_settings: SalarySettingEntry[] | SalarySettingEntry;
  travel_time: TravelTime[] | TravelTime;
  /** The reported length of the session, "HH:mm:ss". */
  session_time: string;
  break_minutes: number;
  translator_reported_session_time: number;
  session_time_report_counter: number;
  /** The customer pays the interpreter directly. */
  direct_salary: boolean;

  is_booking_due_greater_than_10_minutes: boolean;
  '24_hour_email_setting': boolean;
  /**
   * Until `exclusive_until`, only selected interpreters can accept the booking. The signed-in one
   * is among them.
   */
  is_exclusive: boolean;
  exclusive_until: string;
  /**
   * The signed-in interpreter gets the booking if the interpreters who have the offer now don't
   * accept it.
   */
  reserved: boolean;
  /** Set by the app when the booking is opened from the list of missed bookings. */
  isMissedBooking: boolean;
}>;

/** `emergency` contains the immediate bookings, `normal` all others. */
export type BookingsByUrgency = { emergency: Booking[]; normal: Booking[] };
export type MyBookings = BookingsByUrgency & { meta?: PageInfo | null };
export type BookingHistory = { data: { bookings: Booking[] }; meta?: PageInfo | null };

/** Contact details from an earlier order, which the form of a new one suggests. */
export type ConfirmationFill = Sparse<{
  email: string;
  booker_name: string;
  reference: string;
  staff_name: string;
  instructions: string;
}>;

/** An account at the phone line of the partner LanguageLine, and the extension to call. */
export type SipRecord = {
  sip: { username: string; host: string; secret: string; [field: string]: any };
  extension: string;
};

export type ExpenseType = { id: number; name: string };

export type Expense = {
  id: number;
  status: ValueOf<typeof ExpenseStatus>;
  type_id: number;
  amount: number | string;
  vat_amount: number | string;
} & Sparse<{ notes: string; attachments: StoredFile[] }>;

export type InvoiceSetting = Sparse<{ expense_setting: Sparse<{ pay_expenses: boolean }> }>;

export type LateCancellationRules = Pick<Booking, 'late_cancellation_rule'>;

export type SalaryItem = {
  /**
   * The kind of payment. Interpreters themselves can only report "inconvenience-travel-time-fee".
   */
  type: string;
  name: string;
  description: string;
  price: number | string;
  quantity?: number | string;
  unit: string;
  /**
   * The amount of this item in the preview of the interpreter's pay. 0 until the item was reported.
   */
  subtotal?: number | string;
};

/** The price of a translation into one language, in SEK. */
export type CostEstimation = Sparse<{
  text_translation_fee: number;
  express_fee: number;
  /** The surcharge for express delivery, in per cent. */
  express_surcharge: number;
  verification_fee: number;
  postage_fee: number;
  transaction_fee: number;
  formatting_fee: number;
  total_price: number;
}>;
