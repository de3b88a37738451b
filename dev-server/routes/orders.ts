import { HttpError, rejectionFor } from '../errors.ts';
import { minutesFromNow, formatDateTime } from '../clock.ts';
import { type Data, nextId } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import {
  minutesUntilStart,
  sendOffers,
  findPerson,
  removeInterpreter,
  changeAndReoffer,
  sendUpdate,
} from '../bookingLifecycle.ts';
import { findConflicts, meetsRequirements, isOfferedTo, canTake } from '../matching.ts';
import {
  type FieldErrors,
  validateOrder,
  validationError,
  ensureFutureStart,
} from '../order/validation.ts';
import { CHANGE_FIELDS, ORDER_FIELDS, SERIES_FIELDS } from '../order/fields.ts';
import { parseOrder } from '../order/parse.ts';
import { listSeriesDates } from '../order/series.ts';
import { type Booking, buildBooking, Status } from '../booking.ts';
import type { Person } from '../seed/people.ts';
import { departments, estimateInterpreters, languageName } from '../seed/reference.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { notify } from '../notify.ts';
import { fitsSchedule } from '../workingTime.ts';
import { canSee, listConfirmationFills, findBooking } from './bookings.ts';
import { lateCancellationHours } from './decisions.ts';

type Body = Record<string, any>;

/** Immediate orders expire after this time. */
const IMMEDIATE_WAIT_MINUTES = 10;
/**
 * If the customer has requested interpreters by name, only they see the offer at first, for up to
 * this time.
 */
const EXCLUSIVE_MINUTES = 60;

const contractOf = (customer: Person) =>
  departments.find((each) => each.id === customer.customer_data!.department_id)!.booking_field;

function customerOf({ data, me }: Pick<RequestContext, 'data' | 'me'>, body: Body): Person {
  const customer = body.customer_id
    ? data.people.find((each) => each.id === Number(body.customer_id))
    : me;
  if (!customer?.customer_data) throw new HttpError(403, 'Bookings can only be made for customers');
  return customer;
}

/**
 * Rejects an order with invalid fields, or without a field that the customer's contract requires.
 * Returns the customer.
 */
function checkOrder(context: Pick<RequestContext, 'data' | 'me'>, body: Body) {
  const customer = customerOf(context, body);
  const errors: FieldErrors = validateOrder(context.data, body);
  const contract: Record<string, unknown> = contractOf(customer);
  for (const field of ['booker_name', 'reference', 'staff_name', 'lma', 'additional_field']) {
    if (contract[`${field}_enabled`] && contract[`${field}_required`] && !body[field]) {
      errors[field] = [`The ${field.replaceAll('_', ' ')} is needed.`];
    }
  }
  if (Object.keys(errors).length) throw validationError(errors);
  ensureFutureStart(body);
  return customer;
}

function createBooking(
  context: Pick<RequestContext, 'data' | 'me'>,
  body: Body,
  more: object = {},
) {
  const { data } = context;
  const customer = checkOrder(context, body);
  const id = nextId(data.bookings);
  const ordered = parseOrder(data, body, id) as Booking;
  const booking = buildBooking({
    ...ordered,
    id,
    status_id: Status.pending,
    customer_id: customer.id,
    created_at: formatDateTime(new Date()),
    updated_at: formatDateTime(new Date()),
    ...more,
  });
  if (booking.is_immediate) {
    const soon = minutesFromNow(IMMEDIATE_WAIT_MINUTES);
    if (booking.due < formatDateTime(soon)) booking.due = formatDateTime(soon);
  } else {
    const requested = booking.specific_translator_ids.map((each) => findPerson({ data }, each)!);
    booking.exclusive_to = requested
      .filter((each) => canTake(data, each, booking))
      .map((each) => each.id);
    const exclusiveMinutes = Math.min(EXCLUSIVE_MINUTES, minutesUntilStart(booking) / 2);
    if (booking.exclusive_to.length)
      booking.exclusive_until = formatDateTime(minutesFromNow(exclusiveMinutes));
  }
  data.bookings.push(booking);
  return booking;
}

/**
 * Offers new bookings to interpreters. If they were ordered for a colleague, notifies the
 * colleague.
 */
function notifyNewBookings(api: Api, me: Person, bookings: Booking[]) {
  for (const booking of bookings) {
    sendOffers(api, booking);
    if (booking.customer_id === me.id) continue;
    notify(api, findPerson(api, booking.customer_id)!, booking, { event: 'booking.updated' });
  }
}

