import { stamp } from './clock.ts';
import { nextId } from './data.ts';
import type { Api } from './api.ts';
import { notificationData } from './notificationTypes.ts';
import type { AdditionalData } from './push.ts';
import type { Booking } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { serializeBooking } from './serializeBooking.ts';

/** Events at which the app fetches the notification that their `action` names. */
const ANNOUNCING = [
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
  /** The realtime event. */
  event?: string;
  /** The type under which it stands in the list of notifications, and what else it says there. */
  notification?: string;
  details?: Record<string, unknown>;
  /** The type of the push notification, and what it carries besides the booking. */
  push?: string;
  payload?: Record<string, unknown>;
  /** The file of the app that the phone plays. */
  sound?: string;
}

/** Leaves a push notification on the person's phone, where it waits to be opened. */
export function sendPush(
  { data }: ServerContext,
  user_id: number,
  additionalData: AdditionalData,
  sound?: string,
) {
  data.pushes.push({ user_id, additionalData, ...(sound && { sound }) });
}

/** Tells a person what became of a booking: at once, in their list of notifications, and on the phone. */
export function notify(context: ServerContext, person: Person, booking: Booking, notice: Notice) {
  const { data, emit } = context;
  const { notification, details, push, payload, sound } = notice;
  const event = notice.event ?? ANNOUNCING.find((each) => each === notification);
  if (notification) {
    data.notifications.unshift({
      id: nextId(data.notifications),
      user_id: person.id,
      inbox: false,
      created_at: stamp(new Date()),
      read_at: null,
      data: { ...notificationData(data, person.id, notification, booking), ...details },
    });
  }
  if (push) {
    const { id, due, type } = booking;
    sendPush(context, person.id, { type: push, payload: { id, due, type, ...payload } }, sound);
  }
  if (event) {
    const action = notification ?? event;
    emit(person.id, event, { action, booking: serializeBooking(data, booking, person) });
  }
  // Reminders and the like have no event of their own.
  if (notification && !event) emit(person.id, 'notification.read.single');
}
