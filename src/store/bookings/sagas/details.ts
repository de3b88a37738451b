import { AppStore } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { retryRead } from '@/core/http/retryRead';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { changesOf } from '../differences';
import { openFeedback } from '../openFeedback';
import type { Booking } from '../records';
import { holderOf, isMine } from '../rules';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import { asAssigned } from '../listHelpers';
import { historyLoadActions, reloadLists } from './reloadLists';
import {
  withSpinner,
  fetchForAccount,
  fetchWithSpinner,
  openFromHere,
  put,
  ignoreErrors,
  settled,
  alertErrors,
  type Saga,
} from '../../kit';

const { getBookingById } = BookingApi;

/** Fetches the current state of a booking before a decision about it. Throws if that fails. */
export const fetchBooking = (id: Id) => fetchForAccount(retryRead, () => getBookingById(id));

export function* tryFetchBooking(id: Id): Saga<Booking | undefined> {
  const found = yield* fetchForAccount(settled(getBookingById), id);
  return found.ok ? found.data : undefined;
}

export const detailsScenes: SceneKey[] = [
  'bookingDetails',
  'subBookingDetails',
  'bookingDetailsModal',
];

/** Whether the details of this booking, or one of `otherScenes` about it, are in front. */
export const isInFront = ({ id }: { id: unknown }, ...otherScenes: SceneKey[]) => {
  const scene = Router.currentScene();
  const shownId = Router.params()?.booking?.id;
  return (
    [...detailsScenes, ...otherScenes].some((key) => key === scene) &&
    (shownId === undefined || shownId === id)
  );
};

export const closeDetails = (booking: { id: unknown }) => {
  if (isInFront(booking)) Router.pop();
};

/**
 * Saves a report about a booking, closes its form, and shows the updated booking if it is in front.
 */
export function* saveAndRefresh(bookingId: Id, steps: Saga<unknown>, closeForm = () => {}) {
  const booking = yield* withSpinner('BOOKING_SET_LOADING', function* () {
    yield* steps;
    return yield* tryFetchBooking(bookingId);
  });
  closeForm();
  if (booking && Router.params()?.booking?.id === booking.id) Router.refresh({ booking });
}

/** Lists can leave out the interpreter: a missing one isn't a change. */
const isReassigned = (seen: Booking, current: Booking) =>
  !!holderOf(seen) && isMine(seen) !== isMine(current);

const isOutdated = (seen: Booking, current: Booking) =>
  seen.status_id !== current.status_id || isReassigned(seen, current) || !!changesOf(seen, current);

const listedBookings = ({ myBookings, potentialBookings, ...lists }: BookingsState): Booking[] =>
  [
    myBookings.emergency,
    myBookings.normal,
    lists.myEmergencyBookings,
    lists.allMyBookings ?? [],
    potentialBookings.emergency,
    potentialBookings.normal,
    lists.missedBookings,
    lists.plannedBookings,
    lists.historyBookings.data.bookings,
    lists.bookingsToReport,
    lists.needFeedback,
  ].flat();

/**
 * Whether a list shows an older version of this booking and must reload. False if the details
 * already had this version: reloading the lists also reloads the details, so this would never end.
 */
const isListOutdated = (booking: Booking) => {
  const { bookings } = AppStore.getState();
  const last = bookings.bookingDetails;
  if (last?.id === booking.id && !isOutdated(last, booking)) return false;
  return listedBookings(bookings).some(
    (listed) => listed.id === booking.id && isOutdated(listed, booking),
  );
};

export const detailsSagas = [
  ...alertErrors({
    *GET_BOOKING_BY_ID({ payload: { id, route = 'bookingDetailsModal' } }) {
      const open = openFromHere();
      const booking = yield* fetchWithSpinner('NOTIFICATIONS_SET_LOADING', getBookingById, id);
      if (route === 'feedback') return openFeedback(booking, open);
      const parts = { isSessionTime: true, isTravelTime: false };
      open(route, { booking, ...(route === 'sessionAndTravelTime' && parts) });
    },
  }),

  ...ignoreErrors({
    *GET_BOOKING_DETAILS_BY_ID({ payload: { id } }) {
      const booking = yield* fetchWithSpinner('BOOKING_SET_LOADING', getBookingById, id);
      yield put({ type: 'SET_BOOKING_DETAILS', payload: asAssigned(booking) });
    },

    *GET_BOOKING_DETAILS_BY_ID_NO_LOADING({ payload: { id } }) {
      const booking = yield* fetchForAccount(getBookingById, id);
      const needsReload = isListOutdated(booking);
      yield put({ type: 'SET_BOOKING_DETAILS', payload: booking });
      if (needsReload)
        yield* reloadLists([
          'BOOKING_GET_MY_BOOKING',
          'BOOKING_GET_POTENTIAL_BOOKING',
          'BOOKING_GET_PLANNED_BOOKINGS',
          ...historyLoadActions,
        ]);
    },
  }),
];
