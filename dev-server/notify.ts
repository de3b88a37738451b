import type { Api } from './api.ts';
import type { Booking } from './seed/booking.ts';
import { formatDateTime } from './clock.ts';
import { nextId } from './lists.ts';
import { createNotificationData } from './notificationTypes.ts';
import type { AdditionalData } from './push.ts';
import type { Person } from './seed/people.ts';
import { serializeBooking } from './serializeBooking.ts';

/**
 * Types of notifications that have a realtime event of the same name. On this event, the app loads
 * the notification.
 */
const typesWithEvent = [
  'survey.created',
  'blog.created',
  'booking-issue.inbox',
  'booking-issue.events.reminder',
  'booking-issue.customer.report',
  'translator.update.session',
  'feedback.created',
  'booking-report-session.reminder',
  'booking-feedback.reminder',
  'booking.ended',
  'booking.late_cancel',
  'booking.withdrawn',
  'booking.started',
  'booking.accepted',
  'ticket.created',
  'booking.accepted.by.admin',
];

export type ServerContext = Pick<Api, 'data' | 'emit'>;

export interface Notice {
  event?: string;
  /** The type of the entry in the user's list of notifications. `details` has its data. */
  notification?: string;
  details?: Record<string, unknown>;
  /** The type of the push notification. `payload` has its data. */
  push?: string;
  payload?: Record<string, unknown>;
  sound?: string;
}

/** Stores a push notification until the test control `openPush` opens it. */
export function queuePush(
  { data }: ServerContext,
  user_id: number,
  additionalData: AdditionalData,
  sound?: string,
) {
  data.pushes.push({ user_id, additionalData, ...(sound && { sound }) });
}

/**
 * Sends a realtime event, an entry in the user's list of notifications, and a push notification.
 * `notice` says which of them.
 */
export function notify(context: ServerContext, person: Person, booking: Booking, notice: Notice) {
  const { data, emit } = context;
  const { notification, details, push, payload, sound } = notice;
  const event = notice.event ?? typesWithEvent.find((each) => each === notification);
  if (notification) {
    data.notifications.unshift({
      id: nextId(data.notifications),
      user_id: person.id,
      inbox: false,
      created_at: formatDateTime(new Date()),
      read_at: null,
      data: { ...createNotificationData(data, person.id, notification, booking), ...details },
    });
  }
  if (push) {
    const { id, due, type } = booking;
    queuePush(context, person.id, { type: push, payload: { id, due, type, ...payload } }, sound);
  }
  if (event) {
    // The app reads the type of the notification from `action`.
    const action = notification ?? event;
    emit(person.id, event, { action, booking: serializeBooking(data, person, booking) });
  } else if (notification) {
    // Reminders and some other types have no event of their own. Send a general one, so that the app
    // updates its number of unread notifications.
    emit(person.id, 'notification.read.single');
  }
}
