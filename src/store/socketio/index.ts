import { call, delay } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { type Action, AppStore } from '@/core/appStore';
import { BookingStatus, PusherBookingEvents as events } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { BookingCache } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { parseCachedList } from '../bookings/listHelpers';
import type { Booking } from '../bookings/records';
import { isTaken } from '../bookings/rules';
import { historyLoadActions, reloadLists } from '../bookings/sagas/reloadLists';
import { actions as calendar } from '../calendar';
import {
  payloadAction,
  defineModule,
  isReadingBookings,
  surviveSignOut,
  plainAction,
  put,
  ignoreErrors,
  type Saga,
} from '../kit';
import { notifications } from '../notifications';
import { listLoadActions } from '../session/account';
import { closeChannel, openChannel } from './channel';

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
  /** `data` is the booking, or the event's data that contains it. */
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

/** These events change entries in the list of notifications, but add none. */
const silentEvents: string[] = [
  'notification.read.single',
  'notification.read.all.regular',
  'notification.read.all.inbox',
  events.expired,
  events.notMatching,
  events.updated,
  events.cancelled,
];

/** Events that add a notification to the list. Their field `action` contains its type. */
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

/** Actions for events about a booking. */
const bookingActions: Record<string, (booking: any) => Action> = {
  'booking.accepted.by.admin': actions.onBookingsAccepted,
  [events.withdrawn]: actions.onBookingsCancelled,
  [events.expired]: actions.onBookingsExpired,
  [events.notMatching]: actions.onBookingsWidthrawn,
  [events.updated]: actions.onBookingsUpdated,
  [events.cancelled]: actions.onBookingsCancelled,
};

/** Actions that load new questions, surveys and urgent news. */
const reloadActions: Record<string, () => Action> = {
  'booking-issue.events.reminder': () => ({ type: 'USER_GET_MY_ISSUES' }),
  'survey.created': () => ({ type: 'USER_GET_USER_DETAILS' }),
  'blog.created': () => ({ type: 'BLOG_GET_URGENT_INFO' }),
};

type Listener = { isCustomer: boolean; isTranslator: boolean };

/** Dispatches the actions that follow from an event, depending on the user's role. */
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
    if (isCustomer && name === events.cancelled)
      EventBus.emit('notify-channel:BOOKINGS_CANCELLED', data);
    if (silentEvents.includes(name)) dispatch(getAllNotifications({ again: true }));
    if (notificationEvents.includes(name) && data.action) dispatch(getNotification(data.action));
    if (Object.hasOwn(reloadActions, name)) dispatch(reloadActions[name]());
    if (Object.hasOwn(bookingActions, name)) dispatch(bookingActions[name](data.booking ?? {}));
  };

const cache = new BookingCache();

/** The channel belongs to the account: close it after a sign-out. */
function* disconnect() {
  closeChannel();
}

const { assigned, started, pending, planned } = BookingStatus;
const upcoming: number[] = [pending, assigned, started, planned];

function* offeredBookings(): Saga<Booking[] | undefined> {
  return parseCachedList(yield call(cache.getPotentialBooking));
}

/** Opens a list that has changed, but only if the user is reading one: forms stay open. */
const openList = (list: SceneKey) => {
  if (isReadingBookings()) Router.open(list);
};

/** Reloads the planned bookings if this booking is one of them, or was before. */
function* reloadPlanned({ id, status_id }: Booking) {
  const { plannedBookings: current } = AppStore.getState().bookings;
  if (status_id === planned || current.some((each) => each.id === id))
    yield put({ type: 'BOOKING_GET_PLANNED_BOOKINGS' });
}

/** Polling interval while the offers are loading, in ms. */
const POLLING_INTERVAL = 200;

/** The average delay before a failed list is loaded again, varied by up to 50 %. */
const RETRY_DELAY_MS = 60_000;
const retriedLoads: ActionType[] = [...listLoadActions, 'BOOKING_GET_ALL_MY_BOOKINGS'];

let isExpiredShown = false;

