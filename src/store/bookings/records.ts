import type {
  BookingTypeCode,
  ExpenseStatus,
  TextTranslationStatus,
  TravelMode,
  VideoProvider,
} from '@/core/constants';
import type { Id } from '@/core/http/endpoints';

type ValueOf<Table> = Table[keyof Table];

/** Fields that the back-end may leave out, or send empty. */
export type Sparse<Fields> = { [Field in keyof Fields]?: Fields[Field] | null };

/** Flags come as such, or as 0 and 1. */
type Flag = boolean | 0 | 1;

export type StoredFile = { id: number } & Sparse<{
  name: string;
  file_name: string;
  extension: string;
  /** Where the file storage keeps it. */
  path: string;
  type: string;
  key: string;
}>;

type Department = Sparse<{
  id: number;
  name: string;
  company: Sparse<{ id: number; name: string; municipality: { name: string } | null }>;
  /** "allowed" lets interpreters see the number. */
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

/** An interpreter's part in a booking; minutes and kilometres are the back-end's suggestions. */
export type Assignment = Interpreter &
  Sparse<{ translator_id: Id; translator: Interpreter; accepted_via: string } & TravelSuggestions>;

/** One of several starts that a customer offers, "YYYY-MM-DD" and times of day. */
export type TimeSlot = { date: string; start_time: string; end_time: string } & Sparse<{
  id: number;
  booking_id: number;
  created_at: string;
  updated_at: string;
}>;

/** A slot as it fits the signed-in interpreter. */
export type JudgedSlot = TimeSlot & {
  can_accept: boolean;
  /** Why not, such as "booking_conflict", "booking_due_is_past" or "translator_unavailable_time". */
  reason?: string | null;
  /** The number of the booking that is in the way. */
  conflict_booking?: number | null;
};

/** A booking of a group, with how it fits the signed-in interpreter. */
export type GroupMember = Booking & {
  translator_schedule?: { acceptable: boolean; reason?: string | null; booking?: Booking[] } | null;
};

type BookingGroup = Sparse<{
  id: number;
  /** One interpreter takes them all. */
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
  /** The work is done in the Scribonyx web product. */
  is_scribonyx: Flag;
  /** The quoted price, "0.00" while there is none. */
  cost: string;
  words_amount: number;
  descriptions: string;
  additional_text: string;
  translated_text: string;
  phone: string;
  updated_at: string;
  files: (StoredFile & {
    pivot?: Sparse<{
      /** "review", "submited_for_review", "complete" or "completed" for what was handed in. */
      submission_type: string;
      words_count: number;
    }> | null;
  })[];
}>;

export type Message = { id: number } & Sparse<{ message: string; files: StoredFile[] }>;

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
  /** Where the price list stands. */
  price_link: string;
}>;

type SalarySettingEntry = { salary_setting?: SalarySetting | null };

/** Reported travel: minutes and kilometres. */
export type TravelTime = Sparse<{
  id: number;
  traveled_by: ValueOf<typeof TravelMode>;
  travel_time: number;
  travel_distance: number;
  comment: string;
  /** After three changes customer service takes over. */
  travel_time_update_counter: number;
}>;

export type NotificationType = { type: 'email' | 'fax' | 'sms'; recipient: string };

export type BookingState = { code: string; name: string; id?: number; status_id?: number };

/**
 * The back-end's booking, kept and passed around as it is sent. Moments are local texts,
 * "YYYY-MM-DD HH:mm:ss", and durations are whole minutes.
 */
export type Booking = {
  id: number;
  type: BookingTypeCode;
  /** One of `BookingStatus`. */
  status_id: number;
} & Sparse<{
  status: BookingState;
  is_immediate: boolean;
  is_compensation: boolean;
  /** It stands for another one's interpreter. */
  parent_booking_id: number;
  /** The status that a cancellation now would probably lead to. */
  probable_cancel_status: number;
  booking_group: BookingGroup;
  booking_group_id: number;
  created_at: string;
  updated_at: string;

  due: string;
  /** How long before its start it is bound, once somebody has accepted it. Its invoice's rules say so. */
  late_cancellation_rule: { hours: number | string };
  due_date: string;
  due_time: string;
  end_time: string;
  will_end_at: string;
  duration: number;
  /** The customer offers several starts; accepting it names one. */
  is_flexible_booking: boolean;
  booking_time_slots: TimeSlot[];
  acceptable_booking_dates: JudgedSlot[];

  from_language_id: Id;
  to_language_id: Id;
  language_name: string;
  alternative_languages: { language_id: Id }[];
  language_pair_levels: { code: string }[];
  translator_levels: { translator_level_id: number }[];
  translator_trainings: { id: number; name: string }[];
  /** Codes joined by commas. */
  gender: string;
  /** Preferred dialects, by country. */
  countries: { iso: string }[];
  countries_required: Flag;

  customer_id: number;
  /** Some answers hold it in a list: read it with `bookingCustomer`. */
  customer: Customer | Customer[];
  customer_type: { id: number; name: string };
  municipality_name: string;
  assigned_translator: Assignment;
  /** Whom the agency has in mind, as long as the booking is planned. */
  planned_translator: Assignment;
  presumptive_translator: Assignment;
  /** Whom the customer asked for. */
  specific_translators: Assignment[];

  address: string;
  city: string;
  coordinates: string;
  /** How to find the place. */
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
  /** One in a list, or by itself. */
  salary_settings: SalarySettingEntry[] | SalarySettingEntry;
  travel_time: TravelTime[] | TravelTime;
  /** Reported, "HH:mm:ss". */
  session_time: string;
  break_minutes: number;
  translator_reported_session_time: number;
  session_time_report_counter: number;
  /** The customer pays the interpreter directly. */
  direct_salary: boolean;

  is_booking_due_greater_than_10_minutes: boolean;
  '24_hour_email_setting': boolean;
  /** Offered to this interpreter alone, until then. */
  is_exclusive: boolean;
  exclusive_until: string;
  /** The interpreter wants it, should those who have it now not take it. */
  reserved: boolean;
  /** Set by the app on what is opened from the missed bookings. */
  isMissedBooking: boolean;
}>;

/** The back-end's record of a page of a list. */
export type PageInfo = {
  pagination: { total: number; current_page: number } & Sparse<{
    count: number;
    per_page: number;
    total_pages: number;
    /** An empty list after the last page. */
    links: Record<string, string> | never[];
  }>;
};

export type MyBookings = { emergency: Booking[]; normal: Booking[]; meta?: PageInfo | null };
export type OfferedBookings = { emergency: Booking[]; normal: Booking[] };
export type BookingHistory = { data: { bookings: Booking[] }; meta?: PageInfo | null };

/** What was written into an earlier order, to be offered again. */
export type ConfirmationFill = Sparse<{
  email: string;
  booker_name: string;
  reference: string;
  staff_name: string;
  instructions: string;
}>;

/** An account at the partner's telephone line, and the number to call from it. */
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
  /** "inconvenience-travel-time-fee" is the one that interpreters report themselves. */
  type: string;
  name: string;
  description: string;
  price: number | string;
  quantity?: number | string;
  unit: string;
  /** What the preview pays of it already. */
  subtotal?: number | string;
};

/** What a translation into one language would cost, in kronor. */
export type CostEstimation = Sparse<{
  text_translation_fee: number;
  express_fee: number;
  /** Per cent. */
  express_surcharge: number;
  verification_fee: number;
  postage_fee: number;
  transaction_fee: number;
  formatting_fee: number;
  total_price: number;
}>;
