import { delay, join, race, spawn } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { languageById } from '@/core/languageById';
import { Router } from '@/core/router';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { get } from '@/i18n';
import type { BookingAttempt, BookingOrder, ConveyOrder, SentOrder } from '../forms';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { errorDetails, errorSummary } from '../services/errorTexts';
import { uploadFiles } from '../services/uploads';
import {
  alertErrors,
  fetchForAccount,
  fetchWithSpinner,
  ignoreErrors,
  put,
  requireField,
  requireList,
  waitUntilInFront,
  withSpinner,
} from '../../kit';
import { reloadUser } from '../../session/account';
import {
  askUser,
  listIds,
  openImmediateWait,
  placeOrder,
  similarBookingQuestion,
} from './placeOrder';
import {
  type CreateRequest,
  findImmediateBooking,
  forgetSimilar,
  rememberHighestId,
} from './unconfirmedOrders';

/** Milliseconds to wait for the user's profile, which prefills the confirmation. */
const TIMEOUT_MS = 10_000;

const validationSagas = alertErrors(
  {
    *BOOKING_VALIDATE_BOOKING({ payload: { data: booking, ...entered }, advanceBooking }) {
      const form = Router.uncoveredScene();
      const profile = yield spawn(reloadUser);
      const request = advanceBooking?.isRecurring
        ? BookingApi.validateRecurringBooking
        : BookingApi.validate;
      const draft = { data: booking };
      const validationResponse = yield* fetchWithSpinner('BOOKING_SET_LOADING', request, draft);
      rememberHighestId([{ id: validationResponse.booking_exists?.id ?? 0 }]);
      // Wait for the profile, which prefills the address. An immediate order needs no address.
      if (!booking.is_immediate)
        yield* withSpinner('BOOKING_SET_LOADING', function* () {
          yield race([join(profile), delay(TIMEOUT_MS)]);
        });
      if (!(yield* waitUntilInFront(form))) return;

      const question = similarBookingQuestion(validationResponse);
      if (question) {
        const answer = yield* askUser(question);
        if (answer === 'no') yield* waitForEarlierBooking(booking);
        if (answer) forgetSimilar(booking);
        if (answer !== 'yes') return;
      }
      Router.open('bookingConfirmation', {
        advanceBooking,
        validationResponse,
        booking,
        ...entered,
      });
    },
  },
  (_action, failure) => ({ label: errorSummary(failure) }),
);

/**
 * The customer may already have placed this immediate order, but the response was lost. If so,
 * opens the screen that waits for its interpreter.
 */
function* waitForEarlierBooking(order: BookingOrder) {
  if (!order.is_immediate || order.customer_id) return;
  const booking = yield* withSpinner('BOOKING_SET_LOADING', findImmediateBooking(order));
  if (!booking) return;
  yield put({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: order });
  openImmediateWait(booking);
}

/** Uploads the files of an order. Returns the order with the uploaded files. */
const uploadOrder = async ({ message_files, ...order }: BookingOrder): Promise<SentOrder> => ({
  ...order,
  message_files: await uploadFiles(message_files),
});

/**
 * Like `uploadOrder`, for a message to pass on: also uploads the files of the message
 * (`convey_files`).
 */
export const uploadMessageOrder = async (order: BookingOrder | ConveyOrder): Promise<SentOrder> => {
  const getName = () => 'attachment';
  const convey_files = await uploadFiles(order.convey_files, getName);
  const message_files = await uploadFiles(order.message_files, getName);
  return { ...order, convey_files, message_files };
};

export const createBooking = async (order: SentOrder): Promise<Booking[]> => {
  const { booking } = requireField(await BookingApi.createBooking(order), 'booking');
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  return [booking];
};

/** Orders a series. Returns no bookings, because the message about a new series names none. */
const createSeries = async (order: SentOrder): Promise<Booking[]> => {
  await BookingApi.createRecurringBooking(order);
  return [];
};

/** Prepares a single order: uploads its files, and returns its request. */
const prepareOne =
  (upload: typeof uploadOrder, create: typeof createBooking) =>
  async ([order]: BookingOrder[]): Promise<CreateRequest[]> => {
    const sent = await upload(order);
    return [{ orders: [order], send: () => create(sent) }];
  };

/** Prepares one request for several bookings, which are placed together. */
const prepareSeveral =
  (same_translator?: boolean) =>
  async (orders: BookingOrder[]): Promise<CreateRequest[]> => {
    const sent: SentOrder[] = [];
    for (const order of orders) sent.push(await uploadOrder(order));
    const send = async () => {
      const response = await BookingApi.createMultipleBooking({ bookings: sent, same_translator });
      return requireList(response?.bookings);
    };
    return [{ orders, send }];
  };

const fileExtension = (name = '') => /\.(\w+)$/.exec(name)?.[1];

/**
 * Prepares one request for each target language: the server accepts or rejects each of them on its
 * own.
 */
