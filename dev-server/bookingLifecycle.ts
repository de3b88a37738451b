import {
  type Booking,
  endOf,
  listStarts,
  MEETING_TYPES,
  minutesUntilStart,
  Status,
  type StatusCode,
} from './seed/booking.ts';
import { formatDateTime } from './clock.ts';
import { findById, nextId } from './lists.ts';
import { findCandidates, isOfferedTo } from './matching.ts';
import { type Notice, notify, queuePush, type ServerContext } from './notify.ts';
import { createOfferPush } from './offerPush.ts';
import type { Person } from './seed/people.ts';

// All status changes of bookings, whether by request, by a test control or by time, with the
// notifications for each.

/**
 * The customer and the interpreter of a booking, without `changedBy`: the user who made a change
 * needs no notification.
 */
const findParticipants = ({ data }: ServerContext, booking: Booking, changedBy?: Person) =>
  [booking.customer_id, booking.translator_id ?? booking.planned_translator_id]
    .map((id) => findById(data.people, id))
    .filter((each): each is Person => each !== undefined && each.id !== changedBy?.id);

/** Makes the apps of the other participants reload the booking. */
export function sendUpdate(context: ServerContext, booking: Booking, changedBy?: Person) {
  for (const person of findParticipants(context, booking, changedBy)) {
    notify(context, person, booking, { event: 'booking.updated' });
  }
}

export function notifyCustomer(context: ServerContext, booking: Booking, notice: Notice) {
  notify(context, findById(context.data.people, booking.customer_id)!, booking, notice);
}

export function setStatus(booking: Booking, status: StatusCode, changes: Partial<Booking> = {}) {
  Object.assign(booking, changes, {
    status_id: Status[status],
    updated_at: formatDateTime(new Date()),
  });
}

/**
 * Notifies the interpreters to whom the booking is offered, except those who already had the offer.
 */
export function sendOffers(context: ServerContext, booking: Booking, notified: Person[] = []) {
  for (const interpreter of findCandidates(context.data, booking)) {
    if (notified.includes(interpreter)) continue;
    const push = createOfferPush(context.data, interpreter, booking);
    notify(context, interpreter, booking, { event: 'booking.created', ...push });
  }
}

/**
 * Changes a booking, and notifies interpreters who now get the offer, or no longer have it. Returns
 * those who had it before.
 */
export function changeAndReoffer(
  context: ServerContext,
  booking: Booking,
  change: () => void,
  changedBy?: Person,
) {
  const previousCandidates = findCandidates(context.data, booking);
  change();
  sendOffers(context, booking, previousCandidates);
  for (const interpreter of previousCandidates) {
    if (interpreter.id !== changedBy?.id && !isOfferedTo(context.data, interpreter, booking)) {
      context.emit(interpreter.id, 'booking.potential');
    }
  }
  return previousCandidates;
}

export function assignInterpreter(context: ServerContext, booking: Booking, interpreter: Person) {
  const changes = { translator_id: interpreter.id, planned_translator_id: null, time_slots: [] };
  changeAndReoffer(context, booking, () => setStatus(booking, 'assigned', changes), interpreter);
  if (booking.text_translation) {
    Object.assign(booking.text_translation, { status: 2, status_code: 'being_translated' });
  }
  notifyCustomer(context, booking, {
    event: 'booking.accepted',
    notification: 'booking.accepted',
    push: 'booking-accepted',
  });
}

/** Assigns an interpreter who hasn't accepted the booking, and notifies them. */
export function assignByStaff(context: ServerContext, booking: Booking, interpreter: Person) {
  assignInterpreter(context, booking, interpreter);
  notify(context, interpreter, booking, {
    event: 'booking.accepted.by.admin',
    notification: 'booking.accepted.by.admin',
    push: 'booking-accepted-by-admin',
  });
}

export function removeInterpreter(
  context: ServerContext,
  booking: Booking,
  changes: Partial<Booking>,
) {
  const unassigned = { translator_id: null, exclusive_to: [], exclusive_until: null, ...changes };
  changeAndReoffer(context, booking, () => setStatus(booking, 'pending', unassigned));
}

