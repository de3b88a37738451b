import type { Booking } from './seed/booking.ts';
import type { AdditionalData } from './push.ts';
import { seedBookings } from './seed/bookings.ts';
import { seedContent } from './seed/content.ts';
import { seedFiles } from './seed/files.ts';
import { type Person, seedPeople } from './seed/people.ts';
import { resetOrganisations } from './seed/reference.ts';

export interface StoredFile {
  uuid: string;
  key: string;
  type: string;
  /** Null until the file is uploaded. */
  content: Buffer | null;
}

export interface Maintenance {
  // Real servers send these flags as boolean, number or text, so tests can use any of these types.
  fully_closed: boolean | number | string;
  read_only: boolean | number | string;
}

export interface Feedback {
  id: number;
  booking_id: number;
  rating: number;
  comment: string;
  review_from_id: number;
  review_to_id: number;
  is_rejected: number;
  updated_at: string;
}

export interface Notification {
  id: number;
  user_id: number;
  /** True for notifications about inbox messages. The app counts them separately. */
  inbox: boolean;
  created_at: string;
  read_at: string | null;
  data: Record<string, any> & { notification_type: string };
}

export interface Ticket {
  id: number;
  vt_user_id: number;
  title: string;
  body: string;
  created_at: string;
  updated_at: string;
  requester: { name: string; email: string };
  unread_reply: number;
  deadline_date: string | null;
  booking_issue: { id: number; status: number } | null;
  /** The replies to the message, newest first. */
  comments: {
    id: number;
    body: string;
    updated_at: string;
    author: { name: string; email: string };
    attachments: { id: string; path: string }[];
  }[];
}

/** A question by staff about a booking. `actions` is null until the user replies. */
export interface Issue {
  id: number;
  user_id: number;
  booking_issue_id: number;
  comment: string;
  actions: string | null;
  booking_issue: {
    id: number;
    booking_id: number;
    solved_at: string | null;
    created_at: string;
    type: { id: number; type: string; type_name: string };
  };
  assigned_users: { id: number; pivot: { actions: string; deadline_date: string } }[];
}

/** A conversation on the support chat's web page. `visitor` is a random id from the browser. */
export interface Chat {
  visitor: string;
  isOpen: boolean;
  lines: { isStaff: boolean; text: string }[];
}

export interface Expense {
  id: number;
  booking_id: number;
  status: 'pending' | 'approved' | 'rejected';
  type_id: number;
  amount: string;
  vat_amount: string;
  vat_rate: number;
  notes: string;
  attachments: { id: number; path: string; type: string }[];
}

/** Records without a type of their own: the server stores them as the app sends them. */
export type UntypedRecord = Record<string, any> & { id: number };

export interface Data {
  /** The URL of this server, for links to its web pages. Ends with "/". */
  url: string;
  people: Person[];
  /** Access token → user id, or "app" for the app's own token. */
  tokens: Map<string, number | 'app'>;
  /** Token of a mailed link → user id (to reset a password), or email address (to register). */
  links: Map<string, number | string>;
  mails: { to: string; subject: string; text: string }[];
  maintenance: Maintenance;
  files: StoredFile[];
  bookings: Booking[];
  feedback: Feedback[];
  notifications: Notification[];
  /** Push notifications that haven't been opened, newest last. */
  pushes: { user_id: number; additionalData: AdditionalData; sound?: string }[];
  tickets: Ticket[];
  issues: Issue[];
  chats: Chat[];
  /** Reports about problems with a booking. `path` is the key of the report's file. */
  reports: { id: number; booking_id: number; path: string }[];
  payrolls: UntypedRecord[];
  checkins: UntypedRecord[];
  documents: UntypedRecord[];
  blogs: UntypedRecord[];
  unavailableTimes: UntypedRecord[];
  schedules: UntypedRecord[];
  places: UntypedRecord[];
  expenses: Expense[];
  /** Submitted forms that the server only stores, such as surveys and applications. */
  forms: { kind: string; body: unknown }[];
}

export const seed = (url: string): Data => {
  resetOrganisations();
  const bookings = seedBookings(url);
  return {
    url,
    people: seedPeople(url),
    tokens: new Map(),
    links: new Map(),
    mails: [],
    pushes: [],
    maintenance: { fully_closed: false, read_only: false },
    files: seedFiles(),
    bookings,
    documents: [],
    chats: [],
    forms: [],
    ...seedContent(bookings),
  };
};