const prepareTranslations =
  ({ toLanguages = [], message_files, text_translation_files }: BookingOrder) =>
  async (orders: BookingOrder[]): Promise<CreateRequest[]> => {
    const shared = {
      to_languages: toLanguages.map(({ id }) => id),
      message_files: await uploadFiles(message_files, () => 'attachment'),
      text_translation_files: text_translation_files?.map((file) => ({
        ...file,
        // Photos have no file name: use the extension of their upload.
        extension: fileExtension(file.file_name) ?? file.extension ?? 'jpg',
      })),
    };
    return orders.map((order) => {
      const { toLanguages: [target] = [], ...fields } = order;
      const sent = { ...fields, ...shared, to_language_id: target.id };
      return { orders: [order], send: () => createBooking(sent) };
    });
  };

/**
 * Splits a translation into one order for each target language. Orders express delivery only for
 * languages whose price has an express fee.
 */
const ordersByLanguage = ({ toLanguages = [], ...order }: BookingOrder): BookingOrder[] =>
  toLanguages.map(({ id, cost_estimation: price }) => ({
    ...order,
    toLanguages: [{ id }],
    is_express: order.is_express && (!price || Number(price.express_fee) > 0) ? 1 : 0,
  }));

const describeBooking = ([{ id, from_language_id, due, is_immediate }]: Booking[]) => {
  const { language } = languageById(from_language_id);
  const start = `${dayjs(due).format('YYYY-MM-DD')} ${get('AT')} ${dayjs(due).format('HH:mm:ss')}`;
  const label = [
    `${get('BOK_NR')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    start,
    ...(is_immediate ? ['', get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER')] : []),
  ];
  const voLabel = [
    get('BOOKING_ID2'),
    splitTextFoVoiceOver(id),
    get('LANGUAGE'),
    language,
    get('DATE_AND_TIME'),
    start,
  ];
  return { label: label.join('\n'), voLabel: voLabel.join('') };
};

const describeSeveral = (bookings: Booking[]) => ({
  label: [get('BOOKING_ORDER_GENERATED'), get('BOKN_ID'), ...bookings.map(({ id }) => id), ''].join(
    '\n',
  ),
});

const describeSeries = (bookings: Booking[]) =>
  bookings.length ? describeSeveral(bookings) : { label: get('SUCCESS') };

const describeMessage = ([{ id, from_language_id, due }]: Booking[]) => {
  const { language } = languageById(from_language_id);
  const label = [
    `${get('BOOKING_ID')}: ${id}`,
    `${get('LANGUAGE')}: ${language}`,
    `${get('DATE_AND_TIME')}:`,
    due,
  ];
  const voLabel = [get('BOOKING_ID2'), id, get('LANGUAGE'), language];
  return { label: label.join('\n'), voLabel: voLabel.join('') };
};

const describeTranslations = (bookings: Booking[]) => {
  const ids = listIds(bookings);
  const label = [`${get('BOOKING_ID')}: ${ids}`, `${get('DATE_AND_TIME')}:`, bookings[0].due];
  return { label: label.join('\n'), voLabel: `${get('BOOKING_ID2')}: ${ids}` };
};

// With `.every`, an order doesn't cancel the saga of the previous one: both are placed, each with
// its own message.
const creationSagas = alertErrors(
  {
    *'BOOKING_CREATE_BOOKING.every'({ payload, isCollegue }) {
      const { onFinish, ...order } = payload;
      if (payload.type === 'text_translation')
        yield put({ type: 'BOOKING_CREATE_TEXT_BOOKING', payload });
      else if (payload.type === 'convey')
        yield put({ type: 'BOOKING_CREATE_CONVEYING_BOOKING', payload });
      else
        yield* placeOrder({
          orders: [order],
          prepare: prepareOne(uploadOrder, createBooking),
          describe: describeBooking,
          opensList: isCollegue,
          onFinish,
        });
    },

    *'BOOKING_CREATE_RECURRING_BOOKING.every'({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: [order],
        prepare: prepareOne(uploadOrder, createSeries),
        describe: describeSeries,
        opensList: true,
        onFinish,
      });
    },

    *'BOOKING_CREATE_MULTIPLE_BOOKING.every'({ payload, cb }) {
      yield* placeOrder({
        orders: payload.bookings,
        prepare: prepareSeveral(payload.same_translator),
        describe: describeSeveral,
        opensList: true,
        onPlaced() {
          cb?.();
          AppStore.dispatch({ type: 'ADD_LOCAL_BOOKING', payload: [] });
        },
        onFinish: payload.onFinish,
      });
    },

    *'BOOKING_CREATE_TEXT_BOOKING.every'({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: ordersByLanguage(order),
        prepare: prepareTranslations(order),
        describe: describeTranslations,
        onFinish,
      });
    },

    *'BOOKING_CREATE_CONVEYING_BOOKING.every'({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: [order],
        prepare: prepareOne(uploadMessageOrder, createBooking),
        describe: describeMessage,
        onFinish,
      });
    },
  },
  (_action, failure) => ({ label: errorDetails(failure) }),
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
  ...validationSagas,
  ...creationSagas,
  ...ignoreErrors({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchForAccount(BookingApi.storeBookingAttempt, attemptOf(order));
    },
  }),
];
