import { call } from 'redux-saga/effects';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { type Action, AppStore, type Fields } from '@/core/appStore';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { hasFields } from '@/core/hasFields';
import type { LocalFile } from '@/core/http/httpClient';
import { parsedError, refusal } from '@/core/http/serviceError';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import type {
  Attachment,
  BookingAttempt,
  BookingChange,
  BookingOrder,
  ConveyOrder,
  MultipleOrder,
  OrderForm,
  OrderValidation,
  SentOrder,
  WithoutFiles,
} from '../forms';
import type { Booking, MyBookings } from '../records';
import { BookingApi } from '../services';
import { errorText, isSameOrder, refusalText, uploadFiles } from '../services/orders';
import type { BookingsState } from '../state';
import {
  arrivals,
  busy,
  fetchOwn,
  isBackInFront,
  LATER,
  loading,
  openLater,
  popFrom,
  put,
  quiet,
  sceneInFront,
  showOutcome,
  showSuccess,
  tellSoon,
  type Waiting,
  warning,
} from '../../kit';
import { reloaded } from './single';

const { createBooking, createMultipleBooking, createRecurringBooking, updateBooking } = BookingApi;
const { editPhysicalVideo, getBookingById, storeBookingAttempt } = BookingApi;
const { validate, validateEditBooking, validateRecurringBooking } = BookingApi;