/** Shows one message if several bookings expire together, for example those of a group. */
const showExpired = (list: SceneKey, { id }: Partial<Booking>) => {
  EventBus.emit('turnOffCounter', id ?? true);
  if (isExpiredShown) return;
  isExpiredShown = true;
  const end = () => {
    isExpiredShown = false;
  };
  const onPress = () => {
    end();
    openList(list);
  };
  showAlert(get('APP_NAME'), get('BOOKING_EXPIRED'), [{ text: get('OK'), onPress }], end);
};

const sagas = [
  ...surviveSignOut({ ACCOUNT_LEFT: disconnect }),
  ...ignoreErrors({
    *SOCKETIO_INIT() {
      const { user } = AppStore.getState();
      openChannel(user, handleEvent(user));
    },

    /**
     * Retries a failed load after about a minute. An event triggers a load only once, and the user
     * may be on a screen that doesn't show the failure.
     */
    *'LOAD_FAILED.every'({ payload: type, isRejected }) {
      if (isRejected || !retriedLoads.includes(type)) return;
      const lastFailure = () => AppStore.getState().loads.failed[type];
      const failure = lastFailure();
      yield delay(RETRY_DELAY_MS * (0.5 + Math.random()));
      if (lastFailure() !== failure) return;
      // These two lists are loaded page by page: reload all pages loaded so far, not only the first
      // one.
      const isPaged = type === 'GET_NOTIFICATIONS' || type === 'BLOG_GET_BLOGS';
      yield put(isPaged ? { type, payload: { again: true } } : { type });
    },

    *SOCKETIO_BOOKINGS_CREATED() {
      // Wait for the running load. Restarting it for each new offer could postpone the list
      // forever.
      while (AppStore.getState().bookings.isPotentialFetching) yield delay(POLLING_INTERVAL);
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    },

    *SOCKETIO_BOOKINGS_ACCEPTED({ data }) {
      const { isCustomer, isTranslator } = AppStore.getState().user;
      if (isCustomer) {
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
        openList('customerMyBooking');
      }
      if (!isTranslator) return;
      yield put({ type: 'USER_GET_USER_DETAILS' });
      const offered = yield* offeredBookings();
      const accepted = data.booking ?? data;
      const taken = offered?.find(({ id }) => id === accepted.id);
      if (taken) {
        yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
        yield put(calendar.removeBookingInNativeCalendar(taken.id));
      }
      yield put({ type: 'CALENDAR_RELOAD_CALENDAR_EVENTS' });
    },

    *SOCKETIO_BOOKINGS_EXPIRED({ payload: booking }) {
      const { isCustomer, isTranslator } = AppStore.getState().user;
      if (isCustomer) showExpired('customerMyBooking', booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      if (isCustomer) yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      if (!isTranslator) return;
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.updateCalenderEvents(booking));
      showExpired('translatorMyBooking', booking);
    },

    *SOCKETIO_BOOKINGS_UPDATED({ payload: booking }) {
      const { isTranslator } = AppStore.getState().user;
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield put({ type: 'USER_GET_USER_DETAILS' });
      if (isTranslator && booking.status_id !== pending)
        yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      // Remove the offer from its old time in the calendar.
      else if (isTranslator) yield put(calendar.updateCalenderEvents(booking));
      yield* reloadPlanned(booking);
      if (!upcoming.includes(booking.status_id)) yield* reloadLists(historyLoadActions);
      if (booking.status_id === assigned || booking.status_id === started) return;
      yield put(calendar.showHistoricToCalendar());
      if (!isTaken(booking)) yield put(calendar.removeBookingInNativeCalendar(booking.id));
    },

    *SOCKETIO_BOOKINGS_CANCELLED({ payload: booking }) {
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield* reloadPlanned(booking);
      yield* reloadLists(historyLoadActions);
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.updateCalenderEvents(booking));
      yield put(calendar.removeBookingInNativeCalendar(booking.id));
    },

    *SOCKETIO_BOOKINGS_WITHDRAWN({ payload: booking }) {
      // Remove the booking from the app's calendar first. Otherwise the next sync copies it to the
      // device's calendar again.
      yield put(calendar.updateCalenderEvents(booking));
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.removeBookingInNativeCalendar(booking.id));
    },
  }),
];

/** Turns the server's realtime events into actions. */
export const socketio = defineModule({
  name: 'socketio',
  state: {},
  actions,
  reducers: {},
  sagas,
});
