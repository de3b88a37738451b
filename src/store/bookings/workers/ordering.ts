import { AppStore, type Action, type Fields } from '@/core/appStore';
import { Router } from '@/core/router';
import {
  busy,
  LATER,
  popFrom,
  put,
  sceneInFront,
  showOutcome,
  tellSoon,
  type Waiting,
} from '../../kit';
import { errorText } from '../errorText';
import type { BookingOrder, MultipleOrder, OrderForm } from '../forms';
import type { Booking } from '../records';
import { lostAnswers } from './lostAnswers';
import { answers } from './questionAbout';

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
const settle = (order: Sent, form: Waiting, booking?: Booking) => {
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
      settle(order, form);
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
      settle(order, form, ordered.booking);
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
