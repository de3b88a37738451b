import type { AdditionalData } from './push.ts';
import type { Booking } from './seed/booking.ts';
import { seedBookings } from './seed/bookings.ts';
import { seedContent } from './seed/content.ts';
import { seedFiles } from './seed/files.ts';
import { type Person, seedPeople } from './seed/people.ts';
import { forgetNewPlaces } from './seed/reference.ts';

export interface StoredFile {
  uuid: string;
  key: string;
  type: string;
  /** Null until the file has been uploaded. */
  content: Buffer | null;
}

export interface Maintenance {
  // The app must read a switch as a boolean, a number or a text, so a test may set any of them.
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
  /** Inbox messages are counted apart. */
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
  /** The latest first. */
  comments: {
    id: number;
    body: string;
    updated_at: string;
    author: { name: string; email: string };
    attachments: { id: string; path: string }[];
  }[];
}

/** What the agency asks of a person about a booking, with the person's answer once it is there. */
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

/** A talk on the support's chat page, which knows its visitors only by their browsers. */
export interface Chat {
  visitor: string;
  isOpen: boolean;
  lines: { isStaff: boolean; text: string }[];
}

/** What an interpreter paid for a booking. */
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

/** Records that are kept as the app sends them, or shown as they are. */
export type Loose = Record<string, any> & { id: number };

/** Everything the agency knows. It lives in memory, and `seed()` begins it anew. */
export interface Data {
  people: Person[];
  /** Access token to the person's id, or "app" for a token of the app itself. */
  tokens: Map<string, number | 'app'>;
  /** Token of a mailed link to what it is for: a person's id, or a new customer's address. */
  links: Map<string, number | string>;
  /** What would have been mailed; a development machine sends no mail. */
  mails: { to: string; subject: string; text: string }[];
  maintenance: Maintenance;
  files: StoredFile[];
  bookings: Booking[];
  feedback: Feedback[];
  notifications: Notification[];
  /** What lies on people's phones, the latest last. */
  pushes: { user_id: number; additionalData: AdditionalData; sound?: string }[];
  tickets: Ticket[];
  issues: Issue[];
  /** The latest to be begun is the last. */
  chats: Chat[];
  /** What the agency wrote about bookings that went wrong. */
  reports: { id: number; booking_id: number; path: string }[];
  payrolls: Loose[];
  checkins: Loose[];
  documents: Loose[];
  blogs: Loose[];
  unavailableTimes: Loose[];
  schedules: Loose[];
  places: Loose[];
  expenses: Expense[];
  /** Filled-in forms that nobody here reads: surveys and applications. */
  forms: { kind: string; body: unknown }[];
}

export const seed = (): Data => {
  forgetNewPlaces();
  const bookings = seedBookings();
  return {
    people: seedPeople(),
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

export const nextId = (list: { id: number }[]) => Math.max(0, ...list.map(({ id }) => id)) + 1;
