import { parseDateTime, formatDateTime } from './clock.ts';
import { nextId } from './data.ts';
import { endOf, isOfferedTo, offeredTo, offerPush, startsOf } from './matching.ts';
import { type Booking, MEETING_TYPES, Status, type StatusCode } from './booking.ts';
import type { Person } from './seed/people.ts';
import { type ServerContext, type Notice, queuePush, notify } from './notify.ts';

// All status changes of bookings, whether by request, by a test control or by time, with the
// notifications for each.

/** Minutes until the start of the booking. Negative if it has begun. */
export const minutesUntilStart = ({ due }: Booking) =>
  (parseDateTime(due).getTime() - Date.now()) / 60_000;

export const findPerson = ({ data }: Pick<ServerContext, 'data'>, id: number | null | undefined) =>
  data.people.find((each) => each.id === id);

/**
 * The customer and the interpreter of a booking. `but` leaves one of them out: the user who made
 * the change, and needs no notification.
 */
export const findParticipants = (context: ServerContext, booking: Booking, but?: Person) =>
  [booking.customer_id, booking.translator_id ?? booking.planned_translator_id]
    .map((id) => findPerson(context, id))
    .filter((each): each is Person => each !== undefined && each.id !== but?.id);

export function setStatus(booking: Booking, status: StatusCode, more: Partial<Booking> = {}) {
  Object.assign(booking, more, {
    status_id: Status[status],
    updated_at: formatDateTime(new Date()),
  });
}

/**
 * Notifies the interpreters to whom the booking is offered, except those in `before`: they already
 * had the offer.
 */
export function sendOffers(context: ServerContext, booking: Booking, before: Person[] = []) {
  for (const person of offeredTo(context.data, booking)) {
    if (before.includes(person)) continue;
    const isNamed = booking.specific_translator_ids.includes(person.id);
    const kind =
      (isNamed && 'specific-translator-potential-booking') ||
      (booking.is_immediate && 'emergency-potential-booking') ||
      (booking.time_slots.length && 'potential-time-slots-booking') ||
      'potential-booking';
    const push = offerPush(context.data, person, booking, kind);
    notify(context, person, booking, { event: 'booking.created', ...push });
  }
}

/**
 * Changes a booking and offers it to the interpreters who can take it now. The apps of those who
 * can't take it any more reload their offers.
 */
export function changeAndReoffer(
  context: ServerContext,
  booking: Booking,
  change: () => void,
  by?: Person,
) {
  const before = offeredTo(context.data, booking);
  change();
  sendOffers(context, booking, before);
  for (const person of before) {
    if (person.id !== by?.id && !isOfferedTo(context.data, person, booking)) {
      context.emit(person.id, 'booking.potential');
    }
  }
  return before;
}

export function assignInterpreter(
  context: ServerContext,
  booking: Booking,
  interpreter: Person,
  by = interpreter,
) {
  const taken = { translator_id: interpreter.id, planned_translator_id: null, time_slots: [] };
  changeAndReoffer(context, booking, () => setStatus(booking, 'assigned', taken), interpreter);
  if (booking.text_translation) {
    Object.assign(booking.text_translation, { status: 2, status_code: 'being_translated' });
  }
  notify(context, findPerson(context, booking.customer_id)!, booking, {
    event: 'booking.accepted',
    notification: 'booking.accepted',
    push: 'booking-accepted',
  });
  if (by !== interpreter) {
    notify(context, interpreter, booking, {
      event: 'booking.accepted.by.admin',
      notification: 'booking.accepted.by.admin',
      push: 'booking-accepted-by-admin',
    });
  }
}

/** Removes the interpreter from the booking and offers it to others. */
export function removeInterpreter(
  context: ServerContext,
  booking: Booking,
  more: Partial<Booking>,
) {
  const free = { translator_id: null, exclusive_to: [], exclusive_until: null, ...more };
  changeAndReoffer(context, booking, () => setStatus(booking, 'pending', free));
}

/** Removes the interpreter from the booking at their own request, and notifies the customer. */
export function withdrawInterpreter(context: ServerContext, booking: Booking, interpreter: Person) {
  removeInterpreter(context, booking, { rejected_by: [...booking.rejected_by, interpreter.id] });
  notify(context, findPerson(context, booking.customer_id)!, booking, {
    event: 'booking.withdrawn',
    notification: 'booking.withdrawn',
    details: { title: `Tolken har lämnat bokning #${booking.id}`, content: 'Vi söker en ny tolk.' },
    push: 'booking-withdraw-by-translator',
  });
}

export function cancelBooking(
  context: ServerContext,
  booking: Booking,
  status: StatusCode,
  by?: Person,
) {
  changeAndReoffer(context, booking, () => setStatus(booking, status));
  const notice: Notice = {
    event: 'booking.cancelled',
    notification: 'booking.cancelled',
    push: 'booking-cancelled',
  };
  for (const person of findParticipants(context, booking, by))
    notify(context, person, booking, notice);
}

