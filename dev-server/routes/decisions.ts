import { HttpError, type Reason, rejection, rejectionFor } from '../errors.ts';
import type { Data } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import {
  assignInterpreter,
  cancelBooking,
  assignToReserver,
  minutesUntilStart,
  changeAndReoffer,
  sendUpdate,
  withdrawInterpreter,
} from '../bookingLifecycle.ts';
import { findConflicts, isMissedBy, isOfferedTo } from '../matching.ts';
import { type Booking, Status, type StatusCode, findStatusCode } from '../booking.ts';
import type { Person } from '../seed/people.ts';
import { listStartTimes, serializeBooking } from '../serializeBooking.ts';
import { fitsSchedule } from '../workingTime.ts';
import { findBooking, findOwnBooking } from './bookings.ts';

const ensureInterpreter = ({ me }: RequestContext) => {
  if (!me.translator_data) throw new HttpError(403, 'Only interpreters decide on offers');
  return me;
};

const reasonByStatus: Partial<Record<StatusCode, Reason>> = {
  assigned: 'booking_taken',
  started: 'booking_taken',
  completed: 'booking_taken',
  planned: 'booking_taken',
  expired: 'booking_expired',
  cancelled: 'booking_cancelled',
  late_cancelled: 'booking_cancelled',
  late_cancelled_customer: 'booking_cancelled',
  late_cancelled_customer_interpreter: 'booking_cancelled',
};

/** Why the interpreter can't accept the booking. Undefined if it is offered to them. */
function rejectionReason(data: Data, me: Person, booking: Booking): Reason | undefined {
  if (isOfferedTo(data, me, booking)) return undefined;
  const gone = reasonByStatus[findStatusCode(booking.status_id)];
  if (gone) return gone;
  return isMissedBy(data, me, booking) ? 'exclusive_time_expired' : 'booking_not_offered';
}

/**
 * The start time that the interpreter has chosen for a flexible booking. Throws an error if they
 * can't accept it.
 */
function chosenStart({ data, me, body, query }: RequestContext, booking: Booking) {
  const slot = listStartTimes(data, booking, me).find(
    ({ date, start_time }) => `${date} ${start_time}`.slice(0, 16) === body.time_slot,
  );
  if (!slot) throw new HttpError(422, `The booking has no time slot "${body.time_slot}"`);
  if (Number(body.translator_id) !== me.id) throw new HttpError(422, 'You are not "translator_id"');
  const { reason } = slot;
  if (reason && reason !== 'booking_conflict') throw rejectionFor(reason as Reason, query);
  return `${slot.date} ${slot.start_time}`;
}

/**
 * The bookings that an interpreter accepts at once: all that are offered of an order for which the
 * customer wants the same interpreter.
 */
const bookingsToAccept = (data: Data, booking: Booking, me: Person) =>
  booking.same_translator
    ? data.bookings.filter(
        (each) => each.booking_group_id === booking.booking_group_id && isOfferedTo(data, me, each),
      )
    : [booking];

const isLate = (booking: Booking) =>
  minutesUntilStart(booking) < lateCancellationHours(booking) * 60;

/** Hours before the start from which a booking can only be cancelled by phone. */
export const lateCancellationHours = ({ type }: Booking) =>
  ['physical', 'video_physical'].includes(type) ? 48 : 24;

const lateCancellationError = (booking: Booking) =>
  rejection(
    [
      `Bokningen kan inte avbokas inom ${lateCancellationHours(booking)} timmar före start. Ring oss.`,
    ],
    ['late_cancellation'],
  );

