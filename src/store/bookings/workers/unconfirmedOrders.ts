import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { isServiceError, userError } from '@/core/http/serviceError';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { IDLE_TIMEOUT_MS } from '@/platform/idleTimeout';
import type { LostOrder, OrderValidation, PickedOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorText, isSameOrder } from '../services/orders';
import { fetchForAccount, withTimeout, isRejectedByServer } from '../../kit';
import { shownLanguage } from '../../languages/service';

/*
 * One lost order, from the press to the second try:
 *
 * 1. Karin orders an interpreter. `placing` notes the highest number that any booking has, 5040, and sends it.
 * 2. The connection breaks. The order may have arrived all the same: it is remembered, with that number.
 * 3. The open bookings are looked up. One above 5040 that says the same has come of it, and all goes on as if
 *    it had been answered.
 * 4. They can't be read either. Karin is told that her order failed, and presses again.
 * 5. `arrived` looks first. If the order stands, she is told of it, and nothing is sent. If she has changed
 *    anything in between, even a file, she is asked whether to order that as well.
 * 6. If it doesn't stand, it is sent. As long as nobody can tell, this order waits, and no other does.
 */

/** Whether to order what looks the same as a booking that there is already; nothing to ask without one. */
export const questionAbout = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: shownLanguage(similar.language_name),
    date: similar.due_date,
    time: similar.due_time,
    bookingId: similar.id,
  });

/** Numbers only rise: what came of an order has a higher one than all that there was before. */
const highestNumber = () => {
  const { myBookings, myEmergencyBookings, highestNumber: seen } = AppStore.getState().bookings;
  const { emergency = [], normal = [] } = myBookings;
  const listed = [...emergency, ...normal, ...myEmergencyBookings];
  return Math.max(seen, ...listed.map(({ id }) => id));
};

/** Remembers the highest of these numbers. */
export const rememberHighestId = (bookings: { id: number }[]) => {
  const result = Math.max(highestNumber(), ...bookings.map(({ id }) => id));
  AppStore.dispatch({ type: 'BOOKING_SET_HIGHEST_NUMBER', result });
};

/** Milliseconds for which an order waits for what it can do without. */
const TIMEOUT_MS = 3000;

/** The open bookings among which an order would be; nothing where they can't be read, or not in that time. */
const openBeside = (order: PickedOrder, patience = IDLE_TIMEOUT_MS) =>
  fetchForAccount(() => withTimeout(patience, BookingApi.openBookings(order)));

/**
 * The highest number before these orders, if anybody can tell. The lists don't show colleagues' bookings,
 * and may not have come yet. That matters for a call at once: any other look-alike was named when the
 * order was checked.
 */
function* numberBefore(orders: PickedOrder[]): Generator<any, number | undefined, any> {
  for (const order of orders) {
    const isListed = !order.customer_id && !!AppStore.getState().bookings.myBookings.meta;
    if (!Number(order.is_immediate) || isListed) continue;
    const open = yield* openBeside(order, TIMEOUT_MS);
    if (!open) return undefined;
    rememberHighestId(open);
  }
  return highestNumber();
}

/** The bookings that an order comes to: one for each day of a series, and for each language of a text. */
const expectedOf = (order: PickedOrder): ((booking: Booking) => boolean)[] => {
  const { type, date, time, is_immediate, recurring_dates, toLanguages } = order;
  const days = Array.isArray(recurring_dates) ? recurring_dates : [date];
  const targets = toLanguages?.length ? toLanguages : [undefined];
  return days.flatMap((day) =>
    targets.map(
      (target) => (booking: Booking) =>
        booking.type === type &&
        (Number(is_immediate) ? !!booking.is_immediate : booking.due === `${day} ${time}`) &&
        (!target || String(booking.to_language_id) === String(target.id)),
    ),
  );
};

/**
 * What came of an order whose answer was lost, among the open bookings: all of it, or nothing. Those that
 * came of another are `taken`: two interpreters may be needed for the same meeting.
 */