/** Whether to order what looks the same as a booking that there is already; nothing to ask without one. */
export const questionAbout = ({ booking_exists: similar }: OrderValidation) =>
  hasFields(similar) &&
  get('BOOKING_EXIST_MESSAGE', {
    language: similar.language_name,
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

const remembered = () => (AppStore.getState().bookings as BookingsState).unansweredOrders;

const remember = (result: WithoutFiles[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNANSWERED_ORDERS', result });

const isAmong = (orders: WithoutFiles[]) => (order: WithoutFiles) =>
  orders.some((each) => isSameOrder(order, each));

/** An order that may stand already, and what is asked of it. */
type Standing = { order: BookingOrder; question: string };

const timeOf = ({ date, time }: WithoutFiles) => `${date} ${time}`;

/** An order may have arrived though no answer came, or only one of a server on the way. */
export const lostAnswers = {
  note(orders: WithoutFiles[], failure: unknown) {
    const { status } = parsedError(failure);
    if (!status || status >= 500) remember([...remembered(), ...orders]);
  },

  forget(orders: WithoutFiles[]) {
    const isOver = isAmong(orders);
    remember(remembered().filter((order) => !isOver(order)));
  },

  /** Which of the orders that are sent again stand already: sending them would double them. */
  *standing(orders: BookingOrder[]): Generator<any, Standing[], any> {
    const found: Standing[] = [];
    for (const order of orders.filter(isAmong(remembered()))) {
      const request = order.recurring_dates ? validateRecurringBooking : validate;
      const question = questionAbout(yield* fetchOwn(request, { data: order }));
      if (question) found.push({ order, question });
    }
    return found;
  },

  /**
   * The same of a message in place of a meeting. Its deadline goes with the clock, so that a later try
   * isn't similar to it, and nobody can be asked about a time that has passed: it is looked for in the list.
   */
  *questionOfMessage({ from_language_id }: ConveyOrder): Generator<any, string | false, any> {
    const lost = remembered().filter(
      (order) => order.type === 'convey' && order.from_language_id === from_language_id,
    );
    if (!lost.length) return false;
    const { normal }: MyBookings = yield* fetchOwn(BookingApi.myBooking);
    lostAnswers.forget(lost);
    const times = lost.map(timeOf);
    const found = normal.find(({ type, due }) => type === 'convey' && times.includes(due ?? ''));
    if (!found) return false;
    const [due_date, due_time] = found.due!.split(' ');
    const { id, language_name } = found;
    return questionAbout({
      booking_exists: { id, language_name: language_name ?? '', due_date, due_time },
    });
  },
};

/** With fewer interpreters than this an order may well find nobody. */
const MANY = 50;

/** What is asked before an order or a change of one is sent. */
const checks = warning(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: draft, advanceBooking }) {
      const form = Router.uncoveredScene();
      const request = advanceBooking?.isRecurring ? validateRecurringBooking : validate;
      const validationResponse = yield* loading('BOOKING_SET_LOADING', request, draft);
      // If it stands already, that is asked now.
      lostAnswers.forget([draft.data]);
      // Whoever has left the form meanwhile doesn't order.
      if (!(yield* isBackInFront(form))) return;
      const { data: booking, ...entered } = draft;
      const order = { advanceBooking, validationResponse, booking, ...entered };
      const confirm = () => Router.open('bookingConfirmation', order);
      const question = questionAbout(validationResponse);
      if (question) showOutcome('warning', question, { renderButtons: answers(confirm) });
      else confirm();
    },

    *BOOKING_VALIDATE_EDIT_BOOKING({ payload: change, bookingStatus }) {
      const answer = yield* loading('BOOKING_SET_LOADING', validateEditBooking, change);
      const consequences = {
        isPassedLateCancellation: answer.status_id !== BookingStatus.canceled,
        isFewTranslatorsMatching: answer.total_translators < MANY,
      };
      const saving = { type: 'BOOKING_UPDATE_BOOKING', payload: change } as const;
      const isFree =
        bookingStatus === BookingStatus.pending || !Object.values(consequences).includes(true);
      if (isFree) yield put(saving);
      else
        Router.open('editConfirmationModal', {
          ...consequences,
          proceed: () => AppStore.dispatch(saving),
        });
    },
  },
  (_draft, failure) => ({ label: refusalText(failure) }),
);

/** What an order has come to. */
export type Ordered = {
  label: string;
  voLabel?: string;
  /** Only a part of it was taken. */
  isPartial?: boolean;
  /** What is shown next; otherwise the list, which has all that was ordered. */
  booking?: Booking;
};

type Orders =
  | 'BOOKING_CREATE_BOOKING'
  | 'BOOKING_CREATE_RECURRING_BOOKING'
  | 'BOOKING_CREATE_MULTIPLE_BOOKING'
  | 'BOOKING_CREATE_TEXT_BOOKING'
  | 'BOOKING_CREATE_CONVEYING_BOOKING';

const ordersIn = (payload: OrderForm | MultipleOrder): BookingOrder[] =>
  'bookings' in payload ? payload.bookings : [payload];

/** Under the confirmation of a copy, from the top. */
const copying = ['createBookingFromClone', 'subBookingClone'];

const leave = (form: Waiting, booking?: Booking) => {
  if (!popFrom(form)) return;
  for (const scene of copying) if (Router.currentScene() === scene) Router.pop();
  // Who needs somebody at once waits for them, and sees how long.
  if (booking?.is_immediate) Router.open('bookingCounter', { booking });
  else if (booking) Router.open('bookingDetails', { booking });
  else Router.open('customerMyBooking');
};

type Sent = { type: Orders; payload: OrderForm | MultipleOrder; cb?: () => void };

/** The order stands: what it was written in is done with it. */
const finish = (order: Sent, form: Waiting, booking?: Booking) => {
  order.cb?.();
  if (order.type === 'BOOKING_CREATE_MULTIPLE_BOOKING')
    AppStore.dispatch({ type: 'ADD_LOCAL_BOOKING', payload: [] });
  const result = ordersIn(order.payload).at(-1)!;
  AppStore.dispatch({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result });
  leave(form, booking);
};

/** What to do about orders that stand already: place them once more, or leave it at that and order the rest. */
const answersFor = (order: Sent, form: Waiting, standing: BookingOrder[]) => {
  const place = (sent: Sent) => {
    lostAnswers.forget(standing);
    AppStore.dispatch(sent as Action);
  };
  return answers(
    () => place(order),
    () => {
      const { payload } = order;
      const bookings = ordersIn(payload).filter((each) => !standing.includes(each));
      if (bookings.length) return place({ ...order, payload: { ...payload, bookings } });
      lostAnswers.forget(standing);
      finish(order, form);
      payload.onFinish?.();
    },
  );
};

/**
 * A worker that places an order. However it ends, its form can be used again, and the list shows
 * what became of it: where only the answer was lost, the order stands, and sending it again asks first.
 */
export const ordering = <Type extends Orders>(
  place: (action: Fields[Type]) => Generator<any, Ordered, any>,
) =>
  function* (action: Fields[Type]): Generator<any, void, any> {
    const form = sceneInFront();
    const order = action as unknown as Sent;
    const { payload } = order;
    const orders = ordersIn(payload);
    try {
      const found = yield* busy('BOOKING_SET_LOADING', lostAnswers.standing(orders));
      if (found.length) {
        const standing = found.map(({ order: each }) => each);
        const question = [...new Set(found.map((each) => each.question))].join('\n\n');
        return showOutcome('warning', question, {
          renderButtons: answersFor(order, form, standing),
        });
      }
      const ordered = yield* busy('BOOKING_SET_LOADING', place(action));
      finish(order, form, ordered.booking);
      const { label, voLabel, isPartial } = ordered;
      tellSoon(isPartial ? 'warning' : 'success', label, { voLabel, wait: LATER });
    } catch (failure) {
      lostAnswers.note(orders, failure);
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

const orderMeeting = ordering<'BOOKING_CREATE_BOOKING'>(function* ({ payload: order, isCollegue }) {
  const { booking } = yield* fetchOwn(createBooking, yield call(withFiles, order));
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  const texts = textsOf(booking);
  return isCollegue ? texts : { ...texts, booking: yield* reloaded(booking.id) };
});

const orderSeveral = ordering<'BOOKING_CREATE_MULTIPLE_BOOKING'>(function* ({ payload: order }) {
  const bookings: SentOrder[] = [];
  for (const each of order.bookings) bookings.push(yield call(withFiles, each));
  const created = yield* fetchOwn(createMultipleBooking, { ...order, bookings });
  const numbers = created.bookings.map(({ id }) => id);
  return { label: [get('BOOKING_ORDER_GENERATED'), get('BOKN_ID'), ...numbers, ''].join('\n') };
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
        return { label: get('SUCCESS') };
      },
    ),

    'BOOKING_CREATE_MULTIPLE_BOOKING.every': orderSeveral,
  },
  whyRefused,
);

/** Milliseconds after the return to the list: until the details open over it, and the message over those. */
const [DETAILS, MESSAGE] = [500, 2000];

const WRONG_ADDRESS = 'Vänligen ange en giltig mailadress.';

/** Files join those that the booking has: one that came although the answer was lost would stand there twice. */
function* save({
  message_files: picked = [],
  ...change
}: BookingChange): Generator<any, Booking | undefined, any> {
  const { id } = change;
  const attached = (file: LocalFile) => ['attached to', id, file.uri];
  const missing: LocalFile[] = [];
  for (const file of picked) if (!(yield* arrivals.earlier(attached(file)))) missing.push(file);
  const message_files: Attachment[] = yield call(uploadFiles, missing, () => 'attachment');
  message_files.forEach(({ uuid }, place) =>
    arrivals.expect(attached(missing[place]), undefined, async () =>
      JSON.stringify(await getBookingById(id)).includes(uuid!),
    ),
  );
  yield* fetchOwn(updateBooking, { ...change, message_files });
  for (const file of picked) arrivals.forget(attached(file));
  return yield* reloaded(id);
}

const returnToList = (booking?: Booking) => {
  Router.popTo('subCustomerMyBooking');
  if (booking) openLater('bookingDetails', { booking }, DETAILS);
};

/** A wrong recipient is the usual reason of a refusal; any other is told as well. */
const whyKept = (failure: { status: number }) => {
  const reason = refusalText(failure);
  return failure.status === 422 && reason !== WRONG_ADDRESS
    ? `${WRONG_ADDRESS}\n${reason}`
    : reason;
};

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

const changing = [
  ...warning(
    {
      *'BOOKING_UPDATE_BOOKING.every'({ payload: change }) {
        const form = sceneInFront();
        const booking = yield* busy('BOOKING_SET_LOADING', save(change));
        if (popFrom(form)) returnToList(booking);
        showSuccess('SUCCESS', { booking: booking ?? change, wait: MESSAGE });
        yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      },
    },
    (_change, failure) => ({ label: whyKept(failure) }),
  ),

  ...warning({
    *BOOKING_UPDATE_PHYSICAL_VIDEO({ payload: booking }) {
      yield* loading('BOOKING_SET_LOADING', editPhysicalVideo, booking);
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      showSuccess('SUCCESS', { wait: 0 });
    },
  }),

  ...quiet({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchOwn(storeBookingAttempt, attemptOf(order));
    },
  }),
];

export const orderSagas = [...checks, ...placing, ...changing];
