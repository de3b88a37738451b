/*
 * Makes sample data for notifications: `createNotificationData` for entries in a user's list,
 * `createPushData` for push notifications. Both work on a given booking or let
 * `findSuitableBooking` choose one of the user's own by the type. They then add the fields that
 * belong to the type, taken from the booking, the user's ticket or the user's issue. `notify`
 * calls the first with its own booking and lays its own details over the result. The functions
 * only read the data.
 */
import { type Booking, Status } from './seed/booking.ts';
import { daysFromToday, formatDateTime } from './clock.ts';
import type { Data, Notification } from './data.ts';
import type { AdditionalData } from './push.ts';

// All types of notifications that the app knows, with sample data for each.

type SeedData = Pick<Data, 'bookings' | 'issues' | 'tickets'>;
type Details = Record<string, unknown>;

/**
 * A function rather than a constant, so that the deadline is counted from the day of the call,
 * even if the server has been running for days.
 */
const nextDeadline = () => formatDateTime(daysFromToday(5, '16:00'));
const createChangeDetails = ({ address, from_language_id, type }: Booking) => ({
  title: 'customer_changed_title',
  message: 'customer_changed_message',
  new_booking: { address, from_language_id, type },
});

/**
 * Types with an empty object need only the common fields from `createNotificationData`. They are
 * listed all the same, because `notificationTypes` takes its names from these keys.
 */
const detailsByType: Record<string, (booking: Booking) => Details> = {
  'booking.accepted': () => ({}),
  'booking.accepted.by.admin': () => ({}),
  'booking.started.reminder': () => ({}),
  'booking.cancelled': () => ({}),
  'booking.late_cancel': () => ({}),
  'booking.expired': () => ({}),
  'booking.ended': ({ id, session_time }) => ({
    title: `Bokning #${id} är avslutad`,
    message: `Tid: ${session_time ?? '–'}`,
  }),
  'booking.penalty': () => ({}),
  booking_translator_penalty_warning: () => ({}),
  'booking.not-pickup-warning': () => ({}),
  'booking-feedback.reminder': () => ({}),
  'booking-report-session.reminder': () => ({}),
  'translator.update.session': ({ session_time }) => ({ time: session_time ?? '00:45:00' }),
  'feedback.created': () => ({ rating: 5 }),
  'text.translation.cost.notification': () => ({}),
  'text-translation.can.resubmit': () => ({}),
  'text-translation.completed': () => ({}),
  'text-translation.deadline-reminder': () => ({
    title: 'text_translation_first_reminder_title',
    deadline: nextDeadline(),
    deadline_text: nextDeadline(),
  }),
  'translator-match-after-customer-changes': createChangeDetails,
  'translator-did-not-match-after-customer-changes': (booking) => ({
    ...createChangeDetails(booking),
    message: 'customer_changed_too_much_message',
  }),
  'blog.created': () => ({ blog_id: 1, blog_title: 'Nya öppettider i jul' }),
  'survey.created': () => ({
    survey_title: 'Hur fungerar videotolkning?',
    deadline: nextDeadline(),
  }),
  // A separate type from `survey.created`, spelled with an underscore, with the same data.
  survey_created: () => ({ survey_title: 'Hur fungerar videotolkning?', deadline: nextDeadline() }),
};

/**
 * Entries of these types refer to a ticket: `createNotificationData` adds its title and id.
 */
const inboxTypes = [
  'ticket.created',
  'ticket.user.created',
  'ticket.user.commented',
  'user_inbox',
  'booking-issue.inbox',
];
/**
 * Entries of these types carry the id and comment of an issue, and a deadline.
 */
const issueTypes = [
  'booking-issue.events.reminder',
  'booking-issue.customer.report',
  'booking-issue.send-report',
];

/**
 * The three sources have no name in common, so no type appears twice.
 */
export const notificationTypes = [...Object.keys(detailsByType), ...inboxTypes, ...issueTypes];

/**
 * Push types are separate from the types above. A new one needs an entry in `payloadByType` only
 * if the general payload with `id`, `due` and `type` doesn't suit it.
 */