const cameOf = (
  { order, after = 0 }: LostOrder,
  open: Booking[] = [],
  taken: Booking[] = [],
): Booking[] => {
  rememberHighestId(open);
  const isLeft = ({ id }: Booking) => id > after && !taken.some((each) => each.id === id);
  // The latest first: where nobody knows what was there before the order, earlier ones are like it, too.
  const left = open.filter(isLeft).sort((one, other) => other.id - one.id);
  const found = expectedOf(order).map((isIt) => {
    const place = left.findIndex(isIt);
    return place < 0 ? undefined : left.splice(place, 1)[0];
  });
  return found.every((booking) => booking !== undefined) ? found : [];
};

/** Which orders may be the same wish: each language of a text is one for itself. */
const kindOf = ({ type, customer_id, from_language_id, toLanguages }: PickedOrder) =>
  [
    customer_id,
    from_language_id,
    type === 'convey' && type,
    type === 'text_translation' && toLanguages?.[0]?.id,
  ].join();

/**
 * Whether an order may stand though it failed: the back-end hasn't refused it, nor was it stopped on the way
 * there, by the app itself, by a page of the network, or as what is asked before it got no answer.
 */
const mayStand = (failure: any) =>
  !isServiceError(failure) && !isRejectedByServer(failure) && failure?.config?.method !== 'get';

const remembered = () => AppStore.getState().bookings.unansweredOrders;

