import { call } from 'redux-saga/effects';
import { CrashReporter } from '@/core/crashReporter';
import { parsedError, refusal } from '@/core/http/serviceError';
import { get } from '@/i18n';
import { fetchOwn, put, warning } from '../../kit';
import type { BookingOrder, SentOrder } from '../forms';
import { uploadFiles } from '../messageFiles';
import { BookingApi } from '../services';
import { orderedTexts } from './orderedTexts';
import { ordering, whyRefused } from './ordering';
import { reloaded } from './reloaded';

const { createBooking, createMultipleBooking, createRecurringBooking } = BookingApi;

/** The order with its files uploaded. Without them it isn't sent: nobody would know that they are missing. */
const withFiles = async ({ message_files, ...order }: BookingOrder): Promise<SentOrder> => {
  try {
    return { ...order, message_files: await uploadFiles(message_files) };
  } catch (failure) {
    throw parsedError(failure).message ? refusal(get('NETWORK_ERROR')) : failure;
  }
};

const orderMeeting = ordering<'BOOKING_CREATE_BOOKING'>(function* ({ payload: order, isCollegue }) {
  const { booking } = yield* fetchOwn(createBooking, yield call(withFiles, order));
  CrashReporter.logScreenWithAction(`Booking Created: ${booking.id}`);
  const texts = orderedTexts.meeting(booking);
  return isCollegue ? texts : { ...texts, booking: yield* reloaded(booking.id) };
});

const orderSeveral = ordering<'BOOKING_CREATE_MULTIPLE_BOOKING'>(function* ({ payload: order }) {
  const bookings: SentOrder[] = [];
  for (const each of order.bookings) bookings.push(yield call(withFiles, each));
  const created = yield* fetchOwn(createMultipleBooking, { ...order, bookings });
  return orderedTexts.several(created.bookings);
});

/** New bookings. None cancels another: each has an end of its own, and the customer is told of it. */
export const orderSagas = warning(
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
