import { call, delay, race } from 'redux-saga/effects';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { type Action, AppStore, type Fields } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import { parsedError, refusal } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type {
  BookingAttempt,
  BookingOrder,
  LostOrder,
  MultipleOrder,
  OrderForm,
  OrderValidation,
  SentOrder,
  WithoutFiles,
} from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorText, refusalText, uploadFiles } from '../services/orders';
import {
  busy,
  fetchOwn,
  isBackInFront,
  LATER,
  loading,
  popFrom,
  put,
  quiet,
  sceneInFront,
  settled,
  showOutcome,
  tellSoon,
  type Waiting,
  warning,
} from '../../kit';
import { shownLanguage } from '../../languages/service';
import { reloaded } from './single';

const { createBooking, createMultipleBooking, createRecurringBooking } = BookingApi;
const { storeBookingAttempt, validate, validateRecurringBooking } = BookingApi;

/** Whether to order what looks the same as a booking that there is already; nothing to ask without one. */
export const questionAbout = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: shownLanguage(similar.language_name),
    date: similar.due_date,
    time: similar.due_time,
    bookingId: similar.id,
  });

/** The buttons that answer it. */
export const answers = (goOn: () => void, stop = () => {}) => {
  const closing = (then: () => void) => () => {
    Router.pop();
    then();
  };
  return modalButtons(
    { title: get('NO'), color: 'gray', onPress: closing(stop) },
    { title: get('YES'), onPress: closing(goOn) },
  );
};

/** Numbers only rise: what came of an order has a higher one than all that there was before. */
const highestNumber = () => {
  const { myBookings, myEmergencyBookings, highestNumber: seen } = AppStore.getState().bookings;
  const { emergency = [], normal = [] } = myBookings;
  const listed = [...emergency, ...normal, ...myEmergencyBookings];
  return Math.max(seen, ...listed.map(({ id }) => id));
};

const see = (bookings: { id: number }[]) => {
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
  const left = open
    .filter(({ id }) => id > (after ?? 0))
    .toSorted((one, other) => other.id - one.id);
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

const bookingsOf = (standing: Standing[]) => standing.flatMap(({ bookings }) => bookings);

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

/** What is asked before an order is confirmed. */
const checks = warning(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: draft, advanceBooking }) {
      const form = Router.uncoveredScene();
      const request = advanceBooking?.isRecurring ? validateRecurringBooking : validate;
      const validationResponse = yield* loading('BOOKING_SET_LOADING', request, draft);
      see([{ id: validationResponse.booking_exists?.id ?? 0 }]);
      // What is ordered already of a text with several languages is passed over in the end.
      const asked = draft.data.type === 'text_translation' ? [] : [draft.data];
      const standing = yield* busy('BOOKING_SET_LOADING', lostAnswers.standing(asked));
      // Whoever has left the form meanwhile doesn't order.
      if (!(yield* isBackInFront(form))) return;
      const { data: booking, ...entered } = draft;
      const order = { advanceBooking, validationResponse, booking, ...entered };
      const confirm = () => Router.open('bookingConfirmation', order);
      const question = questionAbout(validationResponse) || lostAnswers.questionOf(standing);
      if (question) showOutcome('warning', question, { renderButtons: answers(confirm) });
      else confirm();
    },
  },
  (_draft, failure) => ({ label: refusalText(failure) }),
);

/** What an order has come to. */
export type Ordered = {
  label: string;
  voLabel?: string;
  /** All of it, as far as the answer says. */
  bookings: Booking[];
  /** What is shown next; otherwise the list, which has all that was ordered. */
  booking?: Booking;
};

type Orders =
  | 'BOOKING_CREATE_BOOKING'
  | 'BOOKING_CREATE_RECURRING_BOOKING'
  | 'BOOKING_CREATE_MULTIPLE_BOOKING'
  | 'BOOKING_CREATE_TEXT_BOOKING'
  | 'BOOKING_CREATE_CONVEYING_BOOKING';

/** A text is ordered once for each of its languages. */
const ordersIn = (payload: OrderForm | MultipleOrder): BookingOrder[] => {
  if ('bookings' in payload) return payload.bookings;
  if (payload.type !== 'text_translation') return [payload];
  return (payload.toLanguages ?? []).map(({ id }) => ({ ...payload, toLanguages: [{ id }] }));
};