const remember = (result: LostOrder[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNANSWERED_ORDERS', result });

const forget = (known: LostOrder[]) =>
  remember(remembered().filter((each) => !known.includes(each)));

/** All that was entered, and the files as they were picked: their uploads are others at each try. */
const textOf = (order: PickedOrder) => JSON.stringify(order);

/** An earlier order that stands though nobody heard of it, and the next one, which is like it. */
export type Arrived = {
  order: PickedOrder;
  /** The earlier one, as it was sent. */
  sent: PickedOrder;
  /** They say the same. */
  isSame: boolean;
  /** Its bookings may also have come of one before it. */
  isUnclear?: boolean;
  bookings: Booking[];
};

export const bookingsOf = (arrived: Arrived[]) => arrived.flatMap(({ bookings }) => bookings);

export const listIds = (bookings: Booking[]) => bookings.map(({ id }) => id).join(', ');

/** A call at once that stands unheard is the one that is wanted now, unless it may be one from before. */
export const findImmediateBooking = (arrived: Arrived[]) =>
  bookingsOf(arrived.filter(({ isUnclear }) => !isUnclear)).find(
    ({ is_immediate }) => is_immediate,
  );

export const unconfirmedOrders = {
  /**
   * Looks for earlier orders that are like these: the same ones, or others for the same language, since
   * the start that a form proposes goes with the clock. What has arrived is told once.
   */
  *findPlaced(orders: PickedOrder[]): Generator<any, Arrived[], any> {
    const arrived: Arrived[] = [];
    const known: LostOrder[] = [];
    const texts = new Set(remembered().map(({ order }) => textOf(order)));
    const hasArrived = (order: PickedOrder) => arrived.some((each) => each.order === order);
    const isMet = (order: PickedOrder) => texts.has(textOf(order)) || hasArrived(order);
    for (const lost of remembered()) {
      const { order: sent, after } = lost;
      const like = orders.filter((order) => kindOf(order) === kindOf(sent));
      if (!like.length) continue;
      const isUnclear = after === undefined;
      const isAgain = !isUnclear && like.some((order) => isSameOrder(order, sent));
      const open = yield* openBeside(sent, isAgain ? undefined : TIMEOUT_MS);
      if (!open && isAgain) throw userError(get('NETWORK_ERROR'));
      if (!open) continue;
      known.push(lost);
      const bookings = cameOf(lost, open, bookingsOf(arrived));
      const same = like.find((order) => textOf(order) === textOf(sent) && !hasArrived(order));
      // Of several for one language and day, each stands for another.
      const other = like.find((order) => order.date === sent.date && !isMet(order));
      const order = same ?? other ?? like[0];
      const isSame = !!same && !isUnclear;
      if (bookings.length) arrived.push({ order, sent, isSame, isUnclear, bookings });
    }
    // Not before all were found: else the next try would order anew what this one has seen.
    forget(known);
    return arrived;
  },

  /** Remembers what stands beside orders that failed: the next try must not place it again. */
  remember(arrived: Arrived[]) {
    const lost = arrived.map(({ sent, bookings }) => ({
      order: sent,
      after: Math.min(...bookings.map(({ id }) => id)) - 1,
    }));
    remember([...remembered(), ...lost]);
  },

  /** Whether to order one that is like them all the same. */
  questionOf: (arrived: Arrived[]) =>
    [
      ...new Set(
        arrived.map(({ bookings: [{ id, from_language_id, due }] }) => {
          const [due_date, due_time] = (due ?? '').split(' ');
          const language_name = languageById(from_language_id).language;
          return questionAbout({ booking_exists: { id, language_name, due_date, due_time } });
        }),
      ),
    ].join('\n\n'),

  /** Places orders. Where no answer comes, what is found of them goes on as if it had been answered. */
  *place<Placed>(
    orders: PickedOrder[],
    place: Generator<any, Placed, any>,
  ): Generator<any, { placed: Placed } | { found: Booking[] }, any> {
    const after = yield* numberBefore(orders);
    try {
      return { placed: yield* place };
    } catch (failure) {
      if (!mayStand(failure)) throw failure;
      const lost = orders.map((order) => ({ order, after }));
      remember([...remembered(), ...lost]);
      // Somebody would wait for an interpreter who was never ordered: the next try asks whether it is this one.
      if (after === undefined) throw failure;
      const found: Booking[] = [];
      for (const each of lost) {
        const bookings = cameOf(each, yield* openBeside(each.order), found);
        if (!bookings.length) throw failure;
        found.push(...bookings);
      }
      forget(lost);
      return { found };
    }
  },

  /** Places an order for somebody at once. There is no form to ask in. */
  *placeImmediate(
    order: PickedOrder,
    place: () => Promise<{ booking: Booking }>,
  ): Generator<any, Booking, any> {
    const arrived = yield* unconfirmedOrders.findPlaced([order]);
    const called = findImmediateBooking(arrived);
    if (called) return called;
    // What was ordered for another time isn't told here, but by the next form.
    unconfirmedOrders.remember(arrived.filter(({ isUnclear }) => !isUnclear));
    const outcome = yield* unconfirmedOrders.place([order], fetchForAccount(place));
    const booking = 'found' in outcome ? outcome.found[0] : outcome.placed.booking;
    rememberHighestId([booking]);
    return booking;
  },

  /**
   * Places the orders for the languages of a text, which are taken or refused one by one, beside those
   * that stand already. The next try then places only what is missing.
   */
  *placeForLanguages(
    orders: PickedOrder[],
    beside: Arrived[],
    place: (orders: PickedOrder[]) => Promise<PromiseSettledResult<Booking>[]>,
  ): Generator<any, Booking[], any> {
    const after = highestNumber();
    const outcomes = yield* fetchForAccount(place, orders);
    const placed: Arrived[] = [];
    const missing: { order: PickedOrder; reason: unknown }[] = [];
    for (const [index, outcome] of outcomes.entries()) {
      const lost = { order: orders[index], after };
      const { order } = lost;
      // An answer without the booking is none.
      const reason = outcome.status === 'rejected' ? outcome.reason : undefined;
      let booking = outcome.status === 'fulfilled' ? outcome.value : undefined;
      if (!booking && mayStand(reason)) {
        [booking] = cameOf(lost, yield* openBeside(order));
        if (!booking) remember([...remembered(), lost]);
      }
      if (booking) placed.push({ order, sent: order, isSame: true, bookings: [booking] });
      else missing.push({ order, reason });
    }
    const bookings = bookingsOf([...beside, ...placed]);
    if (!missing.length) return bookings;
    unconfirmedOrders.remember(placed);
    if (!bookings.length) throw missing[0].reason;
    const whys = missing.map(({ order, reason }) => {
      const { language } = languageById(order.toLanguages![0].id);
      return `${language}: ${errorText(reason)}`;
    });
    throw userError([`${get('BOOKING_ID')}: ${listIds(bookings)}`, ...whys].join('\n'));
  },
};