/**
 * Finds an open booking of the same customer with the same time and language, to warn of a double
 * order. For an immediate order, any immediate booking of the last minutes counts.
 */
function findSimilar(data: Data, body: Body, customer: Person) {
  const due = `${body.date} ${body.time}`;
  const since = formatDateTime(minutesFromNow(-IMMEDIATE_WAIT_MINUTES));
  const found = data.bookings.find(
    (each) =>
      each.customer_id === customer.id &&
      (Number(body.is_immediate)
        ? each.is_immediate && each.created_at >= since
        : each.due === due) &&
      each.from_language_id === Number(body.from_language_id) &&
      [1, 2, 14, 15, 16].includes(each.status_id),
  );
  return found
    ? {
        id: found.id,
        language_name: languageName(found.from_language_id),
        due_date: found.due.slice(0, 10),
        due_time: found.due.slice(11),
      }
    : null;
}

/**
 * Which requirements of the order few interpreters meet. The app suggests that the customer drops
 * them.
 */
function findShortages({ gender, type, translator_levels }: Body, total: number) {
  const isFew = total < 50;
  return {
    count: isFew,
    language: isFew,
    gender: isFew && Boolean(gender),
    physical: isFew && type === 'physical',
    specific_translator: isFew && Boolean(translator_levels?.length),
  };
}

/** The order without its files: the app only uploads them after this validation. */
const withoutFiles = (body: Body) => ({ ...body, message_files: [], convey_files: [] });

function validate({ data, me, body }: RequestContext) {
  const customer = customerOf({ data, me }, body);
  // Use placeholders for the address and the video link: the customer only enters them in the next
  // step.
  const errors = validateOrder(data, { address: '-', video_url: '-', ...withoutFiles(body) });
  if (Object.keys(errors).length) throw validationError(errors);
  ensureFutureStart(body);
  return {
    status: 'success',
    booking_exists: findSimilar(data, body, customer),
    booking_field: contractOf(customer),
    translator_shortages: findShortages(body, estimateInterpreters(body)),
    confirmation_fills: listConfirmationFills(data, me),
  };
}

const COMPARED_FIELDS = [
  'from_language_id',
  'due',
  'type',
  'gender',
  'duration',
  'address',
] as const;

function compareBookings(old: Booking, now: Booking) {
  const changed = COMPARED_FIELDS.filter((field) => old[field] !== now[field]);
  return Object.fromEntries(changed.map((field) => [field, { from: old[field], to: now[field] }]));
}

/**
 * Notifies the interpreter of a change. If the booking no longer suits them, it is offered to
 * others.
 */
function notifyInterpreter(api: Api, booking: Booking, interpreter: Person, isLate: boolean) {
  const { data } = api;
  const isStillSuitable =
    meetsRequirements(data, interpreter, booking) &&
    fitsSchedule(data, interpreter, booking) &&
    !findConflicts(data, booking, interpreter).length;
  if (isStillSuitable) {
    const kind = 'translator-match-after-customer-changes';
    return notify(api, interpreter, booking, {
      event: 'booking.updated',
      notification: kind,
      push: kind,
    });
  }
  removeInterpreter(api, booking, { presumptive_translator_id: interpreter.id });
  notify(api, interpreter, booking, {
    event: 'booking.not-matching',
    notification: 'translator-did-not-match-after-customer-changes',
    push: `translator-withdrawn-due-to-customer-change-booking-${isLate ? 'within' : 'prior-to'}-late-cancel-time`,
  });
}

