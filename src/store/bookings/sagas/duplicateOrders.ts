import equal from 'fast-deep-equal';
import { withSeconds } from '@/core/clockTimes';
import { momentAt } from '@/core/dates';
import { ensureOnline } from '@/core/http/connection';
import { get } from '@/i18n';
import { fetchForAccount, put, showMessage, type Saga } from '../../kit';
import type { BookingOrder, PickedOrder, SimilarBooking, UnconfirmedOrder } from '../forms';
import type { Booking } from '../records';
import type { CreateRequest } from './orderRequests';
import {
  createOrFind,
  findBookings,
  forgetUnconfirmed,
  getUnconfirmed,
  IMMEDIATE_TIMEOUT_MS,
  isComplete,
  rememberHighestId,
  startsOf,
} from './unconfirmedOrders';

/** An unconfirmed order that resembles an order that is about to be sent. */
export type Duplicate = {
  order: PickedOrder;
  earlier: UnconfirmedOrder;
  /** The bookings that `earlier` has created. Undefined if they couldn't be loaded. */
  bookings: Booking[] | undefined;
  /**
   * Whether `order` certainly repeats `earlier`, and must not be sent again. Otherwise, the user is
   * asked whether to send it.
   */
  isIdentical: boolean;
};

/** Whether one order may be a second attempt at the other, perhaps with corrections. */
const isSameKind = (one: PickedOrder, other: PickedOrder) => {
  const kindOf = ({ type, customer_id, from_language_id, toLanguages }: PickedOrder) => [
    customer_id,
    from_language_id,
    type === 'convey',
    // A translation into several languages creates one order for each of them: these aren't
    // duplicates.
    type === 'text_translation' && toLanguages?.[0]?.id,
  ];
  // The user may repeat an immediate order as a planned one, or the reverse. These only count as
  // the same order if they are for the same day.
  const isSameTime =
    Number(one.is_immediate) === Number(other.is_immediate) || one.date === other.date;
  return isSameTime && equal(kindOf(one), kindOf(other));
};

const isSameInput = (one: PickedOrder, other: PickedOrder) =>
  JSON.stringify(one) === JSON.stringify(other);

/** Ignore the start: the form proposes the current time, so it differs at each attempt. */
const startFields = ['date', 'time', 'due', 'dueDate', 'startTime', 'endTime'];

/** Whether the user has edited more than the start since the earlier order was sent. */
export const hasUnsentChanges = ({ order, earlier }: Duplicate) => {
  const withoutStart = (each: PickedOrder) =>
    JSON.stringify(each, (field, value) => (startFields.includes(field) ? undefined : value));
  return withoutStart(order) !== withoutStart(earlier.order);
};

/** Returns the unconfirmed orders that resemble the new ones, with exact repetitions first. */
const findSimilar = (orders: PickedOrder[]) => {
  const similar = getUnconfirmed().filter((earlier) =>
    orders.some((order) => isSameKind(order, earlier.order)),
  );
  const isRepeated = (earlier: UnconfirmedOrder) =>
    orders.some((order) => isSameInput(order, earlier.order));
  return [...similar.filter(isRepeated), ...similar.filter((earlier) => !isRepeated(earlier))];
};

/**
 * Finds earlier orders that got no response and resemble the new ones. Forgets those for which the
 * server has no booking.
 */
