import { AppStore } from '@/core/appStore';
import { parsedError } from '@/core/http/serviceError';
import { fetchOwn } from '../../kit/fetchOwn';
import type { BookingOrder } from '../forms';
import { isSameOrder } from '../isSameOrder';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import { questionAbout } from './ordersChecks';

const remember = (result: BookingOrder | null) =>
  AppStore.dispatch({ type: 'BOOKING_SET_UNANSWERED_ORDER', result });

/** An order may have arrived though no answer came, or only one of a server on the way. */
export const lostAnswers = {
  note(order: BookingOrder, failure: unknown) {
    const { status } = parsedError(failure);
    if (!status || status >= 500) remember(order);
  },

  forget: () => remember(null),

  /** Asks, of an order that is sent again, whether it stands already: sending it would double it. */
  *questionOf(order: BookingOrder): Generator<any, string | false, any> {
    const { unansweredOrder } = AppStore.getState().bookings as BookingsState;
    if (!isSameOrder(order, unansweredOrder)) return false;
    const { validate, validateRecurringBooking } = BookingApi;
    const request = order.recurring_dates ? validateRecurringBooking : validate;
    return questionAbout(yield* fetchOwn(request, { data: order }));
  },
};
