import { AppStore, type Action } from '@/core/appStore';
import { PusherBookingEvents as events } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import type { Booking } from '../bookings/records';
import { payloadAction, plainAction } from '../kit';
import { notifications } from '../notifications';

declare module '@/core/appStore' {
  interface RootState {
    socketio: {};
  }
  interface ActionFields {
    SOCKETIO_BOOKINGS_EXPIRED: { payload: Booking };
    SOCKETIO_BOOKINGS_UPDATED: { payload: Booking };
    SOCKETIO_BOOKINGS_CANCELLED: { payload: Booking };
    SOCKETIO_BOOKINGS_WITHDRAWN: { payload: Booking };
    SOCKETIO_BOOKINGS_ACCEPTED: { data: Partial<Booking> & { booking?: Booking } };
  }
}

export const actions = {
  init: plainAction('SOCKETIO_INIT'),
  onBookingsCreated: plainAction('SOCKETIO_BOOKINGS_CREATED'),
  /** `data` is the booking, or the data of an event that contains the booking. */
  onBookingsAccepted: (
    data: Booking | { booking?: Booking },
  ): Action<'SOCKETIO_BOOKINGS_ACCEPTED'> => ({
    type: 'SOCKETIO_BOOKINGS_ACCEPTED',
    data,
  }),
  onBookingsExpired: payloadAction('SOCKETIO_BOOKINGS_EXPIRED'),
  onBookingsUpdated: payloadAction('SOCKETIO_BOOKINGS_UPDATED'),
  onBookingsCancelled: payloadAction('SOCKETIO_BOOKINGS_CANCELLED'),
  onBookingsWidthrawn: payloadAction('SOCKETIO_BOOKINGS_WITHDRAWN'),
};

const { getAllNotifications, getNotification } = notifications.actions;

/** After these events, the whole list of notifications is reloaded. */
const listEvents: string[] = [
  'notification.read.single',
  'notification.read.all.regular',
  'notification.read.all.inbox',
  events.expired,
  events.notMatching,
  events.updated,
  events.cancelled,
];

/** After these events, the new notification is added to the list. `data.action` is its type. */
const notificationEvents: string[] = [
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

const bookingActions: Record<string, (booking: any) => Action> = {
  'booking.accepted.by.admin': actions.onBookingsAccepted,
  [events.withdrawn]: actions.onBookingsCancelled,
  [events.expired]: actions.onBookingsExpired,
  [events.notMatching]: actions.onBookingsWidthrawn,
  [events.updated]: actions.onBookingsUpdated,
  [events.cancelled]: actions.onBookingsCancelled,
};

const reloadActions: Record<string, () => Action> = {
  'booking-issue.events.reminder': () => ({ type: 'USER_GET_MY_ISSUES' }),
  'survey.created': () => ({ type: 'USER_GET_USER_DETAILS' }),
  'blog.created': () => ({ type: 'BLOG_GET_URGENT_INFO' }),
};

type Role = { isCustomer: boolean; isTranslator: boolean };

/** Creates a listener that turns the server's realtime events into actions. */
export const createEventHandler =
  ({ isCustomer, isTranslator }: Role) =>
  (name: string, data: any) => {
    const { dispatch } = AppStore;
    CrashReporter.logScreenWithAction(`Socket: ${name}`);
    if (isTranslator && (name === events.created || name === events.potential))
      dispatch(actions.onBookingsCreated());
    if (isCustomer && name === events.accepted) {
      EventBus.emit('notify-channel:BOOKINGS_ACCEPTED', data);
      dispatch(actions.onBookingsAccepted(data));
    }
    if (isCustomer && name === events.cancelled)
      EventBus.emit('notify-channel:BOOKINGS_CANCELLED', data);
    if (listEvents.includes(name)) dispatch(getAllNotifications({ again: true }));
    if (notificationEvents.includes(name) && data.action) dispatch(getNotification(data.action));
    if (Object.hasOwn(reloadActions, name)) dispatch(reloadActions[name]());
    if (Object.hasOwn(bookingActions, name)) dispatch(bookingActions[name](data.booking ?? {}));
  };
