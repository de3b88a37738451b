import { call, delay, race } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { hasFields } from '@/core/hasFields';
import { parsedError, refusal } from '@/core/http/serviceError';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { LostOrder, OrderValidation, WithoutFiles } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorText } from '../services/orders';
import { fetchOwn, settled } from '../../kit';
import { shownLanguage } from '../../languages/service';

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
export const see = (bookings: { id: number }[]) => {
  const result = Math.max(highestNumber(), ...bookings.map(({ id }) => id));
  AppStore.dispatch({ type: 'BOOKING_SET_HIGHEST_NUMBER', result });
};

/** Milliseconds for which a call at once waits to be told from earlier ones. */
const PATIENCE = 3000;

function* openSoon(order: WithoutFiles): Generator<any, Booking[] | undefined, any> {
  const [open] = yield race([
    call(() => fetchOwn(settled(BookingApi.openBookings), order)),
    delay(PATIENCE),
  ]);
  return open?.ok ? open.answer : undefined;
}

/**
 * The highest number before these orders, if anybody can tell. The lists don't show colleagues' bookings,
 * and may not have come yet. That matters for a call at once: any other look-alike was named when the
 * order was checked.
 */
function* numberBefore(orders: WithoutFiles[]): Generator<any, number | undefined, any> {
  for (const order of orders) {
    const isListed = !order.customer_id && !!AppStore.getState().bookings.myBookings.meta;
    if (!Number(order.is_immediate) || isListed) continue;
    const open = yield* openSoon(order);
    if (!open) return undefined;
    see(open);
  }
  return highestNumber();
}

