import { AppStore } from '@/core/appStore';
import { parsedError } from '@/core/http/serviceError';
import { fetchOwn } from '../../kit';
import type { BookingOrder, ConveyOrder, WithoutFiles } from '../forms';
import { isSameOrder } from '../isSameOrder';
import type { MyBookings } from '../records';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import { questionAbout } from './questionAbout';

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
    const { validate, validateRecurringBooking } = BookingApi;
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