export function withdrawInterpreter(context: ServerContext, booking: Booking, interpreter: Person) {
  removeInterpreter(context, booking, { rejected_by: [...booking.rejected_by, interpreter.id] });
  notifyCustomer(context, booking, {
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
  cancelledBy?: Person,
) {
  changeAndReoffer(context, booking, () => setStatus(booking, status));
  for (const person of findParticipants(context, booking, cancelledBy)) {
    notify(context, person, booking, {
      event: 'booking.cancelled',
      notification: 'booking.cancelled',
      push: 'booking-cancelled',
    });
  }
}

export function expireBooking(context: ServerContext, booking: Booking) {
  changeAndReoffer(context, booking, () => setStatus(booking, 'expired'));
  notifyCustomer(context, booking, {
    event: 'booking.expired',
    notification: 'booking.expired',
    push: 'booking-expired',
  });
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

/** In kronor: customers pay `invoice`, interpreters get `salary`. */
export const PRICE_PER_MINUTE = { invoice: 11, salary: 6 };

function addToPayroll({ data: { payrolls } }: ServerContext, booking: Booking) {
  const { translator_id: user_id, due, duration } = booking;
  const month = due.slice(0, 7);
  let payroll = payrolls.find((each) => each.user_id === user_id && each.month === month);
  if (!payroll) {
    payroll = {
      id: nextId(payrolls),
      user_id,
      month,
      payment_date: `${month}-25`,
      gross_salary: 0,
      is_daily_preview: 1,
    };
    payrolls.push(payroll);
  }
  payroll.gross_salary += duration * PRICE_PER_MINUTE.salary;
}

export function endBooking(
  context: ServerContext,
  booking: Booking,
  report: Partial<Booking>,
  endedBy?: Person,
) {
  setStatus(booking, 'completed', report);
  addToPayroll(context, booking);
  sendUpdate(context, booking, endedBy);
  for (const person of findParticipants(context, booking, endedBy)) {
    notify(context, person, booking, { event: 'booking.ended', notification: 'booking.ended' });
  }
}

/**
 * Assigns a booking to the interpreter who has reserved it, if no other interpreter can take it or
 * if it starts within an hour.
 */
export function assignToReserver(context: ServerContext, booking: Booking) {
  const reserverId = booking.reserved_by.find((id) => !booking.rejected_by.includes(id));
  const reserver = findById(context.data.people, reserverId);
  if (!reserver) return;
  const isUrgent = minutesUntilStart(booking) < 60;
  if (isUrgent || !findCandidates(context.data, booking).length) {
    assignByStaff(context, booking, reserver);
  }
}

const WAITING_STATUSES: number[] = [
  Status.pending,
  Status.offered,
  Status.temporary_pending,
  Status.to_be_planned,
];

function updateWaitingBooking(context: ServerContext, booking: Booking, now: string) {
  // Bookings expire at their last possible start. Only messages can still be passed on until the end
  // of the booking.
  const expiry =
    booking.type === 'convey' ? endOf(booking) : listStarts(booking).toSorted().at(-1)!;
  if (expiry <= now) return expireBooking(context, booking);

  if (booking.exclusive_until && booking.exclusive_until <= now) {
    const missed_by = [...booking.missed_by, ...booking.exclusive_to];
    changeAndReoffer(context, booking, () =>
      Object.assign(booking, { missed_by, exclusive_to: [], exclusive_until: null }),
    );
    assignToReserver(context, booking);
  } else if (minutesUntilStart(booking) < 60) {
    assignToReserver(context, booking);
  }
}

function startIfDue(context: ServerContext, booking: Booking, now: string) {
  if (!MEETING_TYPES.includes(booking.type) || booking.due > now) return;
  if (booking.status_id === Status.planned) {
    booking.translator_id = booking.planned_translator_id;
    startBooking(context, booking);
  } else if (booking.status_id === Status.assigned) {
    startBooking(context, booking);
  }
}

export function updateDueBookings(context: ServerContext) {
  const now = formatDateTime(new Date());
  for (const booking of context.data.bookings) {
    if (WAITING_STATUSES.includes(booking.status_id)) updateWaitingBooking(context, booking, now);
    startIfDue(context, booking, now);
  }
  for (const { id, translator_data } of context.data.people) {
    if (!translator_data?.available_until || translator_data.available_until > now) continue;
    Object.assign(translator_data, { available: false, available_until: null });
    queuePush(context, id, { type: 'availability-turned-off' });
  }
}
