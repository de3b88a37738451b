import { cancelled } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { isServiceError } from '@/core/http/serviceError';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import {
  excludeById,
  fetchForAccount,
  isRejectedByServer,
  withTimeout,
  type Saga,
} from '../../kit';
import type { PickedOrder, UnconfirmedOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import type { CreateRequest } from './orderRequests';

/*
 * The server has no idempotency keys: if the response to an order is lost, only the list of open
 * bookings tells whether the order was placed. Once there are such keys, this file and
 * `duplicateOrders.ts` can go. An example:
 *
 * 1. Karin orders an interpreter. The highest booking id so far is 5040.
 * 2. The connection breaks. The order may have been placed: `createOrFind` remembers it with that id.
 * 3. It loads the open bookings. If one above 5040 matches the order, everything continues as if the
 *    response had arrived.
 * 4. If they can't be loaded either, Karin sees an error and presses the button again.
 * 5. `findDuplicates` looks first. If the order was placed, it isn't sent again. If Karin has
 *    changed it in between, or if the server still can't tell, she is asked whether to order again.
 */

const getHighestId = () => {
  const { myBookings, myEmergencyBookings, highestId } = AppStore.getState().bookings;
  const { emergency = [], normal = [] } = myBookings;
  const listed = [...emergency, ...normal, ...myEmergencyBookings];
  return Math.max(highestId, ...listed.map(({ id }) => id));
};

export const rememberHighestId = (bookings: { id: number }[]) => {
  const result = Math.max(getHighestId(), ...bookings.map(({ id }) => id));
  AppStore.dispatch({ type: 'BOOKING_SET_HIGHEST_ID', result });
};

/** The timeout for checks before an immediate order. Short, because the customer can't wait. */
export const IMMEDIATE_TIMEOUT_MS = 3000;

/**
 * The open bookings for the same customer and language; undefined if they can't be loaded in time.
 */
function* fetchOpenBookings(order: PickedOrder, timeout: number): Saga<Booking[] | undefined> {
  const open = yield* fetchForAccount(() => withTimeout(timeout, BookingApi.openBookings(order)));
  if (open) rememberHighestId(open);
  return open;
}

/** The highest booking id before these orders are sent; undefined if it can't be loaded in time. */
function* findLastId(orders: PickedOrder[]): Saga<number | undefined> {
  const hasLists = !!AppStore.getState().bookings.myBookings.meta;
  for (const order of orders) {
    // Load the open bookings: a new immediate booking is recognised by its higher id. The user's
    // own bookings may already be in the app's lists, but those of colleagues never are.
    const isListed = hasLists && !order.customer_id;
    if (!Number(order.is_immediate) || isListed) continue;
    if (!(yield* fetchOpenBookings(order, IMMEDIATE_TIMEOUT_MS))) return undefined;
  }
  return getHighestId();
}

/** The start of each booking that the order should create, as "YYYY-MM-DD HH:mm:ss". */
export const startsOf = ({ date, time, recurring_dates }: PickedOrder): string[] => {
  const days = Array.isArray(recurring_dates) ? recurring_dates : [date];
  return days.map((day) => `${day} ${time}`);
};

/**
 * Returns a function for each booking that the order should create. The function recognizes this
 * booking among those from the server.
 */
const matchersOf = (order: PickedOrder): ((booking: Booking) => boolean)[] => {
  const { type, is_immediate, toLanguages } = order;
  return startsOf(order).map(
    (start) => (booking) =>
      booking.type === type &&
      (Number(is_immediate) ? !!booking.is_immediate : booking.due === start) &&
      (!toLanguages?.length || String(booking.to_language_id) === String(toLanguages[0].id)),
  );
};

/** Finds the bookings of an unconfirmed order among the customer's open bookings. */
const matchBookings = ({ order, lastId = 0 }: UnconfirmedOrder, open: Booking[]): Booking[] => {
  // The order's bookings are newer than `lastId`. If `lastId` isn't known, prefer the newest
  // bookings.
  const candidates = open.filter(({ id }) => id > lastId).sort((one, other) => other.id - one.id);
  const matches: Booking[] = [];
  for (const isMatch of matchersOf(order)) {
    const match = excludeById(candidates, matches).find(isMatch);
    if (match) matches.push(match);
  }
  return matches;
};

/** False if a booking of a series is missing, for example because the agency has cancelled it. */
export const isComplete = (order: PickedOrder, bookings: Booking[]) =>
  bookings.length === startsOf(order).length;

/**
 * Loads the bookings that an unconfirmed order has created. Skips `others`, which belong to other
 * orders. Returns undefined if the bookings can't be loaded.
 */
export function* findBookings(
  unconfirmed: UnconfirmedOrder,
  others: Booking[],
  timeout = IDLE_TIMEOUT_MS,
): Saga<Booking[] | undefined> {
  const open = yield* fetchOpenBookings(unconfirmed.order, timeout);
  return open && matchBookings(unconfirmed, excludeById(open, others));
}

export const getUnconfirmed = () => AppStore.getState().bookings.unconfirmedOrders;

const setUnconfirmed = (result: UnconfirmedOrder[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNCONFIRMED_ORDERS', result });

const addUnconfirmed = (orders: UnconfirmedOrder[]) =>
  setUnconfirmed([...getUnconfirmed(), ...orders]);

export const forgetUnconfirmed = (known: UnconfirmedOrder[]) =>
  setUnconfirmed(getUnconfirmed().filter((each) => !known.includes(each)));

/**
 * Remembers an order that the server accepted while it rejected others of the same form. When the
 * customer sends the form again, this order isn't placed twice.
 */
export const rememberPlaced = (order: PickedOrder, bookings: Booking[]) => {
  const lastId = Math.min(...bookings.map(({ id }) => id)) - 1;
  addUnconfirmed([{ order, lastId }]);
};

/**
 * Sends orders, and remembers them if the user signs out or switches accounts before the server
 * responds.
 */
function* sendOrders(send: CreateRequest['send'], orders: UnconfirmedOrder[]): Saga<Booking[]> {
  try {
    return yield* fetchForAccount(send);
  } finally {
    if (yield cancelled()) addUnconfirmed(orders);
  }
}

/**
 * Whether a failed order may have reached the server. False if the server has rejected the request,
 * or if the app failed before sending it.
 */
const mayHaveArrived = (failure: any) =>
  !isServiceError(failure) && !isRejectedByServer(failure) && failure?.config?.method !== 'get';

/** Creates the bookings of a request. If its response is lost, finds them on the server. */
export function* createOrFind({ orders, send }: CreateRequest): Saga<Booking[]> {
  const lastId = yield* findLastId(orders);
  const unconfirmed = orders.map((order) => ({ order, lastId }));
  try {
    return yield* sendOrders(send, unconfirmed);
  } catch (failure) {
    if (!mayHaveArrived(failure)) throw failure;
    addUnconfirmed(unconfirmed);
    // Without `lastId`, an older immediate booking could be mistaken for the new one. Report the
    // failure: the next attempt then asks the user whether to order again.
    if (lastId === undefined) throw failure;

    const bookings: Booking[] = [];
    for (const each of unconfirmed) {
      const found = yield* findBookings(each, bookings);
      if (!found || !isComplete(each.order, found)) throw failure;
      bookings.push(...found);
    }
    forgetUnconfirmed(unconfirmed);
    return bookings;
  }
}
