import { stamp } from './clock.ts';
import { nextId, type Notification } from './data.ts';
import type { Desk } from './desk.ts';
import type { AdditionalData } from './push.ts';
import type { Booking } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { showBooking } from './show.ts';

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

export type House = Pick<Desk, 'data' | 'emit'>;

export interface News {
  /** The realtime event. */
  event?: string;
  /** The type under which it stands in the list of notifications, and what else it says there. */
  notification?: string;
  details?: Record<string, unknown>;
  /** The type of the push notification, and what it carries besides the booking. */
  push?: string;
  payload?: Record<string, unknown>;
}

/** Puts a notification on top of the person's list. */
export function notify({ data }: House, user_id: number, about: Notification['data']) {
  const notification = {
    id: nextId(data.notifications),
    user_id,
    inbox: false,
    created_at: stamp(new Date()),
    read_at: null,
    data: about,
  };
  data.notifications.unshift(notification);
  return notification;
}

/** Leaves a push notification on the person's phone, where it waits to be opened. */
export function sendPush({ data }: House, user_id: number, additionalData: AdditionalData) {
  data.pushes.push({ user_id, additionalData });
}

/** Tells a person what became of a booking: at once, in their list of notifications, and on the phone. */
export function tell(house: House, person: Person, booking: Booking, news: News) {
  const { event, notification, details, push, payload } = news;
  const { id: booking_id, due: booking_due, type } = booking;
  if (notification) {
    notify(house, person.id, {
      notification_type: notification,
      title: `Bokning #${booking_id}`,
      booking_id,
      booking_due,
      ...details,
    });
  }
  if (push) {
    const told = { id: booking_id, due: booking_due, type, ...payload };
    sendPush(house, person.id, { type: push, payload: told });
  }
  if (event) {
    house.emit(person.id, event, {
      action: notification ?? event,
      booking: showBooking(house.data, booking, person),
    });
  }
  // At other events the app looks at its list only when it is told that the list has changed.
  if (notification && !ANNOUNCING.includes(event ?? '')) {
    house.emit(person.id, 'notification.read.single');
  }
}