/** The bookings that an order comes to: one for each day of a series, and for each language of a text. */
const expectedOf = (order: WithoutFiles): ((booking: Booking) => boolean)[] => {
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

/** What came of an order whose answer was lost: all of it, or nothing. */
function* cameOf({ order, after }: LostOrder): Generator<any, Booking[], any> {
  const open =
    after === undefined
      ? ((yield* openSoon(order)) ?? [])
      : yield* fetchOwn(BookingApi.openBookings, order);
  see(open);
  // Among earlier ones it would be the last.
  const left = open.filter(({ id }) => id > (after ?? 0)).sort((one, other) => other.id - one.id);
  const found = expectedOf(order).map((isIt) => {
    const place = left.findIndex(isIt);
    return place < 0 ? undefined : left.splice(place, 1)[0];
  });
  return found.every((booking) => booking !== undefined) ? found : [];
}

/** Which orders may be the same wish: each language of a text is one for itself. */
const kindOf = ({ type, from_language_id, toLanguages }: WithoutFiles) =>
  [
    from_language_id,
    type === 'convey' && type,
    type === 'text_translation' && toLanguages?.[0]?.id,
  ].join();

/** Where it can't be looked for now, the next try does. */
function* foundAfterAll(lost: LostOrder): Generator<any, Booking | undefined, any> {
  try {
    return (yield* cameOf(lost))[0];
  } catch {
    return undefined;
  }
}

const remembered = () => AppStore.getState().bookings.unansweredOrders;

const remember = (result: LostOrder[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNANSWERED_ORDERS', result });

/** Files are uploaded anew for each try, and moments are written by the clock. */
const textOf = (order: WithoutFiles) =>
  JSON.stringify({ ...order, message_files: 0, convey_files: 0, onFinish: 0 });

/** The next order of which one like it stands already, and what came of that. */
export type Standing = {
  order: WithoutFiles;
  /** That one, as it was sent. */
  sent: WithoutFiles;
  /** They say the same. */
  isSame: boolean;
  /** It may also have come of an earlier order. */
  isUnclear?: boolean;
  bookings: Booking[];
};

export const bookingsOf = (standing: Standing[]) => standing.flatMap(({ bookings }) => bookings);

export const numbersOf = (bookings: Booking[]) => bookings.map(({ id }) => id).join(', ');

/** An order may have arrived though no answer came, or only one of a server on the way. */
export const lostAnswers = {
  /**
   * Looks for earlier orders that are like these: the same ones, or others for the same language, since
   * the start that a form proposes goes with the clock. What stands is told once.
   */
  *standing(orders: WithoutFiles[]): Generator<any, Standing[], any> {
    const standing: Standing[] = [];
    const told: LostOrder[] = [];
    const texts = new Set(remembered().map(({ order }) => textOf(order)));
    const isMet = (order: WithoutFiles) =>
      texts.has(textOf(order)) || standing.some((each) => each.order === order);
    for (const lost of remembered()) {
      const like = orders.filter((order) => kindOf(order) === kindOf(lost.order));
      if (!like.length) continue;
      const bookings = yield* cameOf(lost);
      told.push(lost);
      const same = like.find((order) => textOf(order) === textOf(lost.order));
      // Of several for one language and day, each stands for another.
      const other = like.find((order) => order.date === lost.order.date && !isMet(order));
      const order = same ?? other ?? like[0];
      const isUnclear = lost.after === undefined;
      const isSame = !!same && !isUnclear;
      if (bookings.length) standing.push({ order, sent: lost.order, isSame, isUnclear, bookings });
    }
    // Not before all were found: else the next try would order anew what this one has seen.
    remember(remembered().filter((each) => !told.includes(each)));
    return standing;
  },

  /** What stands beside orders that failed: the next try must not place it again. */
  keep(standing: Standing[]) {
    const lost = standing.map(({ sent, bookings }) => ({
      order: sent,
      after: Math.min(...bookings.map(({ id }) => id)) - 1,
    }));
    remember([...remembered(), ...lost]);
  },

  /** Whether to order one that is like them all the same. */
  questionOf: (standing: Standing[]) =>
    [
      ...new Set(
        standing.map(({ bookings: [{ id, from_language_id, due }] }) => {
          const [due_date, due_time] = (due ?? '').split(' ');
          const language_name = languageById(from_language_id).language;
          return questionAbout({ booking_exists: { id, language_name, due_date, due_time } });
        }),
      ),
    ].join('\n\n'),

  /**
   * Places orders. Where no answer comes they are looked for: what stands goes on as if it had been
   * answered, and what nobody can tell is looked for before the next try.
   */
  *placing<Placed>(
    orders: WithoutFiles[],
    place: Generator<any, Placed, any>,
  ): Generator<any, { placed: Placed } | { found: Booking[] }, any> {
    const after = yield* numberBefore(orders);
    try {
      return { placed: yield* place };
    } catch (failure) {
      const { status } = parsedError(failure);
      if (status && status < 500) throw failure;
      const lost = orders.map((order) => ({ order, after }));
      remember([...remembered(), ...lost]);
      // Somebody would wait for an interpreter who was never ordered: the next try asks whether it is this one.
      if (after === undefined) throw failure;
      const found: Booking[] = [];
      try {
        for (const each of lost) {
          const bookings = yield* cameOf(each);
          if (!bookings.length) throw failure;
          found.push(...bookings);
        }
      } catch {
        throw failure;
      }
      remember(remembered().filter((each) => !lost.includes(each)));
      return { found };
    }
  },

  /** Places an order for somebody at once. One that stands unheard is waited for in place of another. */
  *placingAtOnce(
    order: WithoutFiles,
    place: () => Promise<{ booking: Booking }>,
  ): Generator<any, Booking, any> {
    // Nobody is asked here about one that may be another.
    const standing = (yield* lostAnswers.standing([order])).filter(({ isUnclear }) => !isUnclear);
    const waiting = bookingsOf(standing).find(({ is_immediate }) => is_immediate);
    if (waiting) return waiting;
    // For another time: nobody has been told of it yet.
    lostAnswers.keep(standing);
    const outcome = yield* lostAnswers.placing([order], fetchOwn(place));
    const booking = 'found' in outcome ? outcome.found[0] : outcome.placed.booking;
    see([booking]);
    return booking;
  },

  /**
   * Places the orders for the languages of a text, which are taken or refused one by one, beside those
   * that stand already. The next try then places only what is missing.
   */
  *placingLanguages(
    orders: WithoutFiles[],
    standing: Standing[],
    place: (orders: WithoutFiles[]) => Promise<PromiseSettledResult<Booking>[]>,
  ): Generator<any, Booking[], any> {
    const after = highestNumber();
    const outcomes = yield* fetchOwn(place, orders);
    const placed: Standing[] = [];
    const missing: LostOrder[] = [];
    const reasons: unknown[] = [];
    for (const [index, outcome] of outcomes.entries()) {
      const order = orders[index];
      const isAnswered = outcome.status === 'fulfilled';
      // An answer without the booking is none.
      const booking = (isAnswered && outcome.value) || (yield* foundAfterAll({ order, after }));
      if (booking) placed.push({ order, sent: order, isSame: true, bookings: [booking] });
      else {
        missing.push({ order, after });
        reasons.push(isAnswered ? undefined : outcome.reason);
      }
    }
    const bookings = bookingsOf([...standing, ...placed]);
    if (!missing.length) return bookings;
    lostAnswers.keep(placed);
    remember([...remembered(), ...missing]);
    if (!bookings.length) throw reasons[0];
    const whys = missing.map(({ order }, index) => {
      const { language } = languageById(order.toLanguages![0].id);
      return `${language}: ${errorText(reasons[index])}`;
    });
    throw refusal([`${get('BOOKING_ID')}: ${numbersOf(bookings)}`, ...whys].join('\n'));
  },
};
