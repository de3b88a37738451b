import { call, delay, join, race, spawn } from '@redux-saga/core/effects';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { type Action, AppStore, type ActionFields } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type { BookingAttempt, BookingOrder, MultipleOrder, OrderForm, SentOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorText, refusalText, uploadFiles } from '../services/orders';
import {
  withSpinner,
  fetchForAccount,
  withTimeout,
  waitUntilInFront,
  LATER,
  fetchWithSpinner,
  closeIfInFront,
  put,
  ignoreErrors,
  showMessage,
  showMessageForAccount,
  alertErrors,
} from '../../kit';
import { reloadUser } from '../../session/account';
import {
  type Arrived,
  bookingsOf,
  findImmediateBooking,
  unconfirmedOrders,
  questionAbout,
  rememberHighestId,
} from './unconfirmedOrders';

const { createBooking, createMultipleBooking, createRecurringBooking } = BookingApi;
const { getBookingById, storeBookingAttempt, validate, validateRecurringBooking } = BookingApi;

/** The buttons that answer whether to order all the same. */
const answers = (goOn: () => void, stop = () => {}) => {
  const closing = (then: () => void) => () => {
    Router.pop();
    then();
  };
  return modalButtons(
    { title: get('NO'), color: 'gray', onPress: closing(stop) },
    { title: get('YES'), onPress: closing(goOn) },
  );
};

/**
 * Milliseconds that an order waits for the customer's profile, whose confirmation takes up what comes later, and
 * in the end for its details.
 */
const TIMEOUT_MS = 10_000;

/** Who needs somebody at once waits for them, and sees how long. */
const beginWait = (booking: Booking) => {
  if (Config.ENV === 'PELMARAPP')
    AppStore.dispatch({ type: 'LANGUAGE_LINE_START_WAITING_INTERPRETER', payload: booking });
  else Router.open('bookingCounter', { booking });
};

/** What is asked before an order is confirmed. */
const checks = alertErrors(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: draft, advanceBooking }) {
      const form = Router.uncoveredScene();
      // The confirmation proposes what stands in it, and another phone may have changed that.
      const profile = yield spawn(reloadUser);
      const request = advanceBooking?.isRecurring ? validateRecurringBooking : validate;
      const validationResponse = yield* fetchWithSpinner('BOOKING_SET_LOADING', request, draft);
      rememberHighestId([{ id: validationResponse.booking_exists?.id ?? 0 }]);
      // What is ordered already of a text with several languages is passed over in the end.
      const asked = draft.data.type === 'text_translation' ? [] : [draft.data];
      const arrived = yield* withSpinner(
        'BOOKING_SET_LOADING',
        unconfirmedOrders.findPlaced(asked),
      );
      // Nobody comes to an address who is needed at once, and by phone.
      if (!draft.data.is_immediate)
        yield* withSpinner('BOOKING_SET_LOADING', race([join(profile), delay(TIMEOUT_MS)]));
      // Whoever has left the form meanwhile doesn't order.
      if (!(yield* waitUntilInFront(form))) return;
      const { data: booking, ...entered } = draft;
      const order = { advanceBooking, validationResponse, booking, ...entered };
      const confirm = () => Router.open('bookingConfirmation', order);
      const question = questionAbout(validationResponse) || unconfirmedOrders.questionOf(arrived);
      const called =
        booking.is_immediate && !booking.customer_id ? findImmediateBooking(arrived) : undefined;
      const leaveAtThat = () => {
        if (!called) return;
        AppStore.dispatch({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: booking });
        beginWait(called);
      };
      if (!question) return confirm();
      showMessage('warning', question, { renderButtons: answers(confirm, leaveAtThat) });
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

const leave = (form: string | undefined, booking?: Booking) => {
  if (!closeIfInFront(form)) return;
  closeLeading();
  if (booking?.is_immediate) beginWait(booking);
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
  beside?: Arrived[];
};

/** The order stands: what it was written in is done with it. */
const finish = (order: Sent, form: string | undefined, booking?: Booking) => {
  order.cb?.();
  if (order.type === 'BOOKING_CREATE_MULTIPLE_BOOKING')
    AppStore.dispatch({ type: 'ADD_LOCAL_BOOKING', payload: [] });
  const { payload } = order;
  const result = 'bookings' in payload ? payload.bookings.at(-1)! : payload;
  AppStore.dispatch({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result });
  // A filter must not hide it from who looks for it in the list.
  AppStore.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: null });
  leave(form, booking);
};

