/*
 * Plays the part of staff who write to users, through inbox messages, questions about bookings and
 * the support chat. The controls take ids, look up the records and respond with 404 if one doesn't
 * exist, before they change anything. Messages and questions are first stored in the shared
 * `context.data` and then announced with `notify`; chat answers and solved questions only change
 * the stored data.
 */
import type { Booking } from '../seed/booking.ts';
import { daysFromToday, formatDateTime } from '../clock.ts';
import { type Ticket } from '../data.ts';
import { HttpError } from '../errors.ts';
import { findById, nextId } from '../lists.ts';
import { findSuitableBooking } from '../notificationTypes.ts';
import { type ServerContext, notify } from '../notify.ts';
import type { Person } from '../seed/people.ts';

/** The status of a solved question about a booking. */
const RESOLVED = 2;

const staff = { name: 'Vantorel', email: 'support@example.com' };

type MessageOptions = {
  ticket?: number;
  title?: string;
  /** When the user has to reply, as "YYYY-MM-DD HH:mm:ss". Null removes the deadline. */
  deadline?: string | null;
};

export interface MessageControls {
  /** Sends a message to a user's inbox. Returns its id. */
  sendInboxMessage: (userId: number, text: string, options?: MessageOptions) => number;
  /** Asks a user a question about a booking. Returns the id of the question. */
  askAboutBooking: (
    userId: number,
    text: string,
    about?: { booking?: number; deadline?: string },
  ) => number;
  /** Marks a question about a booking as solved, also in the inbox messages about it. */
  closeIssue: (issueId: number) => void;
  answerChat: (text?: string, isEnd?: boolean) => void;
}

/**
 * Returns the value without `undefined` in its type, so callers can use the result without another
 * check.
 */
function ensureFound<Found>(found: Found | undefined, what: string): Found {
  if (!found) throw new HttpError(404, `There is no such ${what}`);
  return found;
}

/**
 * Takes records that have already been looked up, unlike the control of the same name, which takes
 * ids. The default deadline is worked out on each call: a question asked on the 10th has to be
 * answered by the 13th at 16:00.
 */
export function askAboutBooking(
  context: ServerContext,
  person: Person,
  booking: Booking,
  comment: string,
  deadline_date = formatDateTime(daysFromToday(3, '16:00')),
) {
  const { issues } = context.data;
  const id = nextId(issues);
  // Numbered separately from `id`. The 800 gives the first one 801 and keeps `Math.max` from
  // returning -Infinity for an empty list; after 812 comes 813.
  const booking_issue_id = Math.max(800, ...issues.map((each) => each.booking_issue_id)) + 1;
  issues.push({
    id,
    user_id: person.id,
    booking_issue_id,
    comment,
    actions: null,
    booking_issue: {
      id: booking_issue_id,
      booking_id: booking.id,
      solved_at: null,
      created_at: formatDateTime(new Date()),
      type: { id: 1, type: 'low_feedback', type_name: 'Low Feedback' },
    },
    assigned_users: [{ id: person.id, pivot: { actions: 'reply,upload', deadline_date } }],
  });
  notify(context, person, booking, {
    notification: 'booking-issue.events.reminder',
    details: { id, booking_issue_id, comment, deadline: deadline_date },
  });
  return id;
}

/**
 * `unread_reply` starts at 0 because `sendInboxMessage` adds 1 for new messages and replies alike.
 */
const createTicket = (id: number, userId: number, title: string, body: string): Ticket => {
  const now = formatDateTime(new Date());
  return {
    id,
    vt_user_id: userId,
    title,
    body,
    created_at: now,
    updated_at: now,
    requester: staff,
    unread_reply: 0,
    deadline_date: null,
    booking_issue: null,
    comments: [],
  };
};

function sendInboxMessage(
  context: ServerContext,
  person: Person,
  text: string,
  { ticket: ticketId, title = 'Meddelande från Vantorel', deadline }: MessageOptions = {},
) {
  const { tickets } = context.data;
  const now = formatDateTime(new Date());
  let ticket: Ticket;
  if (ticketId) {
    // The message must belong to this user too, so another user's message id also leads to 404.
    // `title` has no effect on a reply.
    ticket = ensureFound(
      tickets.find(({ id, vt_user_id }) => id === ticketId && vt_user_id === person.id),
      'message',
    );
    const id = nextId(ticket.comments);
    // Added at the front, as `comments` is ordered from newest to oldest.
    ticket.comments.unshift({ id, body: text, updated_at: now, author: staff, attachments: [] });
  } else {
    ticket = createTicket(nextId(tickets), person.id, title, text);
    tickets.unshift(ticket);
  }
  ticket.updated_at = now;
  ticket.unread_reply += 1;
  // Leaving out the deadline keeps the current one, while null removes it.
  if (deadline !== undefined) ticket.deadline_date = deadline;

  const notification = ticketId ? 'ticket.user.commented' : 'ticket.created';
  // The message isn't tied to a booking, but `notify` takes one, so a booking that suits this type
  // of notification is used.
  const booking = findSuitableBooking(context.data, person.id, notification);
  notify(context, person, booking, {
    event: 'ticket.created',
    notification,
    details: { inbox_title: ticket.title, email_id: ticket.id },
    push: 'new-inbox-item',
    payload: { ticket_id: ticket.id },
  });
  return ticket.id;
}

export const createMessageControls = (context: ServerContext): MessageControls => {
  const { data } = context;
  const findUser = (id: number) => ensureFound(findById(data.people, id), 'user');
  return {
    sendInboxMessage: (userId, text, options) =>
      sendInboxMessage(context, findUser(userId), text, options),
    askAboutBooking(userId, text, { booking: bookingId, deadline } = {}) {
      const booking = bookingId
        ? ensureFound(findById(data.bookings, bookingId), 'booking')
        : findSuitableBooking(data, userId, 'booking-issue.events.reminder');
      // An undefined `deadline` makes the default of three days apply.
      return askAboutBooking(context, findUser(userId), booking, text, deadline);
    },
    closeIssue(issueId) {
      // `issueId` is the question's own `id`, as returned by `askAboutBooking`, not its
      // `booking_issue_id`.
      const issue = ensureFound(findById(data.issues, issueId), 'issue');
      issue.booking_issue.solved_at = formatDateTime(new Date());
      for (const { booking_issue } of data.tickets) {
        if (booking_issue?.id === issueId) booking_issue.status = RESOLVED;
      }
    },
    // Writes to the chat that was added last, even if it has ended. The text is added before the
    // chat is closed, so one call can both answer and end it. Nothing here opens a chat again: a
    // false `isEnd` leaves `isOpen` as it is.
    answerChat(text, isEnd) {
      const chat = ensureFound(data.chats.at(-1), 'chat');
      if (text) chat.lines.push({ isStaff: true, text });
      if (isEnd) chat.isOpen = false;
    },
  };
};
