import { AppStore } from '@/core/appStore';
import { alertErrors, fetchForAccount, ignoreErrors, inParallel, put } from '../../kit';
import type { BookingAttempt, BookingOrder } from '../forms';
import { BookingApi } from '../services';
import { errorDetails } from '../services/errorTexts';
import {
  prepareBooking,
  prepareConveying,
  prepareSeries,
  prepareSeveral,
  prepareTranslations,
  splitByLanguage,
} from './orderRequests';
import {
  describeBooking,
  describeConveying,
  describeSeries,
  describeSeveral,
  describeTranslations,
} from './orderTexts';
import { placeOrder } from './placeOrder';

const creationSagas = alertErrors(
  {
    BOOKING_CREATE_BOOKING: inParallel(function* ({ payload, isCollegue }) {
      const { onFinish, ...order } = payload;
      if (payload.type === 'text_translation')
        yield put({ type: 'BOOKING_CREATE_TEXT_BOOKING', payload });
      else if (payload.type === 'convey')
        yield put({ type: 'BOOKING_CREATE_CONVEYING_BOOKING', payload });
      else
        yield* placeOrder({
          orders: [order],
          prepare: prepareBooking,
          describe: describeBooking,
          opensList: isCollegue,
          onFinish,
        });
    }),

    BOOKING_CREATE_RECURRING_BOOKING: inParallel(function* ({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: [order],
        prepare: prepareSeries,
        describe: describeSeries,
        opensList: true,
        onFinish,
      });
    }),

    BOOKING_CREATE_MULTIPLE_BOOKING: inParallel(function* ({ payload, cb }) {
      yield* placeOrder({
        // Orders are compared to recognise a retry. Include `same_translator`, so that an order
        // with another choice isn't taken for a retry.
        orders: payload.bookings.map((order) => ({
          ...order,
          same_translator: payload.same_translator,
        })),
        prepare: prepareSeveral,
        describe: describeSeveral,
        opensList: true,
        onPlaced() {
          cb?.();
          AppStore.dispatch({ type: 'ADD_LOCAL_BOOKING', payload: [] });
        },
        onFinish: payload.onFinish,
      });
    }),

    BOOKING_CREATE_TEXT_BOOKING: inParallel(function* ({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: splitByLanguage(order),
        prepare: prepareTranslations(order),
        describe: (bookings) => describeTranslations(bookings, order),
        onFinish,
      });
    }),

    BOOKING_CREATE_CONVEYING_BOOKING: inParallel(function* ({ payload: { onFinish, ...order } }) {
      yield* placeOrder({
        orders: [order],
        prepare: prepareConveying,
        describe: describeConveying,
        onFinish,
      });
    }),
  },
  (_action, failure) => ({ label: errorDetails(failure) }),
);

const attemptOf = (order: BookingOrder): BookingAttempt => {
  const { from_language_id, to_languages, toLanguages = [], phone, customer_id } = order;
  const { userDetails } = AppStore.getState().user;
  const languageIds = to_languages ?? toLanguages.map(({ id }) => id);
  return {
    from_language_id,
    to_language_ids: languageIds.map(Number),
    phone,
    customer_id: customer_id ?? userDetails?.customer_data?.id,
  };
};

export const orderSagas = [
  ...creationSagas,
  ...ignoreErrors({
    *STORE_BOOKING_ATTEMPT({ payload: order }) {
      yield* fetchForAccount(BookingApi.storeBookingAttempt, attemptOf(order));
    },
  }),
];
