import type { Action } from '@/core/appStore';
import type { Id } from '@/core/http/endpoints';
import { userError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import type { SeenBooking } from '../forms';
import type { Booking } from '../records';
import { isReviewed, isReviewOver } from '../rules';
import { BookingApi } from '../services';
import { asAssigned } from '../services/lists';
import {
  withSpinner,
  fetchForAccount,
  keyOf,
  fetchWithSpinner,
  openFromHere,
  put,
  ignoreErrors,
  sendOrVerify,
  settled,
  showMessage,
  alertErrors,
} from '../../kit';

const { getBookingById } = BookingApi;

/** A booking as it is after a change. What was saved stays a success when it can't be read again. */
export function* tryFetchBooking(id: Id): Generator<any, Booking | undefined, any> {
  const found = yield* fetchForAccount(settled(getBookingById), id);
  return found.ok ? found.answer : undefined;
}

/**
 * Turns a booking into another. Whether a try came of which there is no answer, the booking tells. `about`
 * is for `sendOrVerify`: others may bring about the same.
 */
export const changeStatus = <Answer>(
  id: Id,
  send: () => Promise<Answer>,
  hasTurned: (now: Booking) => boolean | Promise<boolean>,
  about?: readonly unknown[],
): Generator<any, Answer | Booking, any> =>
  sendOrVerify<Answer | Booking>(
    send,
    async () => {
      const now = await getBookingById(id);
      return (await hasTurned(now)) && now;
    },
    about,
  );

type List =
  | 'BOOKING_GET_MY_BOOKING'
  | 'BOOKING_GET_POTENTIAL_BOOKING'
  | 'BOOKING_GET_PLANNED_BOOKINGS'
  | 'BOOKING_GET_BOOKING_HISTORY'
  | 'BOOKING_GET_NEED_FEEDBACK'
  | 'BOOKING_GET_BOOKINGS_TO_REPORT'
  | 'CALENDAR_SET_HISTORIC_TO_CALENDAR';

/** What shows bookings that are over, and what is still to be told about them. */
export const historyLoadActions: readonly List[] = [
  'BOOKING_GET_NEED_FEEDBACK',
  'BOOKING_GET_BOOKING_HISTORY',
  'BOOKING_GET_BOOKINGS_TO_REPORT',
];

/** What shows that a booking has just ended. */
export const sessionEndLoadActions: readonly List[] = [
  'BOOKING_GET_MY_BOOKING',
  ...historyLoadActions,
  'CALENDAR_SET_HISTORIC_TO_CALENDAR',
];

/** Loads lists anew; nobody waits for them. */
export function* reload(lists: readonly List[]): Generator<any, void, any> {
  for (const type of lists) yield put({ type } as Action<List>);
}

/**
 * A worker that changes a booking, and then shows what became of it, also when it failed: where only
 * the answer was lost the change stands, and a list that still offers it would have it refused for good.
 */
export const withListReload =
  (...lists: readonly List[]) =>
  <Sent>(worker: (action: Sent) => Generator<any, void, any>) =>
    function* (action: Sent): Generator<any, void, any> {
      try {
        yield* worker(action);
      } catch (failure) {
        yield* reload(lists);
        throw failure;
      }
      yield* reload(lists);
    };

const detailsScenes: SceneKey[] = ['bookingDetails', 'subBookingDetails', 'bookingDetailsModal'];

/** Whether one of these scenes, or else the details, is in front, and not for another booking. */
export const isShown = ({ id }: { id: unknown }, ...scenes: SceneKey[]) => {
  const shown = Router.params()?.booking?.id;
  return (
    [...detailsScenes, ...scenes].some((scene) => scene === Router.currentScene()) &&
    (shown === undefined || shown === id)
  );
};

/** Closes the details of a booking that has become another, or somebody else's. */
export const closeDetails = (booking: { id: unknown }) => {
  if (isShown(booking)) Router.pop();
};

/** What people were told of a booking, each time as they saw it then. */
const told = new Set<string>();

/**
 * What others have made of a booking meanwhile would be undone by its turn, or agreed to unseen: that is
 * shown and told first. Who sends it again has decided, also from a list that is still behind. `changeIn`
 * says it in words, if there is anything. Gives whether it has turned already.
 */
export function* ensureUnchanged(
  seen: SeenBooking,
  changeIn: (now: Booking) => string,
  hasTurned: (now: Booking) => boolean,
): Generator<any, boolean, any> {
  const { id, due, updated_at } = seen;
  const now = yield* tryFetchBooking(id);
  if (now && hasTurned(now)) return true;
  const what = now && changeIn(now);
  const key = keyOf([id, due, updated_at, what]);
  if (!what || told.has(key)) return false;
  told.add(key);
  if (isShown(now)) Router.refresh({ booking: now });
  throw userError(get('CHANGED_MEANWHILE', { what }));
}

/** The same for a state that is told whole; where there are no words for it, any will do. */
export const ensureStateUnchanged = (
  seen: Booking,
  stateOf: (booking: Booking) => string,
  hasTurned: (now: Booking) => boolean,
) => {
  const before = stateOf(seen);
  const changeIn = (now: Booking) => (before && stateOf(now) !== before ? stateOf(now) : '');
  return ensureUnchanged(seen, changeIn, hasTurned);
};

/** Turns a booking that is still as the user sees it. */
export function* changeStatusIfUnchanged<Answer>(
  seen: Booking,
  stateOf: (booking: Booking) => string,
  send: () => Promise<Answer>,
  hasTurned: (now: Booking) => boolean,
): Generator<any, Answer | Booking, any> {
  yield* ensureStateUnchanged(seen, stateOf, hasTurned);
  return yield* changeStatus(seen.id, send, hasTurned);
}

/** Reports on a booking, closes the form, and shows the booking as it has become, where it is in front. */
export function* reportOn(
  id: Id,
  report: Generator<any, unknown, any>,
  close = () => {},
): Generator<any, void, any> {
  const steps = function* () {
    yield* report;
    return yield* tryFetchBooking(id);
  };
  const booking = yield* withSpinner('BOOKING_SET_LOADING', steps());
  close();
  if (booking && Router.params()?.booking?.id === booking.id) Router.refresh({ booking });
}

/** Who wants to see a booking that is gone, or that can't be fetched now, is told so. */
const opening = alertErrors({
  *GET_BOOKING_BY_ID({ payload: { id, route = 'bookingDetailsModal' } }) {
    const open = openFromHere();
    const booking = yield* fetchWithSpinner('NOTIFICATIONS_SET_LOADING', getBookingById, id);
    if (route === 'feedback' && isReviewOver(booking))
      return showMessage('warning', get('FEEDBACK_DISABLE'));
    // What was written in the form would be refused.
    if (route === 'feedback' && isReviewed(booking))
      return showMessage('success', get('FEEDBACK_SUCCESS'), { booking });
    const parts = { isSessionTime: true, isTravelTime: false };
    open(route, { booking, ...(route === 'sessionAndTravelTime' && parts) });
  },
});

const refreshing = ignoreErrors({
  *GET_BOOKING_DETAILS_BY_ID({ payload: { id } }) {
    const booking = yield* fetchWithSpinner('BOOKING_SET_LOADING', getBookingById, id);
    yield put({ type: 'SET_BOOKING_DETAILS', payload: asAssigned(booking) });
  },

  *GET_BOOKING_DETAILS_BY_ID_NO_LOADING({ payload: { id } }) {
    const booking = yield* fetchForAccount(getBookingById, id);
    yield put({ type: 'SET_BOOKING_DETAILS', payload: booking });
  },
});

export const singleSagas = [...opening, ...refreshing];