/** Under a confirmation, from the top: what leads to it is done with once the order stands. */
const leading = ['priceQuotation', 'createBookingFromClone', 'subBookingClone'];

export const closeLeading = () => {
  for (const scene of leading) if (Router.currentScene() === scene) Router.pop();
};

const leave = (form: Waiting, booking?: Booking) => {
  if (!popFrom(form)) return;
  closeLeading();
  // Who needs somebody at once waits for them, and sees how long.
  if (booking?.is_immediate) Router.open('bookingCounter', { booking });
  else if (booking) Router.open('bookingDetails', { booking });
  else Router.open('customerMyBooking');
};

type Sent = {
  type: Orders;
  payload: OrderForm | MultipleOrder;
  cb?: () => void;
  isCollegue?: boolean;
  /** Those of its orders that don't stand yet, and what stands beside them. */
  left?: BookingOrder[];
  beside?: Standing[];
};

/** The order stands: what it was written in is done with it. */
const finish = (order: Sent, form: Waiting, booking?: Booking) => {
  order.cb?.();
  if (order.type === 'BOOKING_CREATE_MULTIPLE_BOOKING')
    AppStore.dispatch({ type: 'ADD_LOCAL_BOOKING', payload: [] });
  const { payload } = order;
  const result = 'bookings' in payload ? payload.bookings.at(-1)! : payload;
  AppStore.dispatch({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result });
  leave(form, booking);
};

/** What to do about orders that stand already: place them once more, or leave it at that and order the rest. */
const answersFor = (order: Sent, orders: BookingOrder[], form: Waiting, standing: Standing[]) => {
  const place = (sent: Sent) => AppStore.dispatch(sent as Action);
  return answers(
    () => place(order),
    () => {
      const left = orders.filter((each) => !standing.some((other) => other.order === each));
      if (left.length) return place({ ...order, left, beside: standing });
      finish(order, form);
      order.payload.onFinish?.();
    },
  );
};

/** Orders that lead to the list, however many bookings they come to. */
const listed: Orders[] = ['BOOKING_CREATE_MULTIPLE_BOOKING', 'BOOKING_CREATE_RECURRING_BOOKING'];

/** What an order has come to whose bookings were looked for. */
const orderedIn = (bookings: Booking[], { type, isCollegue }: Sent): Ordered =>
  bookings.length > 1 || listed.includes(type)
    ? { label: severalText(bookings), bookings }
    : { ...textsOf(bookings[0]), bookings, booking: isCollegue ? undefined : bookings[0] };

/**
 * A worker that places an order. However it ends, its form can be used again, and the list shows
 * what became of it.
 */
export const ordering = <Type extends Orders>(
  place: (
    action: Fields[Type],
    orders: BookingOrder[],
    standing: Standing[],
  ) => Generator<any, Ordered, any>,
) =>
  function* (action: Fields[Type]): Generator<any, void, any> {
    const form = sceneInFront();
    const order = action as unknown as Sent;
    const { type, payload, left: orders = ordersIn(payload), beside = [] } = order;
    const isText = type === 'BOOKING_CREATE_TEXT_BOOKING';
    function* steps(missing: BookingOrder[], standing: Standing[]): Generator<any, Ordered, any> {
      const placing = place(action, missing, standing);
      if (isText) return yield* placing;
      const outcome = yield* lostAnswers.placing(missing, placing);
      return 'found' in outcome ? orderedIn(outcome.found, order) : outcome.placed;
    }
    let standing: Standing[] = [];
    try {
      standing = yield* busy('BOOKING_SET_LOADING', lostAnswers.standing(orders));
      const missing = orders.filter(
        (each) => !standing.some((other) => other.isSame && other.order === each),
      );
      const isSure = !standing.length || (isText && standing.every(({ isSame }) => isSame));
      if (missing.length && !isSure)
        return showOutcome('warning', lostAnswers.questionOf(standing), {
          renderButtons: answersFor(order, orders, form, standing),
        });
      const ordered = missing.length
        ? yield* busy('BOOKING_SET_LOADING', steps(missing, standing))
        : orderedIn(bookingsOf(standing), order);
      see(ordered.bookings);
      finish(order, form, ordered.booking);
      tellSoon('success', ordered.label, { voLabel: ordered.voLabel, wait: LATER });
    } catch (failure) {
      lostAnswers.keep([...beside, ...standing]);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      throw failure;
    } finally {
      payload.onFinish?.();
    }
    yield put({ type: 'BOOKING_GET_MY_BOOKING' });
  };

