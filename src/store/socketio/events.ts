import { AppStore, type Action } from '@/core/appStore';
import { PusherBookingEvents as events } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { notifications } from '../notifications';
import { actions } from './actions';

const { getAllNotifications, getNotification } = notifications.actions;

/** After these the list of notifications is another one, without any word of what is new in it. */
const unsaid: string[] = [
  'notification.read.single',
  'notification.read.all.regular',
  'notification.read.all.inbox',
  events.expired,
  events.notMatching,
  events.updated,
  events.cancelled,
];

/** Each comes with a new notification, whose type is the event's `action`. */
const announced: string[] = [
  'survey.created',
  'blog.created',
  'booking-issue.inbox',
  'booking-issue.events.reminder',
  'booking-issue.customer.report',
  'translator.update.session',
  'feedback.created',
  'booking-report-session.reminder',
  'booking-feedback.reminder',
  events.ended,
  'booking.late_cancel',
  events.withdrawn,
  events.started,
  events.accepted,
  'ticket.created',
  'booking.accepted.by.admin',
];

/** What becomes of the booking that an event carries. */
const changes: Record<string, (booking: any) => Action> = {
  'booking.accepted.by.admin': actions.onBookingsAccepted,
  [events.withdrawn]: actions.onBookingsCancelled,
  [events.expired]: actions.onBookingsExpired,
  [events.notMatching]: actions.onBookingsWidthrawn,
  [events.updated]: actions.onBookingsUpdated,
  [events.cancelled]: actions.onBookingsCancelled,
};

type Listener = { isCustomer: boolean; isTranslator: boolean };

/** Passes on what the back-end tells a user of this role. */
export const handleEvent =
  ({ isCustomer, isTranslator }: Listener) =>
  (name: string, data: any) => {
    const { dispatch } = AppStore;
    CrashReporter.logScreenWithAction(`Socket: ${name}`);
    if (isTranslator && (name === events.created || name === events.potential))
      dispatch(actions.onBookingsCreated());
    if (isCustomer && name === events.accepted) {
      EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', data);
      dispatch(actions.onBookingsAccepted(data));
    }
    if (unsaid.includes(name)) dispatch(getAllNotifications({ again: true }));
    if (announced.includes(name) && data.action) dispatch(getNotification(data.action));
    if (Object.hasOwn(changes, name)) dispatch(changes[name](data.booking ?? {}));
  };
