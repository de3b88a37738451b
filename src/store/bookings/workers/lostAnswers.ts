import { AppStore } from '@/core/appStore';
import { parsedError } from '@/core/http/serviceError';
import { fetchOwn } from '../../kit/fetchOwn';
import type { BookingOrder } from '../forms';
import { isSameOrder } from '../isSameOrder';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import { questionAbout } from './questionAbout';

const remembered = () => (AppStore.getState().bookings as BookingsState).unansweredOrders;

const remember = (result: BookingOrder[]) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNANSWERED_ORDERS', result });

export const isAmong = (orders: BookingOrder[]) => (order: BookingOrder) =>
  orders.some((each) => isSameOrder(order, each));

/** An order that may stand already, and what is asked of it. */
type Standing = { order: BookingOrder; question: string };

/** An order may have arrived though no answer came, or only one of a server on the way. */
export const lostAnswers = {
  note(orders: BookingOrder[], failure: unknown) {
    const { status } = parsedError(failure);
    if (!status || status >= 500) remember([...remembered(), ...orders]);
  },

  forget(orders: BookingOrder[]) {
    const isOver = isAmong(orders);
    remember(remembered().filter((order) => !isOver(order)));
  },

  /** Which of the orders that are sent again stand already: sending them would double them. */
  *standing(orders: BookingOrder[]): Generator<any, Standing[], any> {
    const { validate, validateRecurringBooking } = BookingApi;
    const found: Standing[] = [];
    for (const order of orders.filter(isAmong(remembered()))) {
      const request = order.recurring_dates ? validateRecurringBooking : validate;
      const question = questionAbout(yield* fetchOwn(request, { data: order }));
      if (question) found.push({ order, question });
    }
    return found;
  },
};
