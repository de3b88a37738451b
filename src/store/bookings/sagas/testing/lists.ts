/*
 * Loads lists of bookings into a store and waits until they have arrived, so that tests can
 * compare their ids. `load` does the waiting, and `loadMine` uses it for the user's own bookings.
 */
import type { ActionType } from '@/core/actionTypes';
import { setUpSession, until } from '../../../testing/session';
import { bookings } from '../..';
import type { Booking } from '../../records';

export const session = setUpSession({ modules: [bookings] });
export const state = () => session.store.getState().bookings;
export const { actions } = bookings;

export const idsOf = (listed: Booking[]) => listed.map(({ id }) => id);

type Sent = Parameters<typeof session.store.dispatch>[0];

/** Dispatches an action, and waits until it has set the list. */
export const load = async (action: Sent, setList: ActionType) => {
  // Counts the actions, as an earlier load may have left one of the same type.
  const count = () => session.store.types().filter((type) => type === setList).length;
  const before = count();
  session.store.dispatch(action);
  await until(() => count() > before);
};

export const loadMine = (page?: number) =>
  load(actions.getMyBooking({ page }), 'BOOKING_SET_MY_BOOKINGS');

export const setFilter = (payload: object | null) =>
  session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload });
