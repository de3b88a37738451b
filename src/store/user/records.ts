import type { Id } from '@/core/http/endpoints';

export type { Id };

/** The profile of a signed-in person; the back-end sends more than is named here. */
export type User = {
  id: number;
  /** The role's id. */
  type: number | string;
  email: string;
  name: string;
  username?: string | null;
  translator_data?: { id: number; photo?: string | null; [field: string]: any } | null;
  customer_data?: { department_id?: number; photo?: string | null; [field: string]: any } | null;
  survey?: Survey[] | null;
  slider?: SlideSeries[] | null;
  [field: string]: any;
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

export type Survey = {
  id: number;
  end_date: string;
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

/** A question of the agency about a booking, put to the user. */
export type IssueComment = {
  id: number;
  /** "issue_replied" once the user has answered. */
  actions: string | null;
  booking_issue: {
    booking_id: number;
    solved_at: string | null;
    type: { type: string; type_name: string };
    [field: string]: any;
  } | null;
  [field: string]: any;
};

export type IssueGroups = Record<
  string,
  { issueTypeName: string; issues: (IssueComment | Survey)[] }
>;

/** A file that the user picked on the device. */
export type Picture = { uri: string; type: string; [field: string]: any };
export type Attachments = Picture[];

export type IssueReply = {
  /** The booking issue's. */
  id: Id;
  data: Record<string, any>;
  attachments?: Attachments;
};

/** One support conversation of the inbox service. */
export type Ticket = { [field: string]: any };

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
