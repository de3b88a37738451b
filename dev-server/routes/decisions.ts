/*
 * Registers the routes by which interpreters accept, reserve, reject or leave bookings and
 * customers cancel them. A handler usually looks up the user and the booking, throws an error if
 * their state forbids the step, and changes data only after that, so a refused request leaves
 * everything as it was. The functions of `bookingLifecycle.ts` assign, withdraw and cancel, while
 * marks such as `reserved_by` are set on the booking directly. The offer routes share
 * `findRejectionReason`, and both offers and cancellations use `reasonByStatus` to explain a
 * refusal.
 */
import { type RequestContext, type Api, ok } from '../api.ts';
import {
  type Booking,
  findStatusCode,
  isLateToCancel,
  lateCancellationHours,
  Status,
  type StatusCode,
} from '../seed/booking.ts';
import {
  assignInterpreter,
  assignToReserver,
  cancelBooking,
  changeAndReoffer,
  sendUpdate,
  withdrawInterpreter,
} from '../bookingLifecycle.ts';
import type { Data } from '../data.ts';
import { HttpError, type Reason, rejection, bookingRejection } from '../errors.ts';
import { isMissedBy, isOfferedTo } from '../matching.ts';
import { findConflicts, fitsSchedule } from '../schedule.ts';
import type { Person } from '../seed/people.ts';
import { listStartTimes, serializeBooking } from '../serializeBooking.ts';
import { bookingResponse, findBooking, findOwnBooking } from './bookings.ts';

/**
 * Handlers call this before they look up the booking, so a customer gets the 403 even if the
 * booking id is unknown. The return type still allows missing `translator_data`, hence the `!` in
 * the withdraw route.
 */
function ensureInterpreter({ me }: RequestContext) {
  if (!me.translator_data) throw new HttpError(403, 'Only interpreters decide on offers');
  return me;
}

/**
 * Statuses without an entry, such as `pending`, don't explain a refusal by themselves, so the
 * callers need a fallback: `findRejectionReason` goes on to the exclusive time, and
 * `findCancellationReason` uses 'wrong_status'.
 */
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

/** Returns why the booking isn't offered to the interpreter, or undefined if it is. */
function findRejectionReason(data: Data, me: Person, booking: Booking): Reason | undefined {
  if (isOfferedTo(data, me, booking)) return undefined;
  // The status goes before the missed exclusive time. If the interpreter missed a booking that is
  // now assigned, the result is 'booking_taken', so the reserve and reject routes still refuse it,
  // although they let 'exclusive_time_expired' pass.
  const reason = reasonByStatus[findStatusCode(booking.status_id)];
  if (reason) return reason;
  return isMissedBy(data, me, booking) ? 'exclusive_time_expired' : 'booking_not_offered';
}

/** Throws an error if the interpreter can't accept the start time that they have chosen. */
function readChosenStart({ data, me, body, query }: RequestContext, booking: Booking) {
  // The cut to 16 characters drops the seconds: a slot with "2030-03-04" and "09:30:00" matches
  // the `time_slot` "2030-03-04 09:30".
  const slot = listStartTimes(data, me, booking).find(
    ({ date, start_time }) => `${date} ${start_time}`.slice(0, 16) === body.time_slot,
  );
  if (!slot) throw new HttpError(422, `The booking has no time slot "${body.time_slot}"`);
  if (Number(body.translator_id) !== me.id) throw new HttpError(422, 'You are not "translator_id"');
  // Don't reject overlaps with other bookings of the interpreter here: `acceptOffer` checks them,
  // and allows them if the interpreter withdraws from those bookings.
  if (slot.reason && slot.reason !== 'booking_conflict') throw bookingRejection(slot.reason, query);
  // Return the slot's own time rather than `time_slot`, because `acceptOffer` stores it as the new
  // `due`, which keeps the seconds if the slot has them.
  return `${slot.date} ${slot.start_time}`;
}

/**
 * Accepts a booking, or all offered bookings of its group, as a whole: the offer, the start times,
 * the schedule and the conflicts are checked for all of them before the first change. One booking
 * that fails a check stops the others too.
 */