/** What to do about orders that stand already: place them once more, or leave it at that and order the rest. */
const answersFor = (
  order: Sent,
  orders: BookingOrder[],
  form: string | undefined,
  arrived: Arrived[],
) => {
  const place = (sent: Sent) => AppStore.dispatch(sent as Action);
  return answers(
    () => place(order),
    () => {
      const left = orders.filter((each) => !arrived.some((other) => other.order === each));
      if (left.length) return place({ ...order, left, beside: arrived });
      finish(order, form);
      order.payload.onFinish?.();
    },
  );
};

/** Orders that lead to the list, however many bookings they come to. */
const listed: Orders[] = ['BOOKING_CREATE_MULTIPLE_BOOKING', 'BOOKING_CREATE_RECURRING_BOOKING'];

const isListed = (bookings: Booking[], { type }: Sent) =>
  bookings.length > 1 || listed.includes(type);

/** What an order has come to whose bookings were looked for. */
const orderedIn = (bookings: Booking[], order: Sent): Ordered => ({
  ...(isListed(bookings, order) ? { label: severalText(bookings) } : textsOf(bookings[0])),
  bookings,
});

/** The booking that is shown next; otherwise that is the list, which has all that was ordered. */
function* toShow(bookings: Booking[], order: Sent): Generator<any, Booking | undefined, any> {
  if (isListed(bookings, order) || order.isCollegue) return undefined;
  const [booking] = bookings;
  // Who needs somebody at once doesn't wait for the details before that wait begins.
  if (booking.is_immediate) return booking;
  return yield* fetchForAccount(() => withTimeout(TIMEOUT_MS, getBookingById(booking.id)));
}

/**
 * A worker that places an order. However it ends, its form can be used again, and the list shows
 * what became of it.
 */
export const ordering = <Type extends Orders>(
  place: (
    action: ActionFields[Type],
    orders: BookingOrder[],
    beside: Arrived[],
  ) => Generator<any, Ordered, any>,
) =>
  function* (action: ActionFields[Type]): Generator<any, void, any> {
    const form = Router.sceneId();
    const order = action as unknown as Sent;
    const { type, payload, left: orders = ordersIn(payload), beside = [] } = order;
    const isText = type === 'BOOKING_CREATE_TEXT_BOOKING';
    function* steps(missing: BookingOrder[]): Generator<any, Ordered, any> {
      const placing = place(action, missing, arrived);
      if (isText) return yield* placing;
      const outcome = yield* unconfirmedOrders.place(missing, placing);
      return 'found' in outcome ? orderedIn(outcome.found, order) : outcome.placed;
    }
    let arrived: Arrived[] = [];
    try {
      arrived = yield* withSpinner('BOOKING_SET_LOADING', unconfirmedOrders.findPlaced(orders));
      const missing = orders.filter(
        (each) => !arrived.some((other) => other.isSame && other.order === each),
      );
      const isSure = !arrived.length || (isText && arrived.every(({ isSame }) => isSame));
      if (missing.length && !isSure)
        return showMessage('warning', unconfirmedOrders.questionOf(arrived), {
          renderButtons: answersFor(order, orders, form, arrived),
        });
      const ordered = missing.length
        ? yield* withSpinner('BOOKING_SET_LOADING', steps(missing))
        : orderedIn(bookingsOf(arrived), order);
      rememberHighestId(ordered.bookings);
      finish(
        order,
        form,
        yield* withSpinner('BOOKING_SET_LOADING', toShow(ordered.bookings, order)),
      );
      showMessageForAccount('success', ordered.label, { voLabel: ordered.voLabel, wait: LATER });
    } catch (failure) {
      unconfirmedOrders.remember([...beside, ...arrived]);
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
const withFiles = async ({ message_files, ...order }: BookingOrder): Promise<SentOrder> => ({
  ...order,
  message_files: await uploadFiles(message_files),
});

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

const orderMeeting = ordering<'BOOKING_CREATE_BOOKING'>(function* ({ payload: order }) {
  const { booking } = yield* fetchForAccount(createBooking, yield call(withFiles, order));
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  return { ...textsOf(booking), bookings: [booking] };
});

const orderSeveral = ordering<'BOOKING_CREATE_MULTIPLE_BOOKING'>(function* (
  { payload: order },
  orders,
) {
  const bookings: SentOrder[] = [];
  for (const each of orders) bookings.push(yield call(withFiles, each));
  const created = yield* fetchForAccount(createMultipleBooking, { ...order, bookings });
  return { label: severalText(created.bookings), bookings: created.bookings };
});

/** New bookings. None cancels another: each has an end of its own, and the customer is told of it. */
const placing = alertErrors(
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
        yield* fetchForAccount(createRecurringBooking, yield call(withFiles, order));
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
  ...ignoreErrors({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchForAccount(storeBookingAttempt, attemptOf(order));
    },
  }),
];
