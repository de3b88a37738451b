import { daysFromToday, stamp } from './clock.ts';
import { HttpError } from './requestSchema.ts';
import { nextId, type Ticket } from './data.ts';
import { notificationData } from './notificationTypes.ts';
import { personOf } from './bookingLifecycle.ts';
import type { Booking } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { type ServerContext, notify } from './notify.ts';

const staff = { name: 'Vantorel', email: 'support@example.com' };

type Letter = {
  /** The one that is gone on with; without it a new one begins. */
  ticket?: number;
  title?: string;
  /** Until when an answer is wanted, as "YYYY-MM-DD HH:mm:ss"; null wants none any more. */
  deadline?: string | null;
};

export interface MessageControls {
  /** Writes to somebody's inbox; gives the number of the letter. */
  write: (userId: number, text: string, letter?: Letter) => number;
  /** Wants to know something about a booking; gives the number of the question. */
  ask: (userId: number, text: string, about?: { booking?: number; deadline?: string }) => number;
  /** Takes a question for answered, and with it the letters about it. */
  close: (issueId: number) => void;
  /** Answers whoever came last to the chat page, and may end the talk. */
  chat: (text?: string, isEnd?: boolean) => void;
}

function needed<Found>(found: Found | undefined, what: string): Found {
  if (!found) throw new HttpError(404, `There is no such ${what}`);
  return found;
}

/** Asks what happened at a booking, by default within three days. */
export function ask(
  context: ServerContext,
  person: Person,
  booking: Booking,
  comment: string,
  deadline_date = stamp(daysFromToday(3, '16:00')),
) {
  const { issues } = context.data;
  const id = nextId(issues);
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
      created_at: stamp(new Date()),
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

function write(context: ServerContext, person: Person, text: string, letter: Letter = {}) {
  const { tickets, bookings } = context.data;
  const now = stamp(new Date());
  const { title = 'Meddelande från Vantorel', deadline } = letter;
  let ticket: Ticket;
  if (letter.ticket) {
    ticket = needed(
      tickets.find(({ id, vt_user_id }) => id === letter.ticket && vt_user_id === person.id),
      'letter',
    );
    const id = nextId(ticket.comments);
    ticket.comments.unshift({ id, body: text, updated_at: now, author: staff, attachments: [] });
  } else {
    ticket = {
      id: nextId(tickets),
      vt_user_id: person.id,
      title,
      body: text,
      created_at: now,
      updated_at: now,
      requester: staff,
      unread_reply: 0,
      deadline_date: null,
      booking_issue: null,
      comments: [],
    };
    tickets.unshift(ticket);
  }
  ticket.updated_at = now;
  ticket.unread_reply += 1;
  if (deadline !== undefined) ticket.deadline_date = deadline;

  const notification = letter.ticket ? 'ticket.user.commented' : 'ticket.created';
  const { booking_id } = notificationData(context.data, person.id, notification);
  notify(
    context,
    person,
    needed(
      bookings.find(({ id }) => id === booking_id)!,
      'booking',
    ),
    {
      event: 'ticket.created',
      notification,
      details: { inbox_title: ticket.title, email_id: ticket.id },
      push: 'new-inbox-item',
      payload: { ticket_id: ticket.id },
    },
  );
  return ticket.id;
}

/** What the agency's staff do when a lever makes them. */
export const createMessageControls = (context: ServerContext): MessageControls => {
  const { data } = context;
  const person = (id: number) => needed(personOf(context, id), 'user');
  return {
    write: (userId, text, letter) => write(context, person(userId), text, letter),
    ask(userId, text, { booking, deadline } = {}) {
      const { booking_id } = notificationData(data, userId, 'booking-issue.events.reminder');
      const asked = data.bookings.find(({ id }) => id === (booking ?? booking_id));
      return ask(context, person(userId), needed(asked, 'booking'), text, deadline);
    },
    close(issueId) {
      const issue = needed(
        data.issues.find(({ id }) => id === issueId),
        'question',
      );
      issue.booking_issue.solved_at = stamp(new Date());
      for (const { booking_issue } of data.tickets)
        if (booking_issue?.id === issueId) booking_issue.status = 2;
    },
    chat(text, isEnd) {
      const chat = needed(data.chats.at(-1), 'chat');
      if (text) chat.lines.push({ isStaff: true, text });
      if (isEnd) chat.isOpen = false;
    },
  };
};