function acceptOffer(api: Api, context: RequestContext) {
  const { data, body, query } = context;
  const me = ensureInterpreter(context);
  const booking = findBooking(context);
  const reason = findRejectionReason(data, me, booking);
  if (reason) throw bookingRejection(reason, query);

  // If the customer wants the same interpreter for all bookings of an order, accept them together.
  const accepted = booking.same_translator
    ? data.bookings.filter(
        (each) => each.booking_group_id === booking.booking_group_id && isOfferedTo(data, me, each),
      )
    : [booking];
  // Only the requested booking can move to a chosen slot. The others in the group keep their own
  // `due`. The checks below ask `startOf` for the planned start, because `booking.due` changes
  // only after they have passed.
  const chosenStart = body.time_slot ? readChosenStart(context, booking) : booking.due;
  const startOf = (each: Booking) => (each === booking ? chosenStart : each.due);
  if (!accepted.every((each) => fitsSchedule(data, me, each, startOf(each)))) {
    throw bookingRejection('translator_unavailable_time', query);
  }

  const conflicts = accepted.flatMap((each) => findConflicts(data, me, each, startOf(each)));
  // An interpreter can't leave a session that has begun.
  const canWithdraw = conflicts.every((each) => each.status_id === Status.assigned);
  // Without conflicts, the flag doesn't matter. With one assigned and one started booking in
  // `conflicts`, `canWithdraw` is false, and the request fails even with
  // `withdraw_other_bookings`.
  if (conflicts.length && !(body.withdraw_other_bookings && canWithdraw)) {
    throw bookingRejection('booking_conflict', query);
  }

  // One other booking can overlap two accepted ones and then is in `conflicts` twice. The set
  // makes sure that the interpreter is withdrawn from it once.
  for (const other of new Set(conflicts)) withdrawInterpreter(api, other, me);
  // Set the start before the assignment, so that `assignInterpreter` gets the booking with its
  // final time.
  booking.due = chosenStart;
  for (const each of accepted) assignInterpreter(api, each, me);
  // Like the agency's server, leave out the group: this request doesn't ask for it.
  const { booking_group: _group, ...response } = serializeBooking(data, me, booking);
  return ok({ booking: response });
}

/**
 * The hours depend on the booking, so the message is built here instead of being chosen by a
 * `Reason`.
 */
const lateCancellationError = (booking: Booking) => {
  const hours = lateCancellationHours(booking);
  const text = `Bokningen kan inte avbokas inom ${hours} timmar före start. Ring oss.`;
  return rejection([text], ['late_cancellation']);
};

/** Returns why the booking's status doesn't allow a cancellation, or undefined if it does. */
function findCancellationReason(booking: Booking): Reason | undefined {
  const { assigned, pending, to_be_planned, planned, offered, temporary_pending } = Status;
  const cancellable: number[] = [
    assigned,
    pending,
    to_be_planned,
    planned,
    offered,
    temporary_pending,
  ];
  if (cancellable.includes(booking.status_id)) return undefined;
  const reason = reasonByStatus[findStatusCode(booking.status_id)] ?? 'wrong_status';
  // Assigned and planned bookings have returned above, so 'booking_taken' can only stand for a
  // started or completed one here. To the customer, that means it is too late, not that somebody
  // else took it.
  return reason === 'booking_taken' ? 'already_started' : reason;
}

/** Reads the email addresses that get a confirmation, from fields such as "emails[0]". */
function readRecipients(body: RequestContext['body']) {
  const recipients: string[] = [];
  for (const [field, value] of Object.entries(body)) {
    // "emails[0]" and "emails[12]" match. "emails[]" and "emails[a]" don't, and end in the 422
    // below.
    if (/^emails\[\d+\]$/.test(field)) recipients.push(value);
    else if (!['created_via', 'cancellation'].includes(field)) {
      throw new HttpError(422, `Unknown body field "${field}"`);
    }
  }
  return recipients;
}

