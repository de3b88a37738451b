import { cancelled } from '@redux-saga/core/effects';
import equal from 'fast-deep-equal';
import { AppStore } from '@/core/appStore';
import { ensureOnline } from '@/core/http/connection';
import { isServiceError } from '@/core/http/serviceError';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import type { PickedOrder, UnconfirmedOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import {
  excludeById,
  fetchForAccount,
  isRejectedByServer,
  withTimeout,
  type Saga,
} from '../../kit';

/*
 * The server has no idempotency keys: if the response to an order is lost, only the list of open bookings
 * tells whether the order was placed. Once there are such keys, this file can go. An example:
 *
 * 1. Karin orders an interpreter. The highest booking id so far is 5040.
 * 2. The connection breaks. The order may have been placed: `createOrFind` remembers it with that id.
 * 3. It loads the open bookings. If one above 5040 matches the order, everything continues as if the
 *    response had arrived.
 * 4. If they can't be loaded either, Karin sees an error and presses the button again.
 * 5. `findDuplicates` looks first. If the order was placed, it isn't sent again. If Karin has changed it in
 *    between, or if the server still can't tell, she is asked whether to order again.
 */

/**
 * The highest id of all bookings that the app has seen. Ids are ascending: a new booking has a
 * higher one.
 */
const highestId = () => {
  const { myBookings, myEmergencyBookings, highestId: seen } = AppStore.getState().bookings;
  const { emergency = [], normal = [] } = myBookings;
  const listed = [...emergency, ...normal, ...myEmergencyBookings];
  return Math.max(seen, ...listed.map(({ id }) => id));
};

export const rememberHighestId = (bookings: { id: number }[]) => {
  const result = Math.max(highestId(), ...bookings.map(({ id }) => id));
  AppStore.dispatch({ type: 'BOOKING_SET_HIGHEST_ID', result });
};

/**
 * The longest time to check for earlier bookings before an immediate order is sent: its interpreter
 * is needed now.
 */
const IMMEDIATE_TIMEOUT_MS = 3000;

/**
 * The open bookings for the same customer and language; undefined if they can't be loaded in time.
 */
function* fetchOpenBookings(
  order: PickedOrder,
  timeout = IDLE_TIMEOUT_MS,
): Saga<Booking[] | undefined> {
  const open = yield* fetchForAccount(() => withTimeout(timeout, BookingApi.openBookings(order)));
  if (open) rememberHighestId(open);
  return open;
}

/**
 * The highest booking id before these orders are sent. Immediate bookings can only be told apart by
 * it, so load the open ones if the app's lists don't have them: lists may not have loaded yet, and
 * never contain the bookings of colleagues. Returns undefined if that fails.
 */
function* findLastId(orders: PickedOrder[]): Saga<number | undefined> {
  for (const order of orders) {
    const isListed = !order.customer_id && !!AppStore.getState().bookings.myBookings.meta;
    if (!Number(order.is_immediate) || isListed) continue;
    if (!(yield* fetchOpenBookings(order, IMMEDIATE_TIMEOUT_MS))) return undefined;
  }
  return highestId();
}

/**
 * For each booking that an order creates, a function that recognises it. A series creates several.
 */
const expectedBookings = (order: PickedOrder): ((booking: Booking) => boolean)[] => {
  const { type, date, time, is_immediate, recurring_dates, toLanguages } = order;
  const days = Array.isArray(recurring_dates) ? recurring_dates : [date];
  return days.map(
    (day) => (booking) =>
      booking.type === type &&
      (Number(is_immediate) ? !!booking.is_immediate : booking.due === `${day} ${time}`) &&
      (!toLanguages?.length || String(booking.to_language_id) === String(toLanguages[0].id)),
  );
};

/** Finds the bookings of an unconfirmed order among open ones: either all of them, or none. */
const findBookings = ({ order, lastId = 0 }: UnconfirmedOrder, open: Booking[]): Booking[] => {
  // Newest first: if the last id isn't known, older bookings can match as well.
  const candidates = open.filter(({ id }) => id > lastId).sort((one, other) => other.id - one.id);
  const found = expectedBookings(order).map((isExpected) => {
    const index = candidates.findIndex(isExpected);
    return index < 0 ? undefined : candidates.splice(index, 1)[0];
  });
  return found.every((booking) => booking !== undefined) ? found : [];
};

const getUnconfirmed = () => AppStore.getState().bookings.unconfirmedOrders;

const setUnconfirmed = (result: UnconfirmedOrder[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNCONFIRMED_ORDERS', result });

/** Forgets unconfirmed orders, because they were found or the user has decided about them. */
export const forgetUnconfirmed = (known: UnconfirmedOrder[]) =>
  setUnconfirmed(getUnconfirmed().filter((each) => !known.includes(each)));

/**
 * Whether a failed order may have reached the server. False if the server has rejected the request,
 * or if the app failed before sending it.
 */
const mayHaveArrived = (failure: any) =>
  !isServiceError(failure) && !isRejectedByServer(failure) && failure?.config?.method !== 'get';

/** One request, which creates the bookings of these orders. */
export type CreateRequest = { orders: PickedOrder[]; send: () => Promise<Booking[]> };

const addUnconfirmed = (orders: UnconfirmedOrder[]) =>
  setUnconfirmed([...getUnconfirmed(), ...orders]);

/** Sends orders, and remembers them if the session ends before the response arrives. */
function* sendOrders(send: CreateRequest['send'], orders: UnconfirmedOrder[]): Saga<Booking[]> {
  try {
    return yield* fetchForAccount(send);
  } finally {
    if (yield cancelled()) addUnconfirmed(orders);
  }
}

/** Sends an order. If the response is lost, finds its bookings on the server. */
export function* createOrFind({ orders, send }: CreateRequest): Saga<Booking[]> {
  const lastId = yield* findLastId(orders);
  const unconfirmed = orders.map((order) => ({ order, lastId }));
  try {
    return yield* sendOrders(send, unconfirmed);
  } catch (failure) {
    if (!mayHaveArrived(failure)) throw failure;
    addUnconfirmed(unconfirmed);
    // Without the last id, an older immediate booking could be mistaken for this one: let the next
    // attempt ask the user.
    if (lastId === undefined) throw failure;

    const bookings: Booking[] = [];
    for (const each of unconfirmed) {
      const open = (yield* fetchOpenBookings(each.order)) ?? [];
      const found = findBookings(each, excludeById(open, bookings));
      if (!found.length) throw failure;
      bookings.push(...found);
    }
    forgetUnconfirmed(unconfirmed);
    return bookings;
  }
}

/**
 * Remembers an order that was placed while others with it failed: the next attempt must not repeat
 * it.
 */
export const rememberPlaced = (order: PickedOrder, bookings: Booking[]) => {
  const lastId = Math.min(...bookings.map(({ id }) => id)) - 1;
  addUnconfirmed([{ order, lastId }]);
};

/** An unconfirmed order that resembles an order that is about to be sent. */
export type Duplicate = {
  order: PickedOrder;
  earlier: UnconfirmedOrder;
  /** The bookings that `earlier` has created. Undefined if they couldn't be loaded. */
  bookings: Booking[] | undefined;
  /**
   * Whether `order` only repeats `earlier`, so that it must not be sent. Otherwise the user
   * decides.
   */
  isIdentical: boolean;
};

/**
 * Whether one order may repeat the other, perhaps with corrections. A translation has one order for
 * each target language.
 */
const isSameKind = (one: PickedOrder, other: PickedOrder) => {
  const kindOf = ({ type, customer_id, from_language_id, toLanguages }: PickedOrder) => [
    customer_id,
    from_language_id,
    type === 'convey',
    type === 'text_translation' && toLanguages?.[0]?.id,
  ];
  // An immediate order doesn't correct an order for another day.
  const isSameTime =
    Number(one.is_immediate) === Number(other.is_immediate) || one.date === other.date;
  return isSameTime && equal(kindOf(one), kindOf(other));
};

/**
 * Forgets unconfirmed orders for this customer and language, because the user has already been
 * asked about them.
 */
export const forgetSimilar = ({ customer_id, from_language_id }: PickedOrder) =>
  forgetUnconfirmed(
    getUnconfirmed().filter(
      ({ order }) =>
        order.customer_id === customer_id && order.from_language_id === from_language_id,
    ),
  );

/** Whether the user has entered the same in both orders, and picked the same files. */
const isSameInput = (one: PickedOrder, other: PickedOrder) =>
  JSON.stringify(one) === JSON.stringify(other);

/** Finds unconfirmed orders that resemble these ones, and were or may have been placed. */
export function* findDuplicates(orders: PickedOrder[]): Saga<Duplicate[]> {
  const similar = getUnconfirmed().filter(({ order: earlier }) =>
    orders.some((order) => isSameKind(order, earlier)),
  );
  if (similar.length) yield* fetchForAccount(ensureOnline);
  // Match repeated orders first: several orders for one language may differ only in a detail.
  const isRepeated = ({ order: earlier }: UnconfirmedOrder) =>
    orders.some((order) => isSameInput(order, earlier));
  const sorted = [
    ...similar.filter(isRepeated),
    ...similar.filter((earlier) => !isRepeated(earlier)),
  ];

  const duplicates: Duplicate[] = [];
  for (const earlier of sorted) {
    const timeout = Number(earlier.order.is_immediate) ? IMMEDIATE_TIMEOUT_MS : undefined;
    const open = yield* fetchOpenBookings(earlier.order, timeout);
    const matched = duplicates.flatMap(({ bookings = [] }) => bookings);
    const bookings = open && findBookings(earlier, excludeById(open, matched));
    if (bookings?.length === 0) {
      forgetUnconfirmed([earlier]);
      continue;
    }
    const candidates = orders.filter((order) => isSameKind(order, earlier.order));
    const free = candidates.filter((order) => !duplicates.some((each) => each.order === order));
    const repeated = free.find((order) => isSameInput(order, earlier.order));
    const sameDay = free.find(({ date }) => date === earlier.order.date);
    duplicates.push({
      order: repeated ?? sameDay ?? candidates[0],
      earlier,
      bookings,
      isIdentical: !!repeated && !!bookings && earlier.lastId !== undefined,
    });
  }
  return duplicates;
}

/** Finds the immediate booking of an earlier attempt whose response was lost. */
export function* findImmediateBooking(order: PickedOrder): Saga<Booking | undefined> {
  for (const { earlier, bookings = [] } of yield* findDuplicates([order])) {
    const booking = bookings.find(({ is_immediate }) => is_immediate);
    if (!booking || earlier.lastId === undefined) continue;
    forgetUnconfirmed([earlier]);
    return booking;
  }
  return undefined;
}

/**
 * Creates an immediate booking unless an earlier attempt has done so. The user isn't asked here.
 */
export function* createImmediateBooking(
  order: PickedOrder,
  send: CreateRequest['send'],
): Saga<Booking> {
  const earlier = yield* findImmediateBooking(order);
  if (earlier) return earlier;
  const [booking] = yield* createOrFind({ orders: [order], send });
  rememberHighestId([booking]);
  return booking;
}
