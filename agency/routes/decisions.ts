/*
 * Handles the answers to an offered booking (accept, reserve, reject) and the ways out of one
 * already held (withdraw, cancel, refuse a planning), plus handing it to a language partner.
 * Handlers look up the booking, test who calls and what state it is in, and only then change it,
 * mostly through the functions of life.ts. obstacle gives accept, reserve and reject a common
 * reason for refusal, and lateHours sets the limit that withdraw and cancel share.
 */
import { reasons, Refusal } from '../contract.ts';
import type { Data } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { assign, cancel, fallBack, minutesLeft, reoffer, update, withdraw } from '../life.ts';
import { conflicts, isMissedBy, isOfferedTo } from '../matching.ts';
import { type Reason, refuse } from '../refusals.ts';
import { type Booking, Status, type StatusCode, statusCode } from '../seed/booking.ts';
import type { Person } from '../seed/people.ts';
import { acceptableDates, showBooking } from '../showBooking.ts';
import { worksAt } from '../workingTime.ts';
import { findBooking, ownBooking } from './bookings.ts';

const interpreter = ({ me }: Call) => {
  if (!me.translator_data) throw new Refusal(403, 'Only interpreters decide on offers');
  return me;
};

/**
 * Statuses missing here do not count as gone, so obstacle goes on to look for a reason that lies
 * with the interpreter.
 */