export function expireBooking(context: ServerContext, booking: Booking) {
  changeAndReoffer(context, booking, () => setStatus(booking, 'expired'));
  notify(context, findPerson(context, booking.customer_id)!, booking, {
    event: 'booking.expired',
    notification: 'booking.expired',
    push: 'booking-expired',
  });
}

/**
 * Makes the apps of the customer and the interpreter reload the booking, except that of `by`, who
 * made the change.
 */
export function sendUpdate(context: ServerContext, booking: Booking, by?: Person) {
  for (const person of findParticipants(context, booking, by)) {
    notify(context, person, booking, { event: 'booking.updated' });
  }
}

export function startBooking(context: ServerContext, booking: Booking) {
  setStatus(booking, 'started');
  sendUpdate(context, booking);
  for (const person of findParticipants(context, booking)) {
    notify(context, person, booking, {
      event: 'booking.started',
      notification: 'booking.started.reminder',
      push: 'booking-start-session-reminder',
    });
  }
}

/** Prices per minute in kronor: customers pay `invoice`, interpreters get `salary`. */
export const PRICE_PER_MINUTE = { invoice: 11, salary: 6 };

/** Adds a booking to the interpreter's payslip of the month, which the app shows as preliminary. */
function addToPayroll(
  { data: { payrolls } }: ServerContext,
  { translator_id: user_id, due, duration }: Booking,
) {
  const month = due.slice(0, 7);
  let payroll = payrolls.find((each) => each.user_id === user_id && each.month === month);
  if (!payroll) {
    const payment_date = `${month}-25`;
    const start = { user_id, month, payment_date, gross_salary: 0, is_daily_preview: 1 };
    payrolls.push((payroll = { id: nextId(payrolls), ...start }));
  }
  payroll.gross_salary += duration * PRICE_PER_MINUTE.salary;
}

export function endBooking(
  context: ServerContext,
  booking: Booking,
  more: Partial<Booking>,
  by?: Person,
) {
  setStatus(booking, 'completed', more);
  addToPayroll(context, booking);
  sendUpdate(context, booking, by);
  for (const person of findParticipants(context, booking, by)) {
    notify(context, person, booking, { event: 'booking.ended', notification: 'booking.ended' });
  }
}

/**
 * Assigns a booking to an interpreter who has reserved it after their exclusive time. They get it
 * if no other interpreter can take it, or an hour before the start.
 */
export function assignToReserver(context: ServerContext, booking: Booking) {
  const { reserved_by, rejected_by } = booking;
  const reserver = findPerson(
    context,
    reserved_by.find((id) => !rejected_by.includes(id)),
  );
  const isUrgent = minutesUntilStart(booking) < 60;
  if (!reserver || (offeredTo(context.data, booking).length && !isUrgent)) return;
  assignInterpreter(context, booking, reserver, findPerson(context, booking.customer_id));
}

const WAITING: number[] = [
  Status.pending,
  Status.offered,
  Status.temporary_pending,
  Status.to_be_planned,
];

function updateIfDue(context: ServerContext, booking: Booking, now: string) {
  if (WAITING.includes(booking.status_id)) {
    // Bookings without an interpreter expire at their last possible start. Only messages can still
    // be passed on until the end of the booking.
    const last = booking.type === 'convey' ? endOf(booking) : startsOf(booking).toSorted().at(-1)!;
    if (last <= now) return expireBooking(context, booking);
    if (booking.exclusive_until && booking.exclusive_until <= now) {
      const missed_by = [...booking.missed_by, ...booking.exclusive_to];
      changeAndReoffer(context, booking, () =>
        Object.assign(booking, { missed_by, exclusive_to: [], exclusive_until: null }),
      );
      assignToReserver(context, booking);
    } else if (minutesUntilStart(booking) < 60) assignToReserver(context, booking);
  }
  if (!MEETING_TYPES.includes(booking.type) || booking.due > now) return;
  if (booking.status_id === Status.planned) {
    booking.translator_id = booking.planned_translator_id;
    startBooking(context, booking);
  } else if (booking.status_id === Status.assigned) startBooking(context, booking);
}

/**
 * Starts and expires the bookings that are due, and ends the availability of interpreters at the
 * time that they have set.
 */
export function updateDueBookings(context: ServerContext) {
  const now = formatDateTime(new Date());
  for (const booking of context.data.bookings) updateIfDue(context, booking, now);
  for (const { id, translator_data } of context.data.people) {
    if (!translator_data?.available_until || translator_data.available_until > now) continue;
    Object.assign(translator_data, { available: false, available_until: null });
    queuePush(context, id, { type: 'availability-turned-off' });
  }
}
