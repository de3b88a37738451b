import { type RequestContext, type Api, ok } from '../api.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { notifyCustomer, sendOffers } from '../bookingLifecycle.ts';
import { formatDateTime, minutesFromNow } from '../clock.ts';
import type { Data } from '../data.ts';
import {
  checkOrder,
  createBooking,
  findContract,
  findCustomer,
  IMMEDIATE_WAIT_MINUTES,
} from '../order/createBooking.ts';
import { ORDER_FIELDS, SERIES_FIELDS } from '../order/fields.ts';
import { listSeriesDates, listSeriesOrders } from '../order/series.ts';
import {
  ensureFutureStart,
  ensureNoErrors,
  validateOrder,
  validationError,
} from '../order/validation.ts';
import { checkBody } from '../requestSchema.ts';
import type { Person } from '../seed/people.ts';
import { estimateInterpreters, languageName } from '../seed/reference.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { bookingResponse, listConfirmationFills } from './bookings.ts';

type Body = Record<string, any>;

const OPEN_STATUSES: number[] = [
  Status.pending,
  Status.assigned,
  Status.to_be_planned,
  Status.planned,
  Status.offered,
];

/**
 * Finds an open booking with the same customer, language and time, to warn of a double order. For
 * an immediate order, immediate bookings of the last minutes count as the same time.
 */
function findSimilar(data: Data, customer: Person, order: Body) {
  const since = formatDateTime(minutesFromNow(-IMMEDIATE_WAIT_MINUTES));
  const hasSameTime = (booking: Booking) =>
    Number(order.is_immediate)
      ? booking.is_immediate && booking.created_at >= since
      : booking.due === `${order.date} ${order.time}`;
  const similar = data.bookings.find(
    (each) =>
      each.customer_id === customer.id &&
      each.from_language_id === Number(order.from_language_id) &&
      OPEN_STATUSES.includes(each.status_id) &&
      hasSameTime(each),
  );
  if (!similar) return null;
  const [due_date, due_time] = similar.due.split(' ');
  const language_name = languageName(similar.from_language_id);
  return { id: similar.id, language_name, due_date, due_time };
}

/**
 * Which requirements of the order few interpreters meet. The app suggests that the customer drops
 * them.
 */
function findShortages(order: Body) {
  const areFew = estimateInterpreters(order) < 50;
  return {
    count: areFew,
    language: areFew,
    gender: areFew && Boolean(order.gender),
    physical: areFew && order.type === 'physical',
    specific_translator: areFew && Boolean(order.translator_levels?.length),
  };
}

/** Checks the first step of an order, before the customer enters the details. */
function validateFirstStep({ data, me, body }: RequestContext) {
  const customer = findCustomer({ data, me }, body);
  // The customer enters the address and the video link in the next step, and the app uploads files
  // even later: don't reject the order because they are missing.
  const order = { address: '-', video_url: '-', ...body, message_files: [], convey_files: [] };
  ensureNoErrors(validateOrder(data, order));
  ensureFutureStart(body);
  return {
    status: 'success',
    booking_exists: findSimilar(data, customer, body),
    booking_field: findContract(customer),
    translator_shortages: findShortages(body),
    confirmation_fills: listConfirmationFills(data, me),
  };
}

export function addOrderRoutes(api: Api) {
  const path = '/api/v3/core/bookings';
  const seriesPath = '/api/v3/core/recurring-bookings';
  const required = ['type', 'from_language_id', 'date', 'time'];

  /** Offers a new booking to interpreters. If it is for a colleague, notifies the colleague. */
  function announce(me: Person, booking: Booking) {
    sendOffers(api, booking);
    if (booking.customer_id !== me.id) notifyCustomer(api, booking, { event: 'booking.updated' });
  }

  /** Places all orders, or none if one of them is invalid. */
  function placeOrders(context: RequestContext, orders: Body[], group?: Partial<Booking>) {
    const { data, me } = context;
    for (const order of orders) checkOrder(context, order);
    const bookings = orders.map((order) => createBooking(context, order, group));
    for (const booking of bookings) announce(me, booking);
    return ok({ bookings: bookings.map((each) => serializeBooking(data, me, each)) });
  }

  api.on(
    'POST',
    `${path}/validate`,
    { query: ['locale'], body: ORDER_FIELDS, required },
    validateFirstStep,
  );
  api.on('POST', path, { body: ORDER_FIELDS, required }, (context) => {
    const booking = createBooking(context, context.body);
    announce(context.me, booking);
    return bookingResponse(context, booking);
  });

  api.on(
    'POST',
    `${path}/multiple`,
    { body: ['bookings', 'same_translator', 'created_via'], required: ['bookings'] },
    (context) => {
      const { data, body } = context;
      for (const order of body.bookings) checkBody(order, { body: ORDER_FIELDS });
      const groupIds = data.bookings.map((each) => each.booking_group_id ?? 0);
      return placeOrders(context, body.bookings, {
        booking_group_id: Math.max(0, ...groupIds) + 1,
        same_translator: Boolean(body.same_translator),
      });
    },
  );

  api.on('POST', `${seriesPath}/validate`, { body: SERIES_FIELDS, required }, (context) => {
    const recurring_dates = listSeriesDates(context.body);
    if (!recurring_dates.length) {
      throw validationError({ repeat_days: ['No day between these dates belongs to the series.'] });
    }
    const firstOrder = { ...context.body, date: recurring_dates[0] };
    return { ...validateFirstStep({ ...context, body: firstOrder }), recurring_dates };
  });
  api.on(
    'POST',
    seriesPath,
    { body: SERIES_FIELDS, required: [...required, 'recurring_dates'] },
    (context) => placeOrders(context, listSeriesOrders(context.body)),
  );

  api.on(
    'POST',
    '/api/v3/core/booking-attempt',
    {
      body: ['from_language_id', 'to_language_ids', 'phone', 'customer_id', 'created_via'],
      required: ['from_language_id', 'to_language_ids', 'customer_id'],
    },
    ({ data, body }) => {
      data.forms.push({ kind: 'booking attempt', body });
      return ok({});
    },
  );
}