export const pushTypes = [
  'text-translation-completed-to-customer',
  're-submit-text-translation',
  'text-translation-customer-price',
  'new-inbox-item-created',
  'new-inbox-item',
  'booking-issue-reminder',
  'translator-withdrawn-due-to-customer-change-booking-within-late-cancel-time',
  'translator-withdrawn-due-to-customer-change-booking-prior-to-late-cancel-time',
  'booking-message-created',
  'booking-message-updated',
  'booking-notes-reminder',
  'translator-match-after-customer-change-booking-language',
  'translator-match-after-customer-changes',
  'translator-match-after-customer-change-booking-address',
  'translator-match-after-customer-change-booking-type',
  'booking-type-changed',
  'update-video-physical-address',
  'booking-created',
  'potential-booking',
  'booking-updated-potential-booking',
  'potential-birthday',
  'specific-translator-potential-booking',
  'specific-translator-potential-booking-time-slots',
  'emergency-potential-booking',
  'potential-time-slots-booking',
  'availability-turned-off',
  'booking-translator-changed',
  'booking-accepted-time-slots',
  'booking-accepted',
  'booking-start-session-reminder',
  'booking-accepted-by-admin',
  'booking-time-slots-accepted-by-admin',
  'booking-cancelled',
  'booking-withdraw-by-translator',
  'booking-canceled-by-customer',
  'booking-expired',
  'booking-already-accepted',
  'birthday-push-notif',
  'birthday-card',
  'positive-rating',
  'positive-rating-to-customer',
  'new-survey-assigned',
  'survey-reminder-1',
  'survey-reminder-2',
  'blog-announcement',
  'messaging-centre-push',
  'booking-duration-exceed',
];

/**
 * Finds a booking of this user that fits the type of notification: a translation, a completed
 * booking or an assigned one.
 */
export function findSuitableBooking({ bookings }: SeedData, userId: number, type: string): Booking {
  // The user can be on either side of the booking, as customer or as interpreter.
  const own = bookings.filter((each) => [each.customer_id, each.translator_id].includes(userId));
  // The `^` applies to `text` only; `re-submit` may stand anywhere in the type.
  const isAboutTranslation = /^text|re-submit/.test(type);
  // For example, `booking-feedback.reminder` looks for a completed booking, while
  // `booking.started.reminder` matches none of these words and looks for an assigned one.
  const isAboutPast = /feedback|session|ended|issue|rating|penalty|pickup/.test(type);
  const status = isAboutPast ? Status.completed : Status.assigned;
  // The order sets the priority: a translation if the type is about one, then a booking with the
  // right status, then simply the first. The user needs at least one booking, as the callers read
  // its fields.
  return (
    own.find((each) => isAboutTranslation && each.text_translation) ??
    own.find((each) => each.status_id === status) ??
    own[0]
  );
}

export function createNotificationData(
  data: SeedData,
  userId: number,
  type: string,
  booking = findSuitableBooking(data, userId, type),
): Notification['data'] {
  // The first ticket and the first issue of the user stand in for the one that the notification is
  // about. Without any, their fields are undefined.
  const ticket = data.tickets.find((each) => each.vt_user_id === userId);
  const issue = data.issues.find((each) => each.user_id === userId);
  // Later fields replace earlier ones. For booking 12, `booking.ended` turns the title `Bokning
  // #12` into `Bokning #12 är avslutad`, while `feedback.created` keeps it and adds a rating. A
  // type that isn't in a list spreads `undefined` or `false`, which adds nothing.
  return {
    notification_type: type,
    title: `Bokning #${booking.id}`,
    booking_id: booking.id,
    booking_due: booking.due,
    ...detailsByType[type]?.(booking),
    ...(inboxTypes.includes(type) && { inbox_title: ticket?.title, email_id: ticket?.id }),
    ...(issueTypes.includes(type) && {
      id: issue?.id,
      booking_issue_id: issue?.booking_issue_id,
      comment: issue?.comment,
      deadline: nextDeadline(),
    }),
  };
}

export function createPushData(
  data: SeedData,
  userId: number,
  type: string,
  booking = findSuitableBooking(data, userId, type),
): AdditionalData {
  const { id, due, duration } = booking;
  const ticket_id = data.tickets.find((each) => each.vt_user_id === userId)?.id;
  // Unlike in `createNotificationData`, this is the inner `booking_issue`, which knows the booking
  // and the type of the issue.
  const issue = data.issues.find((each) => each.user_id === userId)?.booking_issue;
  // The payloads that differ from the general one. The sample change lengthens the booking by 30,
  // so a duration of 60 is announced as going from 60 to 90.
  const payloadByType: Record<string, Details> = {
    'new-inbox-item': { ticket_id },
    'new-inbox-item-created': { ticket_id },
    'booking-issue-reminder': { booking_id: issue?.booking_id, type: issue?.type },
    'booking-updated-potential-booking': {
      id,
      changes: { duration: { from: duration, to: duration + 30 } },
    },
    'positive-rating': { booking_id: id, rating: 5, comment: 'Lugn och tydlig. Tack!' },
    'positive-rating-to-customer': { booking_id: id, rating: 5, comment: 'Tydlig kallelse.' },
    'blog-announcement': { id: 1 },
    'messaging-centre-push': {
      title: 'Nya öppettider',
      content: '<p>Kundtjänsten svarar kl. 8–16 mellan helgerna.</p>',
      text_link: 'Läs mer',
      message_link: 'www.vantorel.example',
    },
  };
  // The outer `type` is that of the push notification; the one in the general payload is the type
  // of the booking.
  return { type, payload: payloadByType[type] ?? { id, due, type: booking.type } };
}
