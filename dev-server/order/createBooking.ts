import type { RequestContext } from '../api.ts';
import { type Booking, buildBooking, minutesUntilStart, Status } from '../seed/booking.ts';
import { formatDateTime, minutesFromNow } from '../clock.ts';
import { HttpError } from '../errors.ts';
import { findById, nextId } from '../lists.ts';
import { canTake } from '../matching.ts';
import type { Person } from '../seed/people.ts';
import { departments } from '../seed/reference.ts';
import { parseOrder } from './parse.ts';
import { ensureFutureStart, ensureNoErrors, validateOrder } from './validation.ts';

type Body = Record<string, any>;
type OrderContext = Pick<RequestContext, 'data' | 'me'>;

export const IMMEDIATE_WAIT_MINUTES = 10;
/** For this time, only interpreters whom the customer has requested by name see the offer. */
const EXCLUSIVE_MINUTES = 60;

export const findContract = (customer: Person) =>
  findById(departments, customer.customer_data!.department_id)!.booking_field;

/** The customer who gets the booking: the user, or a colleague for whom they order. */
export function findCustomer({ data, me }: OrderContext, body: Body): Person {
  const customer = body.customer_id ? findById(data.people, Number(body.customer_id)) : me;
  if (!customer?.customer_data) throw new HttpError(403, 'Bookings can only be made for customers');
  return customer;
}

/** Rejects an order with invalid fields, or without a field that the contract requires. */
export function checkOrder(context: OrderContext, body: Body) {
  const contract: Record<string, unknown> = findContract(findCustomer(context, body));
  const errors = validateOrder(context.data, body);
  for (const field of ['booker_name', 'reference', 'staff_name', 'lma', 'additional_field']) {
    if (contract[`${field}_enabled`] && contract[`${field}_required`] && !body[field]) {
      errors[field] = [`The ${field.replaceAll('_', ' ')} is needed.`];
    }
  }
  ensureNoErrors(errors);
  ensureFutureStart(body);
}

export function createBooking(
  context: OrderContext,
  body: Body,
  group: Pick<Partial<Booking>, 'booking_group_id' | 'same_translator'> = {},
) {
  checkOrder(context, body);
  const { data } = context;
  const id = nextId(data.bookings);
  const now = formatDateTime(new Date());
  const booking = buildBooking({
    ...(parseOrder(data, body, id) as Booking),
    id,
    status_id: Status.pending,
    customer_id: findCustomer(context, body).id,
    created_at: now,
    updated_at: now,
    ...group,
  });
  if (booking.is_immediate) {
    const latestStart = formatDateTime(minutesFromNow(IMMEDIATE_WAIT_MINUTES));
    if (booking.due < latestStart) booking.due = latestStart;
  } else {
    booking.exclusive_to = booking.specific_translator_ids.filter((interpreterId) =>
      canTake(data, findById(data.people, interpreterId)!, booking),
    );
    if (booking.exclusive_to.length) {
      const exclusiveMinutes = Math.min(EXCLUSIVE_MINUTES, minutesUntilStart(booking) / 2);
      booking.exclusive_until = formatDateTime(minutesFromNow(exclusiveMinutes));
    }
  }
  data.bookings.push(booking);
  return booking;
}
