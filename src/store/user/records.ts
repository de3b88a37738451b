import type { Id } from '@/core/http/endpoints';
import type { CustomerTypeOfLanguage } from '../languages/service';

export type { Id };

/** What the agency knows of an interpreter besides. */
export type Interpreter = {
  /** Another one than the user's. */
  id: number;
  photo?: string | null;
  address?: string | null;
  address2?: string | null;
  city?: string | null;
  is_employee?: boolean | null;
  /** They say by weeks when they can work. */
  schedule_enabled?: boolean | null;
  /** They may say that they are free at once, and until when. */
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

/** The same of a customer. */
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
  /** Whom they ask for, as long as they choose nobody else. */
  translator_levels_setting?: Id[] | null;
};

/** What a profile has for one kind of notification. */
export type PreferenceEntry = {
  template?: { id: Id; template_name: string } | null;
  android_sound_file?: string | null;
  [flag: string]: unknown;
};

/** The profile of a signed-in person, as far as the app reads it. */
export type User = {
  id: number;
  /** The role's id. */
  type: number | string;
  email: string;
  name: string;
  username?: string | null;
  phone?: string | null;
  mobile?: string | null;
  gender?: string | null;
  /** Of an organisation, its number. */
  dob?: string | null;
  translator_data?: Interpreter | null;
  customer_data?: Customer | null;
  /** Those that an interpreter speaks. */
  languages?: { language_id: Id; name: string; level?: { code?: string } | null }[] | null;
  /** How a customer may have interpreters take part. */
  booking_types?: { booking_type?: string }[] | null;
  customer_notification_types?: Record<string, any>[] | null;
  translator_notification_setting?: {
    notify?: boolean | null;
    notify_emergency?: boolean | null;
    notify_nighttime?: boolean | null;
  } | null;
  user_notification_preference?: PreferenceEntry[] | null;
  /** For whom, and where, an interpreter doesn't work. */
  disallowed_customer_types?: CustomerTypeOfLanguage[] | null;
  black_listed_municipalities?: { municipality_id: Id }[] | null;
  blacklisted_users?: Blocked[] | null;
  training_records?: TrainingRecord[] | null;
  survey?: Survey[] | null;
  slider?: SlideSeries[] | null;
};

/** The profile that a form was filled from, with the record of its notifications where they have one. */
export type ShownProfile = User & { preferences?: Record<string, any> };

/** An interpreter whom a customer has blocked. */
export type Blocked = { id: number; translator?: { id: Id; name?: string | null } | null };

/** A course that an interpreter has passed. */
type TrainingRecord = {
  id: number;
  training?: { name?: string | null; badge_url?: string | null } | null;
};

/** An account as the device keeps it. */
export type StoredUser = User & { isActive: boolean; isLogout: boolean };

export type Tenant = {
  id: number;
  name: string;
  /** Language code. */
  locale: string;
  default_to_language_id: Id;
  /** The user picked it, and may pick again. */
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

/** Slides that the agency shows somebody, until they have seen enough of them. */
export type SlideSeries = {
  id: number;
  pivot?: { status: number | boolean };
  slider_slide: { title: string; content: string; url: string | null }[];
};

/** What the partner firm asks of who applies; its lists are records of names by their ids. */
export type PartnerField = {
  key: string;
  choices?: Record<string, string> | null;
  opt_choices?: Record<string, Record<string, string>> | null;
};

/** What an interpreter is paid for a month. */
export type Payroll = {
  id: number;
  /** "YYYY-MM" */
  month: string;
  gross_salary?: number | null;
  payment_date?: string | null;
  /** 1 while the month is still being reckoned. */
  is_daily_preview?: number | null;
};

/** A question of the agency about a booking, put to the user. */
export type BookingIssueComment = {
  id: number;
  booking_issue_id: number;
  /** What is asked; may hold tags. */
  comment: string | null;
  /** Of whom. Who may hand in documents has "upload" among the actions. */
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

/** A file that the user picked on the device. */
export type Picture = { uri: string; type?: string | null; [field: string]: any };
export type Attachments = Picture[];

export type IssueReply = {
  /** The booking issue's. */
  id: Id;
  data: Record<string, any>;
  attachments?: Attachments;
};

export type TicketComment = {
  id: number;
  /** May hold tags. */
  body: string;
  updated_at: string;
  author: { name?: string | null; email?: string | null } | null;
  attachments?: { id: Id; path: string }[] | null;
};

/** One support conversation of the inbox service. */
export type Ticket = {
  id: number;
  title: string;
  body: string;
  /** Of the last message in it, "YYYY-MM-DD HH:mm:ss". */
  updated_at: string;
  /** Of the first one, where the inbox service tells it. */
  created_at?: string | null;
  /** Who began it. */
  requester: TicketComment['author'];
  unread_reply?: number | null;
  /** The latest first. */
  comments?: TicketComment[] | null;
  /** Until when the user can answer; null when nobody waits for it. */
  deadline_date?: string | null;
  /** What it is about; 2 when that is resolved. */
  booking_issue?: { status?: number } | null;
};

/** One that is about to be begun. */
export type NewTicket = {
  title: string;
  body: string;
  vt_user_id: Id;
  attachments: object[];
  [field: string]: unknown;
};

/** By which a customer blocks an interpreter; forms name the customer in different ways. */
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
};

/** One answer of a survey: typed words, the chosen option, or the ticked ones. */
export type Answer = { user_id: number; question_id: number; answer: string | string[] };

/** As the back-end takes it, its spelling included. */
export type SurveyResponse = { suvey_id: Id; user_id: Id; response: Answer[] };