/** Accepting, rejecting, reserving, withdrawing and cancelling. */
export function addDecisionRoutes(api: Api) {
  const path = '/api/v3/core/bookings/:id';
  const localized = { query: ['locale'] };
  const bookingResponse = ({ data, me }: RequestContext, booking: Booking) =>
    ok({ booking: serializeBooking(data, booking, me) });

  api.on(
    'POST',
    `${path}/accept`,
    {
      ...localized,
      body: [
        'created_via',
        'accepted_via',
        'withdraw_other_bookings',
        'time_slot',
        'translator_id',
      ],
      required: ['accepted_via'],
    },
    (context) => {
      const { data, body, query } = context;
      const me = ensureInterpreter(context);
      const booking = findBooking(context);
      const reason = rejectionReason(data, me, booking);
      if (reason) throw rejectionFor(reason, query);

      const all = bookingsToAccept(data, booking, me);
      const start = body.time_slot ? chosenStart(context, booking) : booking.due;
      const startOf = (each: Booking) => (each === booking ? start : each.due);
      if (!all.every((each) => fitsSchedule(data, me, each, startOf(each)))) {
        throw rejectionFor('translator_unavailable_time', query);
      }
      const clashing = all.flatMap((each) => findConflicts(data, each, me, startOf(each)));
      // An interpreter can't leave a session that has begun.
      const mayLeave = clashing.every((each) => each.status_id === Status.assigned);
      if (clashing.length && !(body.withdraw_other_bookings && mayLeave)) {
        throw rejectionFor('booking_conflict', query);
      }
      for (const other of new Set(clashing)) withdrawInterpreter(api, other, me);
      booking.due = start;
      for (const each of all) assignInterpreter(api, each, me);
      return bookingResponse(context, booking);
    },
  );

  api.on('POST', `${path}/reserve`, localized, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const reason = rejectionReason(context.data, me, booking);
    if (reason && reason !== 'exclusive_time_expired') throw rejectionFor(reason, context.query);
    if (!booking.reserved_by.includes(me.id)) booking.reserved_by.push(me.id);
    return bookingResponse(context, booking);
  });
  api.on('DELETE', `${path}/unreserve`, localized, (context) => {
    const booking = findBooking(context);
    if (!booking.reserved_by.includes(context.me.id))
      throw rejectionFor('wrong_status', context.query);
    booking.reserved_by = booking.reserved_by.filter((id) => id !== context.me.id);
    return bookingResponse(context, booking);
  });

  api.on('POST', `${path}/reject`, {}, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const reason = rejectionReason(context.data, me, booking);
    // Interpreters can also reject a booking after their exclusive time.
    if (reason && reason !== 'exclusive_time_expired') throw rejectionFor(reason);
    booking.rejected_by.push(me.id);
    assignToReserver(api, booking);
    return ok({});
  });
  api.on('POST', `${path}/reject-planning`, {}, (context) => {
    const booking = findBooking(context);
    const isMine = booking.planned_translator_id === context.me.id;
    if (!isMine || booking.status_id !== Status.planned) throw rejectionFor('wrong_status');
    Object.assign(booking, { status_id: Status.to_be_planned, planned_translator_id: null });
    sendUpdate(api, booking);
    return ok({});
  });

  api.on('POST', `${path}/withdraw`, { ...localized, body: ['created_via'] }, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const isMine = booking.translator_id === me.id;
    if (!isMine || booking.status_id !== Status.assigned)
      throw rejectionFor('wrong_status', context.query);
    if (me.translator_data!.is_employee) {
      throw rejection(['employee_cannot_cancel_assinged_bookings']);
    }
    if (isLate(booking)) throw lateCancellationError(booking);
    withdrawInterpreter(api, booking, me);
    return bookingResponse(context, booking);
  });

  api.on('POST', `${path}/cancel`, { body: 'any' }, (context) => {
    const { data, me, body, request } = context;
    if (!request.headers['content-type']?.startsWith('application/x-www-form-urlencoded')) {
      throw new HttpError(415, 'A cancellation comes as an urlencoded form');
    }
    const recipients: string[] = [];
    for (const [field, value] of Object.entries(body)) {
      if (/^emails\[\d+\]$/.test(field)) recipients.push(value);
      else if (!['created_via', 'cancellation'].includes(field)) {
        throw new HttpError(422, `Unknown body field "${field}"`);
      }
    }
    const booking = findOwnBooking(context);
    if (!me.customer_data) throw new HttpError(403, 'Interpreters withdraw, customers cancel');
    const { assigned, pending, to_be_planned, planned, offered, temporary_pending } = Status;
    const ahead: number[] = [pending, to_be_planned, offered, temporary_pending];
    const held: number[] = [assigned, planned];
    if (![...ahead, ...held].includes(booking.status_id)) {
      const gone = reasonByStatus[findStatusCode(booking.status_id)];
      throw rejectionFor(gone === 'booking_taken' ? 'already_started' : (gone ?? 'wrong_status'));
    }
    if (held.includes(booking.status_id) && isLate(booking)) throw lateCancellationError(booking);

    cancelBooking(api, booking, 'cancelled', me);
    for (const to of recipients) {
      data.mails.push({ to, subject: `Bokning #${booking.id} är avbokad`, text: booking.due });
    }
    return bookingResponse(context, booking);
  });

  // If no interpreter accepts a booking, the app locks it, so that only the partner's interpreters
  // can take it.
  api.on('POST', `${path}/lock-to-language-partner`, {}, (context) => {
    const booking = findBooking(context);
    if (booking.translator_id) throw rejectionFor('booking_taken');
    changeAndReoffer(api, booking, () => void (booking.is_locked_to_partner = true));
    return ok({});
  });
  api.on('POST', `${path}/assign-to-language-partner`, {}, (context) => {
    const booking = findBooking(context);
    booking.status_id = Status.assigned;
    booking.partner_interpreter = { name: 'Partner', accepted_via: 'language-partner' };
    return bookingResponse(context, booking);
  });
}
