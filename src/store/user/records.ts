import type { Id } from '@/core/http/endpoints';
import type { CustomerTypeOfLanguage } from '../languages/service';

export type { Id };

export type Interpreter = {
  /** The id of the interpreter's record. The user's record has another one. */
  id: number;
  photo?: string | null;
  address?: string | null;
  address2?: string | null;
  city?: string | null;
  is_employee?: boolean | null;
  /** Whether the interpreter plans their availability in weekly schedules. */
  schedule_enabled?: boolean | null;
  /** Whether the interpreter sees the switch that makes them available for immediate bookings. */
  availability_switch?: boolean | null;
  available?: boolean | null;
  available_until?: string | null;
  translator_availability?: { translator_id?: Id } | null;
  accept_single_booking_on_conflicted_times?: boolean | null;
  accept_group_booking_on_conflicted_times?: boolean | null;
  accept_longer_booking_on_conflicted_times?: boolean | null;
  accept_physical_booking_on_conflicted_times?: boolean | null;
  accept_remote_booking_on_conflicted_times?: boolean | null;
};

export type Customer = {
  id?: number;
  photo?: string | null;
  address?: string | null;
  address_2?: string | null;
  city?: string | null;
  department_id?: number;
  department?: {
    id: Id;
    disallow_users_view_bookings?: boolean | null;
    company?: { municipality?: { asking_price_enabled?: boolean | null } | null } | null;
  } | null;
  allow_show_invoices?: boolean | null;
  allow_sms_confirmation?: boolean | null;
  /** The interpreter levels that are preselected in orders. */
  translator_levels_setting?: Id[] | null;
};

export type PreferenceEntry = {
  template?: { id: Id; template_name: string } | null;
  android_sound_file?: string | null;
  [flag: string]: unknown;
};

/** The fields of a profile that the app uses. */
export type User = {
  id: number;
  /** The id of the user's role. */
  type: number | string;
  email: string;
  name: string;
  username?: string | null;
  phone?: string | null;
  mobile?: string | null;
  gender?: string | null;
  /** The date of birth, or the registration number of an organisation. */
  dob?: string | null;
  translator_data?: Interpreter | null;
  customer_data?: Customer | null;
  languages?: { language_id: Id; name: string; level?: { code?: string } | null }[] | null;
  booking_types?: { booking_type?: string }[] | null;
  customer_notification_types?: Record<string, any>[] | null;
  translator_notification_setting?: {
    notify?: boolean | null;
    notify_emergency?: boolean | null;
    notify_nighttime?: boolean | null;
  } | null;
  user_notification_preference?: PreferenceEntry[] | null;
  /** Types of customers that the interpreter doesn't work for. */
  disallowed_customer_types?: CustomerTypeOfLanguage[] | null;
  /** Municipalities in which the interpreter doesn't work. */
  black_listed_municipalities?: { municipality_id: Id }[] | null;
  /** Interpreters that the customer has blocked. */
  blacklisted_users?: Blocked[] | null;
  training_records?: TrainingRecord[] | null;
  survey?: Survey[] | null;
  slider?: SlideSeries[] | null;
};

/** The profile that a form was filled from. `preferences` are its notification settings. */
export type ShownProfile = User & { preferences?: Record<string, any> };

/**
 * An interpreter whom the customer has blocked. `id` is the id of this entry, not of the
 * interpreter.
 */
export type Blocked = { id: number; translator?: { id: Id; name?: string | null } | null };

type TrainingRecord = {
  id: number;
  training?: { name?: string | null; badge_url?: string | null } | null;
};

export type StoredUser = User & { isActive: boolean; isLogout: boolean };

export type Tenant = {
  id: number;
  name: string;
  locale: string;
  default_to_language_id: Id;
  /** True if the user has chosen this tenant among several. */
  userSelected?: boolean;
  pivot?: { user_id: number };
  [field: string]: any;
};