export function* findDuplicates(orders: PickedOrder[]): Saga<Duplicate[]> {
  const similar = findSimilar(orders);
  if (similar.length) yield* fetchForAccount(ensureOnline);

  const duplicates: Duplicate[] = [];
  for (const earlier of similar) {
    const matched = duplicates.flatMap(({ bookings = [] }) => bookings);
    const timeout = Number(earlier.order.is_immediate) ? IMMEDIATE_TIMEOUT_MS : undefined;
    const bookings = yield* findBookings(earlier, matched, timeout);
    const wasNeverPlaced = bookings?.length === 0;
    if (wasNeverPlaced) {
      forgetUnconfirmed([earlier]);
      continue;
    }

    // If several new orders resemble the earlier one, prefer an exact repetition, then an order for
    // the same day.
    const candidates = orders.filter((order) => isSameKind(order, earlier.order));
    const free = candidates.filter((order) => !duplicates.some((each) => each.order === order));
    const repeated = free.find((order) => isSameInput(order, earlier.order));
    const sameDay = free.find(({ date }) => date === earlier.order.date);
    const isPlaced = !!bookings && isComplete(earlier.order, bookings);
    duplicates.push({
      order: repeated ?? sameDay ?? candidates[0],
      earlier,
      bookings,
      isIdentical: !!repeated && isPlaced && earlier.lastId !== undefined,
    });
  }
  return duplicates;
}

/**
 * Forgets the unconfirmed orders that may have created this similar booking. The user has just
 * answered the question about it, and shouldn't be asked again.
 */
export const forgetSimilar = (
  { customer_id, from_language_id, is_immediate }: PickedOrder,
  { due_date, due_time }: SimilarBooking,
) => {
  const start = `${due_date} ${withSeconds(due_time)}`;
  const isSameStart = (order: PickedOrder) =>
    Number(order.is_immediate) ? !!Number(is_immediate) : startsOf(order).includes(start);
  forgetUnconfirmed(
    getUnconfirmed().filter(
      ({ order }) =>
        order.customer_id === customer_id &&
        order.from_language_id === from_language_id &&
        isSameStart(order),
    ),
  );
};

type ImmediateBooking = {
  booking: Booking;
  /** Whether an earlier attempt has created the booking, and the user has edited the order since. */
  lacksChanges: boolean;
};

/**
 * Within this time, an immediate order counts as a retry of a similar one that got no response.
 * Later, the customer probably needs another interpreter.
 */
const MAX_MINUTES_BETWEEN_ATTEMPTS = 10;

const isSoonAfter = (earlier: PickedOrder, order: PickedOrder) => {
  const [first, second] = [earlier, order].map(({ date, time }) => momentAt(date!, time!));
  return second.diff(first, 'minutes') <= MAX_MINUTES_BETWEEN_ATTEMPTS;
};

/**
 * Finds the immediate booking that an earlier attempt has created, although its response was lost.
 * `acceptsOlder` includes attempts that were made long ago.
 */
export function* findImmediateBooking(
  order: PickedOrder,
  { acceptsOlder = false } = {},
): Saga<ImmediateBooking | undefined> {
  for (const duplicate of yield* findDuplicates([order])) {
    const { earlier, bookings = [] } = duplicate;
    const booking = bookings.find(({ is_immediate }) => is_immediate);
    const isRecent = earlier.lastId !== undefined && isSoonAfter(earlier.order, order);
    if (!booking || !(isRecent || acceptsOlder)) continue;
    forgetUnconfirmed([earlier]);
    return { booking, lacksChanges: hasUnsentChanges(duplicate) };
  }
  return undefined;
}

/**
 * Creates an immediate booking, unless an earlier attempt has already created it. Doesn't ask the
 * user about duplicates.
 */
export function* createImmediateBooking(
  order: PickedOrder,
  send: CreateRequest['send'],
): Saga<ImmediateBooking> {
  const earlier = yield* findImmediateBooking(order);
  if (earlier) return earlier;
  const [booking] = yield* createOrFind({ orders: [order], send });
  rememberHighestId([booking]);
  return { booking, lacksChanges: false };
}

/**
 * Clears the order form, because its booking exists. If the booking lacks the latest changes of the
 * customer, shows a message instead, and the form keeps them.
 */
export function* finishImmediateOrder(
  order: BookingOrder,
  { booking, lacksChanges }: ImmediateBooking,
) {
  if (lacksChanges) {
    const label = get('ORDERED_WITHOUT_CHANGES', { bookingId: booking.id });
    showMessage('warning', label, { bookingIds: [booking.id] });
  } else yield put({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: order });
}
