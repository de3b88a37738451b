/*
 * Orders the passing on of a message, and reports when that begins and ends. Files are uploaded
 * before the order is sent, because the order carries what the uploads gave back. The sagas for
 * start and end send their payload first, and run the caller's callback after that.
 */
import { call } from 'redux-saga/effects';
import { fetchOwn, loading, showSuccess, warning } from '../../kit';
import type { ConveyOrder } from '../forms';
import { uploadFiles } from '../messageFiles';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { orderedTexts } from './orderedTexts';
import { ordering, whyRefused } from './ordering';
import { reloaded } from './reloaded';
import { reloading } from './reloading';

const { createBooking, endConvey, startConvey } = BookingApi;

/** Orders that a message is passed on, and gives the new booking. */
export function* orderMessage(order: ConveyOrder): Generator<any, Booking, any> {
  const name = () => 'attachment';
  // The two uploads run one after the other, and one that throws leaves nothing ordered.
  const convey_files = yield call(uploadFiles, order.convey_files, name);
  const message_files = yield call(uploadFiles, order.message_files, name);
  return (yield* fetchOwn(createBooking, { ...order, convey_files, message_files })).booking;
}

export const conveyingSagas = [
  ...warning(
    {
      'BOOKING_CREATE_CONVEYING_BOOKING.every': ordering<'BOOKING_CREATE_CONVEYING_BOOKING'>(
        function* ({ payload: order }) {
          const created = yield* orderMessage(order);
          // The texts are made of the booking as the order's answer gave it, but the booking
          // handed on is read anew by its id.
          return { ...orderedTexts.message(created), booking: yield* reloaded(created.id) };
        },
      ),
    },
    whyRefused,
  ),

  ...warning(
    {
      BOOKING_START_CONVEY: reloading('BOOKING_GET_MY_BOOKING')(function* ({
        payload: { action, ...booking },
      }) {
        yield* loading('BOOKING_SET_LOADING', startConvey, booking);
        // The callback was split off the payload above, so that it isn't sent along with the
        // booking.
        action?.();
        showSuccess('SUCCESS', { booking, wait: 0 });
      }),

      BOOKING_END_CONVEY: reloading('BOOKING_GET_MY_BOOKING')(function* ({
        payload: { action, ...report },
      }) {
        yield* loading('BOOKING_SET_LOADING', endConvey, report);
        action?.();
      }),
    },
    ({ payload: booking }) => ({ booking }),
  ),
];