export type Question = {
  id: number;
  title: string;
  /** "textarea", "radio" or "checkbox" */
  question_type: string;
  option_name?: string[] | null;
};

export type Survey = {
  id: number;
  title?: string;
  end_date: string;
  survey_question?: Question[] | null;
  pivot: { status: string; [field: string]: any };
  [field: string]: any;
};

/** Welcome slides. They are shown after the sign-in until the server has marked them as seen. */
export type SlideSeries = {
  id: number;
  pivot?: { status: number | boolean };
  slider_slide: { title: string; content: string; url: string | null }[];
};

/** A field of the job application form of Kalmeo, a partner company. `choices` are names by id. */
export type PartnerField = {
  key: string;
  choices?: Record<string, string> | null;
  opt_choices?: Record<string, Record<string, string>> | null;
};

export type Payroll = {
  id: number;
  /** "YYYY-MM" */
  month: string;
  gross_salary?: number | null;
  payment_date?: string | null;
  /** 1 while the month's pay can still change. */
  is_daily_preview?: number | null;
};

/** A question from the agency about a booking. */
export type BookingIssueComment = {
  id: number;
  booking_issue_id: number;
  /** The question, which may contain HTML. */
  comment: string | null;
  /** The users who should reply. Those with "upload" in `actions` may attach documents. */
  assigned_users?:
    | { pivot?: { actions?: string | null; deadline_date?: string | null } | null }[]
    | null;
  /** "issue_replied" once the user has answered. */
  actions: string | null;
  booking_issue: {
    booking_id: number;
    solved_at: string | null;
    type: { type: string; type_name: string };
    booking?: { type?: string | null; due?: string | null; language_name?: string | null } | null;
    [field: string]: any;
  } | null;
};

export type IssueGroups = Record<
  string,
  { issueTypeName: string; issues: (BookingIssueComment | Survey)[] }
>;

export type Picture = { uri: string; type?: string | null; [field: string]: any };
export type Attachments = Picture[];

export type IssueReply = {
  id: Id;
  data: Record<string, any>;
  attachments?: Attachments;
};

export type TicketComment = {
  id: number;
  /** May contain HTML. */
  body: string;
  updated_at: string;
  author: { name?: string | null; email?: string | null } | null;
  attachments?: { id: Id; path: string }[] | null;
};

export type Ticket = {
  id: number;
  title: string;
  body: string;
  /** The time of the last comment, "YYYY-MM-DD HH:mm:ss". */
  updated_at: string;
  created_at?: string | null;
  requester: TicketComment['author'];
  unread_reply?: number | null;
  /** The newest comment comes first. */
  comments?: TicketComment[] | null;
  /** The deadline for a reply. Null if no reply is expected. */
  deadline_date?: string | null;
  /** The issue that the ticket is about. Status 2 means resolved. */
  booking_issue?: { status?: number } | null;
};

export type NewTicket = {
  title: string;
  body: string;
  vt_user_id: Id;
  attachments: object[];
  [field: string]: unknown;
};

/**
 * A request to block an interpreter. Also contains the id of the customer, in a field whose name
 * depends on the form.
 */
export type Block = { translator_id: Id; [field: string]: unknown };

export type Statistics = {
  received: number;
  accepted: number;
  booking_type: Record<string, number>;
  emergency: { received: number; accepted: number };
  feedbacks: { total: number; low_rating: { type: string; total: number }[]; positive: number };
  exclusive: { received: number; accepted: number };
  non_exclusive: { received: number; accepted: number };
  top_language: { name: string; total: number; completed: number }[];
  /** The query with the period of these figures. The app adds it to the response. */
  query?: string;
};

/** `answer` is a text, the chosen option, or several options. */
export type Answer = { user_id: number; question_id: number; answer: string | string[] };

/** The answers to a survey. The server misspells `suvey_id`. */
export type SurveyResponse = { suvey_id: Id; user_id: Id; response: Answer[] };