const GONE: Partial<Record<StatusCode, Reason>> = {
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

/** Why the interpreter can't have the booking; nothing when it is offered to them. */
function obstacle(data: Data, me: Person, booking: Booking): Reason | undefined {
  if (isOfferedTo(data, me, booking)) return undefined;
  // What became of the booking is told before anything about this interpreter: for a cancelled one
  // the answer is booking_cancelled, even if they also missed their exclusive time.
  const gone = GONE[statusCode(booking.status_id)];
  if (gone) return gone;
  return isMissedBy(data, me, booking) ? 'exclusive_time_expired' : 'booking_not_offered';
}

/** The start that the interpreter chose of a flexible booking. */
function chosenStart({ data, me, body, query }: Call, booking: Booking) {
  // Slots are compared as "date time" cut to 16 characters, which drops any seconds, so
  // body.time_slot must come in exactly that form, down to the minute.
  const slot = acceptableDates(data, booking, me).find(
    ({ date, start_time }) => `${date} ${start_time}`.slice(0, 16) === body.time_slot,
  );
  if (!slot) throw new Refusal(422, `The booking has no time slot "${body.time_slot}"`);
  if (Number(body.translator_id) !== me.id) throw new Refusal(422, 'You are not "translator_id"');
  const { reason } = slot;
  // A conflict is let through here because the accept handler looks for conflicts itself and may
  // resolve them by withdrawing from the other bookings. Any other reason on the slot ends the
  // attempt.
  if (reason && reason !== 'booking_conflict') throw refuse(reason as Reason, query);
  return `${slot.date} ${slot.start_time}`;
}

/** Somebody who must have all sessions of an order takes them together. */
const takenTogether = (data: Data, booking: Booking, me: Person) =>
  booking.same_translator
    ? data.bookings.filter(
        (each) => each.booking_group_id === booking.booking_group_id && isOfferedTo(data, me, each),
      )
    : [booking];

/**
 * For a booking on site the limit is 48 * 60 = 2880 minutes: with 2879 left it is late, with
 * exactly 2880 it is not.
 */
const isLate = (booking: Booking) => minutesLeft(booking) < lateHours(booking) * 60;

/** How long before its start a booking can be called off without a call. */
export const lateHours = ({ type }: Booking) =>
  ['physical', 'video_physical'].includes(type) ? 48 : 24;

const tooLate = (booking: Booking) =>
  reasons(
    [`Bokningen kan inte avbokas inom ${lateHours(booking)} timmar före start. Ring oss.`],
    ['late_cancellation'],
  );

/** What an interpreter says to an offer, and how either side gets out of a booking again. */
export function decisions(desk: Desk) {
  const path = '/api/v3/core/bookings/:id';
  const spoken = { query: ['locale'] };
  const shown = ({ data, me }: Call, booking: Booking) =>
    ok({ booking: showBooking(data, booking, me) });

  desk.on(
    'POST',
    `${path}/accept`,
    {
      ...spoken,
      body: [
        'created_via',
        'accepted_via',
        'withdraw_other_bookings',
        'time_slot',
        'translator_id',
      ],
      required: ['accepted_via'],
    },
    (call) => {
      const { data, body, query } = call;
      const me = interpreter(call);
      const booking = findBooking(call);
      const why = obstacle(data, me, booking);
      if (why) throw refuse(why, query);

      // For same_translator this holds each session of the group that is offered to the
      // interpreter, including the chosen one, since obstacle has just found that one on offer.
      // Otherwise it holds the chosen booking alone.
      const all = takenTogether(data, booking, me);
      const start = body.time_slot ? chosenStart(call, booking) : booking.due;
      // A chosen time slot moves only the booking named in the path; other sessions of the group
      // keep their own due.
      const startOf = (each: Booking) => (each === booking ? start : each.due);
      // One session outside the working time refuses the whole group. Nothing has been changed up
      // to this point, nor is it until the conflicts below are settled, so a refusal leaves the
      // bookings as they were.
      if (!all.every((each) => worksAt(data, me, each, startOf(each)))) {
        throw refuse('translator_unavailable_time', query);
      }
      const clashing = all.flatMap((each) => conflicts(data, each, me, startOf(each)));
      // Nobody leaves a session that has begun.
      const mayLeave = clashing.every((each) => each.status_id === Status.assigned);
      // Clashes are accepted only if the caller asked to leave the other bookings and each of
      // those is still merely assigned. One that has started blocks the whole acceptance.
      if (clashing.length && !(body.withdraw_other_bookings && mayLeave)) {
        throw refuse('booking_conflict', query);
      }
      // One other booking can clash with several sessions of the group; the Set makes sure that it
      // is withdrawn from only once.
      for (const other of new Set(clashing)) withdraw(desk, other, me);
      // The new start is set before assign runs, so that assign works with the time that was
      // accepted.
      booking.due = start;
      for (const each of all) assign(desk, each, me);
      return shown(call, booking);
    },
  );

  desk.on('POST', `${path}/reserve`, spoken, (call) => {
    const me = interpreter(call);
    const booking = findBooking(call);
    const why = obstacle(call.data, me, booking);
    // Somebody whose exclusive time has run out may still reserve, although accept refuses them
    // for the same reason.
    if (why && why !== 'exclusive_time_expired') throw refuse(why, call.query);
    // Reserving twice leaves a single entry and answers the same way.
    if (!booking.reserved_by.includes(me.id)) booking.reserved_by.push(me.id);
    return shown(call, booking);
  });
  desk.on('DELETE', `${path}/unreserve`, spoken, (call) => {
    const booking = findBooking(call);
    if (!booking.reserved_by.includes(call.me.id)) throw refuse('wrong_status', call.query);
    booking.reserved_by = booking.reserved_by.filter((id) => id !== call.me.id);
    return shown(call, booking);
  });

  desk.on('POST', `${path}/reject`, {}, (call) => {
    const me = interpreter(call);
    const booking = findBooking(call);
    const why = obstacle(call.data, me, booking);
    // What went on to others is still theirs to want, or not to.
    if (why && why !== 'exclusive_time_expired') throw refuse(why);
    // The rejection is noted before fallBack runs, so that it sees the booking with this
    // interpreter already among those who said no.
    booking.rejected_by.push(me.id);
    fallBack(desk, booking);
    return ok({});
  });
  desk.on('POST', `${path}/reject-planning`, {}, (call) => {
    const booking = findBooking(call);
    const isMine = booking.planned_translator_id === call.me.id;
    if (!isMine || booking.status_id !== Status.planned) throw refuse('wrong_status');
    // Status and planned interpreter change together: a booking that is to be planned again must
    // not keep the name of the one who refused.
    Object.assign(booking, { status_id: Status.to_be_planned, planned_translator_id: null });
    update(desk, booking);
    return ok({});
  });

  desk.on('POST', `${path}/withdraw`, { ...spoken, body: ['created_via'] }, (call) => {
    const me = interpreter(call);
    const booking = findBooking(call);
    const isMine = booking.translator_id === me.id;
    if (!isMine || booking.status_id !== Status.assigned) throw refuse('wrong_status', call.query);
    // The interpreter check above has refused everybody without translator_data, which is why the
    // non-null mark holds. Employees are turned away however early they ask.
    if (me.translator_data!.is_employee) {
      throw reasons(['employee_cannot_cancel_assinged_bookings']);
    }
    if (isLate(booking)) throw tooLate(booking);
    withdraw(desk, booking, me);
    return shown(call, booking);
  });

  desk.on('POST', `${path}/cancel`, { body: 'any' }, (call) => {
    const { data, me, body, request } = call;
    // Only the start of the header is compared, since a charset may follow the media type.
    if (!request.headers['content-type']?.startsWith('application/x-www-form-urlencoded')) {
      throw new Refusal(415, 'A cancellation comes as an urlencoded form');
    }
    // The form arrives flat, with addresses in fields such as emails[0] and emails[1]. They are
    // collected first and mailed only after cancel, so a refused cancellation sends nothing.
    const recipients: string[] = [];
    for (const [field, value] of Object.entries(body)) {
      if (/^emails\[\d+\]$/.test(field)) recipients.push(value);
      else if (!['created_via', 'cancellation'].includes(field)) {
        throw new Refusal(422, `Unknown body field "${field}"`);
      }
    }
    const booking = ownBooking(call);
    if (!me.customer_data) throw new Refusal(403, 'Interpreters withdraw, customers cancel');
    const { assigned, pending, to_be_planned, planned, offered, temporary_pending } = Status;
    // Bookings in these states have nobody bound to them yet and can be cancelled up to the start.
    // Those in held, assigned or planned, must also pass the late check.
    const ahead: number[] = [pending, to_be_planned, offered, temporary_pending];
    const held: number[] = [assigned, planned];
    if (![...ahead, ...held].includes(booking.status_id)) {
      const gone = GONE[statusCode(booking.status_id)];
      // A started or completed booking maps to booking_taken, which would tell a customer nothing,
      // so it becomes already_started. Cancelled and expired ones keep their reason, and a status
      // unknown to GONE gives wrong_status.
      throw refuse(gone === 'booking_taken' ? 'already_started' : (gone ?? 'wrong_status'));
    }
    if (held.includes(booking.status_id) && isLate(booking)) throw tooLate(booking);

    cancel(desk, booking, 'cancelled', me);
    for (const to of recipients) {
      data.mails.push({ to, subject: `Bokning #${booking.id} är avbokad`, text: booking.due });
    }
    return shown(call, booking);
  });

  // The partner's interpreters take what none of the agency's did.
  desk.on('POST', `${path}/lock-to-language-partner`, {}, (call) => {
    const booking = findBooking(call);
    if (booking.translator_id) throw refuse('booking_taken');
    // The flag is set inside the callback, not before the call, so that reoffer can compare the
    // offers before and after it. The void keeps the assigned value from being returned.
    reoffer(desk, booking, () => void (booking.is_locked_to_partner = true));
    return ok({});
  });
  desk.on('POST', `${path}/assign-to-language-partner`, {}, (call) => {
    const booking = findBooking(call);
    booking.status_id = Status.assigned;
    booking.partner_interpreter = { name: 'Partner', accepted_via: 'language-partner' };
    return shown(call, booking);
  });
}