/** Says why an order was refused. */
export const whyRefused = (_order: unknown, failure: unknown) => ({ label: errorText(failure) });

/** The order with its files uploaded. Without them it isn't sent: nobody would know that they are missing. */
const withFiles = async ({ message_files, ...order }: BookingOrder): Promise<SentOrder> => {
  try {
    return { ...order, message_files: await uploadFiles(message_files) };
  } catch (failure) {
    throw parsedError(failure).message ? refusal(get('NETWORK_ERROR')) : failure;
  }
};

const moment = (due: Booking['due']) =>
  `${dayjs(due).format('YYYY-MM-DD')} ${get('AT')} ${dayjs(due).format('HH:mm:ss')}`;

/** What is said of a new booking: on the screen, and by a screen reader. */
const textsOf = ({ id, from_language_id, due, is_immediate }: Booking) => {
  const { language } = languageById(from_language_id);
  const when = moment(due);
  const label = [
    `${get('BOK_NR')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    when,
    ...(is_immediate ? ['', get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER')] : []),
  ];
  const spoken = [
    get('BOOKING_ID2'),
    splitTextFoVoiceOver(id),
    get('LANGUAGE'),
    language,
    get('DATE_AND_TIME'),
    when,
  ];
  return { label: label.join('\n'), voLabel: spoken.join('') };
};

const severalText = (bookings: Booking[]) =>
  [get('BOOKING_ORDER_GENERATED'), get('BOKN_ID'), ...bookings.map(({ id }) => id), ''].join('\n');

const orderMeeting = ordering<'BOOKING_CREATE_BOOKING'>(function* ({ payload: order, isCollegue }) {
  const { booking } = yield* fetchOwn(createBooking, yield call(withFiles, order));
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  const texts = { ...textsOf(booking), bookings: [booking] };
  return isCollegue ? texts : { ...texts, booking: yield* reloaded(booking.id) };
});

const orderSeveral = ordering<'BOOKING_CREATE_MULTIPLE_BOOKING'>(function* (
  { payload: order },
  orders,
) {
  const bookings: SentOrder[] = [];
  for (const each of orders) bookings.push(yield call(withFiles, each));
  const created = yield* fetchOwn(createMultipleBooking, { ...order, bookings });
  return { label: severalText(created.bookings), bookings: created.bookings };
});

/** New bookings. None cancels another: each has an end of its own, and the customer is told of it. */
const placing = warning(
  {
    *'BOOKING_CREATE_BOOKING.every'(action) {
      const { payload } = action;
      if (payload.type === 'text_translation')
        yield put({ type: 'BOOKING_CREATE_TEXT_BOOKING', payload });
      else if (payload.type === 'convey')
        yield put({ type: 'BOOKING_CREATE_CONVEYING_BOOKING', payload });
      else yield* orderMeeting(action);
    },

    'BOOKING_CREATE_RECURRING_BOOKING.every': ordering<'BOOKING_CREATE_RECURRING_BOOKING'>(
      function* ({ payload: order }) {
        yield* fetchOwn(createRecurringBooking, yield call(withFiles, order));
        return { label: get('SUCCESS'), bookings: [] };
      },
    ),

    'BOOKING_CREATE_MULTIPLE_BOOKING.every': orderSeveral,
  },
  whyRefused,
);

const attemptOf = ({
  from_language_id,
  phone,
  customer_id,
  ...order
}: BookingOrder): BookingAttempt => {
  const languages = order.to_languages ?? order.toLanguages ?? [];
  return {
    from_language_id,
    to_language_ids: languages.map((each) => Number(typeof each === 'object' ? each.id : each)),
    phone,
    customer_id: customer_id ?? AppStore.getState().user.userDetails?.customer_data?.id,
  };
};

export const orderSagas = [
  ...checks,
  ...placing,
  ...quiet({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchOwn(storeBookingAttempt, attemptOf(order));
    },
  }),
];
