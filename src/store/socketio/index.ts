import { call, delay, select } from '@redux-saga/core/effects';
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
import { cachedList } from '../bookings/services/lists';
import type { Booking } from '../bookings/records';
import { isTaken } from '../bookings/rules';
import { historyLoadActions, reloadLists } from '../bookings/workers/reloadLists';
import { actions as calendar } from '../calendar';
import {
  payloadAction,
  defineModule,
  isReadingBookings,
  surviveSignOut,
  plainAction,
  put,
  ignoreErrors,
} from '../kit';
import { notifications } from '../notifications';
import { listLoadActions } from '../session/account';
import type { UserState } from '../user/slice';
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
  /** Takes the booking, or the whole event that holds it. */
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

/** After these, more waits for an answer, which the dashboard counts. */
const asking: Record<string, () => Action> = {
  'booking-issue.events.reminder': () => ({ type: 'USER_GET_MY_ISSUES' }),
  'survey.created': () => ({ type: 'USER_GET_USER_DETAILS' }),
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
    if (isCustomer && name === events.cancelled)
      EventBus.emit('notify-channel:BOOKINGS_CANCELLED', data);
    if (unsaid.includes(name)) dispatch(getAllNotifications({ again: true }));
    if (announced.includes(name) && data.action) dispatch(getNotification(data.action));
    if (Object.hasOwn(asking, name)) dispatch(asking[name]());
    if (Object.hasOwn(changes, name)) dispatch(changes[name](data.booking ?? {}));
  };

const cache = new BookingCache();

/** The channel is one person's: it ends when the account is left. */
// oxlint-disable-next-line require-yield
function* leave() {
  closeChannel();
}

const { assigned, started, pending, planned } = BookingStatus;
const ahead: number[] = [pending, assigned, started, planned];

function* offeredBookings(): Generator<any, Booking[] | undefined, any> {
  return cachedList(yield call(cache.getPotentialBooking));
}

/** Shows a list that has changed to those who are reading one, and takes nobody out of a form. */
const show = (list: SceneKey) => {
  if (isReadingBookings()) Router.open(list);
};

/** Loads the planned bookings when this one joins them, or has changed among them. */
function* reloadPlanned({ id, status_id }: Booking): Generator<any, void, any> {
  const held: Booking[] = yield select(({ bookings }) => bookings.plannedBookings);
  if (status_id === planned || held.some((each) => each.id === id))
    yield put({ type: 'BOOKING_GET_PLANNED_BOOKINGS' });
}

/** Milliseconds between two looks at whether the offers have come. */
const MOMENT = 200;

/** Milliseconds until a list that couldn't be loaded is asked for again, or half as many more or less. */
const RETRY_DELAY_MS = 60_000;
const awaited: ActionType[] = [...listLoadActions, 'BOOKING_GET_ALL_MY_BOOKINGS'];

let isSayingExpired = false;

/** Several that expire together, as those of a group do, are said once: the words name none of them. */
const sayExpired = (list: SceneKey, { id }: Partial<Booking>) => {
  EventBus.emit('turnOffCounter', id ?? true);
  if (isSayingExpired) return;
  isSayingExpired = true;
  const end = () => {
    isSayingExpired = false;
  };
  const onPress = () => {
    end();
    show(list);
  };
  showAlert(get('APP_NAME'), get('BOOKING_EXPIRED'), [{ text: get('OK'), onPress }], end);
};

const sagas = [
  ...surviveSignOut({ ACCOUNT_LEFT: leave }),
  ...ignoreErrors({
    *SOCKETIO_INIT() {
      const user: UserState = yield select((state) => state.user);
      openChannel(user, handleEvent(user));
    },

    /** What asked for the list comes once, and people may not have it in front of them. */
    *'LOAD_FAILED.every'({ payload: type, isRefused }): Generator<any, void, any> {
      if (isRefused || !awaited.includes(type)) return;
      const lastFailure = select(({ loads }) => loads.failed[type]);
      const failure = yield lastFailure;
      yield delay(RETRY_DELAY_MS * (0.5 + Math.random()));
      if ((yield lastFailure) !== failure) return;
      yield put(type === 'GET_NOTIFICATIONS' ? getAllNotifications({ again: true }) : { type });
    },

    *SOCKETIO_BOOKINGS_CREATED() {
      // Begun anew for each, the list would never come while offers come faster.
      while (yield select(({ bookings }) => bookings.isPotentialFetching)) yield delay(MOMENT);
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
    },

    *SOCKETIO_BOOKINGS_ACCEPTED({ data }) {
      const { isCustomer, isTranslator } = yield select(({ user }) => user);
      if (isCustomer) {
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
        show('customerMyBooking');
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
      const { isCustomer, isTranslator } = yield select(({ user }) => user);
      if (isCustomer) sayExpired('customerMyBooking', booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      if (isCustomer) yield put({ type: 'BOOKING_GET_BOOKING_HISTORY' });
      if (!isTranslator) return;
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.updateCalenderEvents(booking));
      sayExpired('translatorMyBooking', booking);
    },

    *SOCKETIO_BOOKINGS_UPDATED({ payload: booking }) {
      const { isTranslator } = yield select(({ user }) => user);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield put({ type: 'USER_GET_USER_DETAILS' });
      if (isTranslator && booking.status_id !== pending)
        yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      // An offer would stand at its old time.
      else if (isTranslator) yield put(calendar.updateCalenderEvents(booking));
      yield* reloadPlanned(booking);
      if (!ahead.includes(booking.status_id)) yield* reloadLists(historyLoadActions);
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
      // Else the next copying would bring it back to the device's calendar.
      yield put(calendar.updateCalenderEvents(booking));
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.removeBookingInNativeCalendar(booking.id));
    },
  }),
];

/** Turns what the back-end reports of its own accord into actions. */
export const socketio = defineModule({
  name: 'socketio',
  state: {},
  actions,
  mutations: {},
  sagas,
});
