import type { Fields } from '@/core/appStore';
import { Router } from '@/core/router';
import { put } from '../../kit';
import { busy } from '../../kit/busy';
import { tellSoon } from '../../kit/endings';
import { popFrom } from '../../kit/popFrom';
import { errorText } from '../errorText';
import type { BookingOrder, MultipleOrder, OrderForm } from '../forms';
import type { Booking } from '../records';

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

const lastOf = (order: OrderForm | MultipleOrder): BookingOrder =>
  'bookings' in order ? order.bookings.at(-1)! : order;

/** Milliseconds that a message gives the scenes to change. */
const LATER = 1000;

const leave = (form: string | undefined, booking?: Booking) => {
  if (!popFrom(form)) return;
  // Who needs somebody at once waits for them, and sees how long.
  if (booking?.is_immediate) Router.open('bookingCounter', { booking });
  else if (booking) Router.open('bookingDetails', { booking });
  else Router.open('customerMyBooking');
};

/**
 * A worker that places an order. However it ends, its form can be used again, and the list shows
 * what became of it: where only the answer was lost, the order stands.
 */
export const ordering = <Type extends Orders>(
  place: (action: Fields[Type]) => Generator<any, Ordered, any>,
) =>
  function* (action: Fields[Type]): Generator<any, void, any> {
    const form = Router.currentScene();
    try {
      const ordered = yield* busy('BOOKING_SET_LOADING', place(action));
      yield put({ type: 'BOOKING_SET_CREATE_BOOKING_RESULT', result: lastOf(action.payload) });
      leave(form, ordered.booking);
      const { label, voLabel, isPartial } = ordered;
      tellSoon(isPartial ? 'warning' : 'success', label, { voLabel, wait: LATER });
    } catch (failure) {
      yield put({ type: 'BOOKING_GET_MY_BOOKING' });
      throw failure;
    } finally {
      action.payload.onFinish?.();
    }
    yield put({ type: 'BOOKING_GET_MY_BOOKING' });
  };

/** Says why an order was refused. */
export const whyRefused = (_order: unknown, failure: unknown) => ({ label: errorText(failure) });