export function addDecisionRoutes(api: Api) {
  const path = '/api/v3/core/bookings/:id';
  const localized = { query: ['locale'] };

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
    (context) => acceptOffer(api, context),
  );

  api.on('POST', `${path}/reserve`, localized, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const reason = findRejectionReason(context.data, me, booking);
    // Interpreters who missed their exclusive time may still queue for the booking. Any other
    // reason stops them.
    if (reason && reason !== 'exclusive_time_expired')
      throw bookingRejection(reason, context.query);
    // A repeated request leaves a single entry, so reserving twice has the same effect as
    // reserving once.
    if (!booking.reserved_by.includes(me.id)) booking.reserved_by.push(me.id);
    return bookingResponse(context, booking);
  });
  api.on('DELETE', `${path}/unreserve`, localized, (context) => {
    const booking = findBooking(context);
    if (!booking.reserved_by.includes(context.me.id))
      throw bookingRejection('wrong_status', context.query);
    booking.reserved_by = booking.reserved_by.filter((id) => id !== context.me.id);
    return bookingResponse(context, booking);
  });

  api.on('POST', `${path}/reject`, {}, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const reason = findRejectionReason(context.data, me, booking);
    // An interpreter who had the offer to themselves, but didn't accept it in time, can still
    // reject it.
    if (reason && reason !== 'exclusive_time_expired') throw bookingRejection(reason);
    // Note the rejection first, so that `assignToReserver` runs on a booking that already lists
    // it.
    booking.rejected_by.push(me.id);
    assignToReserver(api, booking);
    return ok({});
  });
  api.on('POST', `${path}/reject-planning`, {}, (context) => {
    const booking = findBooking(context);
    const isMine = booking.planned_translator_id === context.me.id;
    if (!isMine || booking.status_id !== Status.planned) throw bookingRejection('wrong_status');
    // Both fields change together: a booking that goes back to planning must not keep the
    // interpreter who declined the plan.
    Object.assign(booking, { status_id: Status.to_be_planned, planned_translator_id: null });
    sendUpdate(api, booking);
    return ok({});
  });

  api.on('POST', `${path}/withdraw`, { ...localized, body: ['created_via'] }, (context) => {
    const me = ensureInterpreter(context);
    const booking = findBooking(context);
    const isMine = booking.translator_id === me.id;
    if (!isMine || booking.status_id !== Status.assigned)
      throw bookingRejection('wrong_status', context.query);
    // The order of the checks decides which error the interpreter sees: an employee reads about
    // the employment even if it is also too late to cancel. The `!` relies on `ensureInterpreter`
    // above.
    if (me.translator_data!.is_employee) {
      throw rejection(['employee_cannot_cancel_assinged_bookings']);
    }
    if (isLateToCancel(booking)) throw lateCancellationError(booking);
    withdrawInterpreter(api, booking, me);
    return bookingResponse(context, booking);
  });

  // Accept any fields here: `readRecipients` rejects the unknown ones.
  api.on('POST', `${path}/cancel`, { body: 'any' }, (context) => {
    const { data, me, body, request } = context;
    // The header may go on after the type, as in "application/x-www-form-urlencoded;
    // charset=utf-8", so compare only its start.
    if (!request.headers['content-type']?.startsWith('application/x-www-form-urlencoded')) {
      throw new HttpError(415, 'A cancellation comes as an urlencoded form');
    }
    // Read the recipients before the cancellation, because an unknown field throws an error and
    // must not leave a cancelled booking behind.
    const recipients = readRecipients(body);
    const booking = findOwnBooking(context);
    if (!me.customer_data) throw new HttpError(403, 'Interpreters withdraw, customers cancel');
    const reason = findCancellationReason(booking);
    if (reason) throw bookingRejection(reason);
    // The time limit applies only if an interpreter is assigned or planned. A pending booking can
    // be cancelled right up to its start.
    const hasInterpreter =
      booking.status_id === Status.assigned || booking.status_id === Status.planned;
    if (hasInterpreter && isLateToCancel(booking)) throw lateCancellationError(booking);

    cancelBooking(api, booking, 'cancelled', me);
    for (const to of recipients) {
      data.mails.push({ to, subject: `Bokning #${booking.id} är avbokad`, text: booking.due });
    }
    return bookingResponse(context, booking);
  });

  // If none of the agency's interpreters accepts a booking, the app locks it: then only the partner
  // agency can take it.
  api.on('POST', `${path}/lock-to-language-partner`, {}, (context) => {
    const booking = findBooking(context);
    if (booking.translator_id) throw bookingRejection('booking_taken');
    // `changeAndReoffer` gets the change as a callback instead of a booking that was changed
    // beforehand. `void` drops the value of the assignment, so the callback returns undefined.
    changeAndReoffer(api, booking, () => void (booking.is_locked_to_partner = true));
    return ok({});
  });
  api.on('POST', `${path}/assign-to-language-partner`, {}, (context) => {
    const booking = findBooking(context);
    // No person from the data becomes the interpreter: the partner's is described in
    // `partner_interpreter`, and `translator_id` isn't touched.
    booking.status_id = Status.assigned;
    booking.partner_interpreter = { name: 'Partner', accepted_via: 'language-partner' };
    return bookingResponse(context, booking);
  });
}
