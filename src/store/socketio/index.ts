import { call, delay } from '@redux-saga/core/effects';
import type { ActionType } from '@/core/actionTypes';
import { AppStore } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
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
  defineModule,
  ignoreErrors,
  inParallel,
  isReadingBookings,
  put,
  surviveSignOut,
  type Saga,
} from '../kit';
import { listLoadActions } from '../session/account';
import { closeChannel, openChannel, reloadPayloads } from './channel';
import { actions, createEventHandler } from './events';

const cache = new BookingCache();

function* disconnect() {
  closeChannel();
}

const { assigned, started, pending, planned } = BookingStatus;
const upcoming: number[] = [pending, assigned, started, planned];

function* readOffers(): Saga<Booking[] | undefined> {
  return parseCachedList(yield call(cache.getPotentialBooking));
}

/**
 * Opens `list` only if the user is looking at a list of bookings, so that it never interrupts other
 * tasks.
 */
const openList = (list: SceneKey) => {
  if (isReadingBookings()) Router.open(list);
};

/** Reloads the planned bookings if the booking is planned, or was planned before. */
function* reloadPlanned({ id, status_id }: Booking) {
  const { plannedBookings: current } = AppStore.getState().bookings;
  if (status_id === planned || current.some((each) => each.id === id))
    yield put({ type: 'BOOKING_GET_PLANNED_BOOKINGS' });
}

const POLL_INTERVAL_MS = 200;

const RETRY_DELAY_MS = 60_000;
const retriedLoads: ActionType[] = [
  ...listLoadActions,
  'BOOKING_GET_ALL_MY_BOOKINGS',
  'USER_GET_USER_DETAILS',
];

let isExpiredShown = false;

/** Several bookings can expire together, for example those of a group: show only one message. */
const showExpired = (list: SceneKey, { id }: Partial<Booking>) => {
  EventBus.emit('turnOffCounter', id ?? true);
  if (isExpiredShown) return;
  isExpiredShown = true;
  const end = () => {
    isExpiredShown = false;
  };
  const onPress = () => {
    end();
    const isWaiting = Router.currentScene() === 'bookingCounter';
    if (isWaiting && Router.params()?.booking?.id === id) {
      Router.close('bookingCounter');
      Router.open(list);
    } else openList(list);
  };
  showAlert(get('APP_NAME'), get('BOOKING_EXPIRED'), [{ text: get('OK'), onPress }], end);
};

const sagas = [
  ...surviveSignOut({ ACCOUNT_LEFT: disconnect }),
  ...ignoreErrors({
    *SOCKETIO_INIT() {
      const { user } = AppStore.getState();
      openChannel(user, createEventHandler(user));
    },

    /**
     * Retries a failed load after about a minute, because the current screen may not show the
     * failure.
     */
    LOAD_FAILED: inParallel(function* ({ payload: type, isRejected }) {
      if (isRejected || !retriedLoads.includes(type)) return;
      const lastFailure = () => AppStore.getState().loads.failed[type];
      const failure = lastFailure();
      yield delay(RETRY_DELAY_MS * (0.5 + Math.random()));
      if (lastFailure() !== failure) return;
      yield put({ type, payload: reloadPayloads[type] });
    }),

    *SOCKETIO_BOOKINGS_CREATED() {
      // Wait until the running load of the offers has finished. If each new offer restarted it, it
      // might never finish.
      while (AppStore.getState().bookings.isPotentialFetching) yield delay(POLL_INTERVAL_MS);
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
      const offered = yield* readOffers();
      const accepted = data.booking ?? data;
      const acceptedOffer = offered?.find(({ id }) => id === accepted.id);
      if (acceptedOffer) {
        yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
        yield put(calendar.removeBookingInNativeCalendar(acceptedOffer.id));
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
      // Remove the changed offer from the calendar until the offers are reloaded: its time may be
      // wrong.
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
      // Remove the booking from the app's calendar first, or the next sync would copy it to the
      // device's calendar again.
      yield put(calendar.updateCalenderEvents(booking));
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      yield put({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      yield put(calendar.showHistoricToCalendar());
      yield put(calendar.removeBookingInNativeCalendar(booking.id));
    },
  }),
];

export const socketio = defineModule({
  name: 'socketio',
  state: {},
  actions,
  reducers: {},
  sagas,
});