/** Ordering one or several bookings, and changing them. */
export function addOrderRoutes(api: Api) {
  const path = '/api/v3/core/bookings';
  const series = '/api/v3/core/recurring-bookings';
  const required = ['type', 'from_language_id', 'date', 'time'];
  const serialized = ({ data, me }: RequestContext, bookings: Booking[]) =>
    bookings.map((each) => serializeBooking(data, each, me));

  api.on('POST', `${path}/validate`, { query: ['locale'], body: ORDER_FIELDS, required }, validate);
  api.on('POST', path, { body: ORDER_FIELDS, required }, (context) => {
    const booking = createBooking(context, context.body);
    notifyNewBookings(api, context.me, [booking]);
    return ok({ booking: serializeBooking(context.data, booking, context.me) });
  });

  api.on(
    'POST',
    `${path}/multiple`,
    { body: ['bookings', 'same_translator', 'created_via'], required: ['bookings'] },
    (context) => {
      const { data, me, body } = context;
      const bodies: Body[] = body.bookings;
      for (const each of bodies) {
        const unknown = Object.keys(each).find((field) => !ORDER_FIELDS.includes(field));
        if (unknown) throw new HttpError(422, `Unknown body field "${unknown}"`);
        // Check all orders first, so that none is placed if one is rejected.
        checkOrder(context, each);
      }
      const group = {
        booking_group_id: nextId(data.bookings.map((each) => ({ id: each.booking_group_id ?? 0 }))),
        same_translator: Boolean(body.same_translator),
      };
      const created = bodies.map((each) => createBooking(context, each, group));
      notifyNewBookings(api, me, created);
      return ok({ bookings: serialized(context, created) });
    },
  );

  api.on('POST', `${series}/validate`, { body: SERIES_FIELDS, required }, (context) => {
    const recurring_dates = listSeriesDates(context.body);
    if (!recurring_dates.length) {
      throw validationError({ repeat_days: ['No day between these dates belongs to the series.'] });
    }
    const [date] = recurring_dates;
    return { ...validate({ ...context, body: { ...context.body, date } }), recurring_dates };
  });
  api.on(
    'POST',
    series,
    { body: SERIES_FIELDS, required: [...required, 'recurring_dates'] },
    (context) => {
      const dates: string[] = context.body.recurring_dates;
      for (const date of dates) checkOrder(context, { ...context.body, date });
      const created = dates.map((date) => createBooking(context, { ...context.body, date }));
      notifyNewBookings(api, context.me, created);
      return ok({ bookings: serialized(context, created) });
    },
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

  /** Finds a booking and checks that the customer can change it. */
  const findChangeable = (context: RequestContext, body: Body = context.body) => {
    const booking = findBooking(context);
    if (!context.me.customer_data || !canSee(booking, context.me, context.data)) {
      throw new HttpError(403, 'Only the customer can change a booking');
    }
    const { pending, assigned, to_be_planned, planned, offered } = Status;
    const open: number[] = [pending, assigned, to_be_planned, planned, offered];
    if (!open.includes(booking.status_id)) throw rejectionFor('wrong_status');
    const errors = validateOrder(context.data, body);
    if (Object.keys(errors).length) throw validationError(errors);
    return booking;
  };
  const isLate = (booking: Booking) =>
    booking.status_id === Status.assigned &&
    minutesUntilStart(booking) < lateCancellationHours(booking) * 60;

  api.on('PUT', `${path}/:id/validate-update`, { body: CHANGE_FIELDS }, (context) => {
    const booking = findChangeable(context, withoutFiles(context.body));
    ensureFutureStart(context.body);
    return {
      status: 'success',
      // The status that the booking would get if it were cancelled now.
      status_id: isLate(booking) ? Status.late_cancelled_customer_interpreter : Status.cancelled,
      total_translators: estimateInterpreters(context.body),
    };
  });
  api.on('PUT', `${path}/:id`, { body: CHANGE_FIELDS }, (context) => {
    const { data, me } = context;
    const booking = findChangeable(context);
    const wasLate = isLate(booking);
    const old = { ...booking };
    const change = () => {
      Object.assign(booking, parseOrder(data, context.body, booking.id, booking));
      booking.updated_at = formatDateTime(new Date());
    };
    const offeredBefore = changeAndReoffer(api, booking, change);
    const changes = compareBookings(old, booking);
    const interpreter = findPerson(api, booking.translator_id);
    if (!Object.keys(changes).length) sendUpdate(api, booking, me);
    else if (interpreter) notifyInterpreter(api, booking, interpreter, wasLate);
    for (const person of offeredBefore) {
      if (!Object.keys(changes).length || !isOfferedTo(data, person, booking)) continue;
      notify(api, person, booking, {
        event: 'booking.potential',
        push: 'booking-updated-potential-booking',
        payload: { changes },
      });
    }
    return ok({ booking: serializeBooking(data, booking, me) });
  });

  // Accept all fields: the app sends the whole booking, although only the video link and the
  // address can change.
  api.on('POST', `${path}/:id/update-video`, { body: 'any' }, (context) => {
    const booking = findBooking(context);
    if (!canSee(booking, context.me, context.data)) throw new HttpError(403, 'Not your booking');
    const { video_booking, address, city } = context.body;
    if (booking.video_booking && video_booking) {
      Object.assign(booking.video_booking, { url: video_booking.url });
    }
    Object.assign(booking, { address: address ?? booking.address, city: city ?? booking.city });
    return ok({ booking: serializeBooking(context.data, booking, context.me) });
  });
}
