/*
 * Carries a booking from its start to its report: sessions are ended, corrected or confirmed,
 * messages are marked as conveyed or not, and absences and delays are recorded or passed on. Each
 * route loads the booking through `ownBooking` and checks its status with `expect` before it
 * changes the booking or tells anybody. The changes are made on the booking object itself, so the
 * answer built by `shown` afterwards reflects them.
 */
import { reasons, Refusal } from '../contract.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { become, end, partiesOf, personOf, start, update } from '../life.ts';
import { refuse } from '../refusals.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { showBooking } from '../showBooking.ts';
import { tell } from '../tell.ts';
import { ownBooking } from './bookings.ts';

/**
 * Guards a route by status and throws 'wrong_status' unless the booking is in one of those listed.
 * It must run before the first write, since nothing is rolled back here.
 */
function expect(booking: Booking, ...statuses: number[]) {
  if (!statuses.includes(booking.status_id)) throw refuse('wrong_status');
}

/** What somebody says of how long a session took. */
const reportIn = ({ body }: Call) => ({
  session_time: body.session_time,
  session_comment: body.session_comment_translator || body.session_comment || null,
});

/** An interpreter corrects the time of a session once, and so does a customer. */
function correct(desk: Desk, call: Call, booking: Booking) {
  const { me, body } = call;
  const isInterpreter = Boolean(me.translator_data);
  // Checked before anything is written, so a refused second report leaves the time, the comment
  // and the counter as they were.
  if (isInterpreter && booking.translator_reported_session_time) {
    throw reasons(['translator_did_report_session_time'], ['translator_did_report_session_time']);
  }
  // The time and the comment are replaced, but a break that was not sent keeps its old value. With
  // a stored break of 30 and no `break_minutes` in the body, 30 stays; an explicit 0 overwrites
  // it, because `??` passes over just null and undefined.
  Object.assign(booking, {
    ...reportIn(call),
    break_minutes: body.break_minutes ?? booking.break_minutes,
    session_time_report_counter: booking.session_time_report_counter + 1,
  });
  if (isInterpreter) booking.translator_reported_session_time = 1;
  update(desk, booking, me);
  // A correction by the interpreter is announced to the people `partiesOf` gives; for a customer's
  // correction the list is empty and no notice is sent from here.
  for (const person of isInterpreter ? partiesOf(desk, booking, me) : []) {
    tell(desk, person, booking, {
      notification: 'translator.update.session',
    });
  }
}

/** How a booking is carried out, and what is reported of it afterwards. */
export function sessions(desk: Desk) {
  const path = '/api/v3/core/bookings/:id';
  const shown = ({ data, me }: Call, booking: Booking) =>
    ok({ booking: showBooking(data, booking, me) });

  desk.on(
    'POST',
    `${path}/end`,
    {
      query: ['locale'],
      body: [
        'session_time',
        'break_minutes',
        'created_via',
        'session_comment',
        'session_comment_translator',
      ],
      required: ['session_time'],
    },
    (call) => {
      const { me, body } = call;
      const booking = ownBooking(call);
      expect(booking, Status.started, Status.completed);
      // Two digits are needed in each part: '00:45:00' passes and '0:45:00' is refused with 422.
      if (!/^\d\d:\d\d:\d\d$/.test(body.session_time)) {
        throw new Refusal(422, '"session_time" is no "HH:mm:ss"');
      }
      // One route serves both the first report and later ones. A started booking is ended with the
      // reported time and a break of 0 if none was sent; a completed one goes to `correct`.
      if (booking.status_id === Status.completed) correct(desk, call, booking);
      else end(desk, booking, { ...reportIn(call), break_minutes: body.break_minutes ?? 0 }, me);
      return shown(call, booking);
    },
  );
  desk.on('POST', `${path}/confirm-session-time`, {}, (call) => {
    const booking = ownBooking(call);
    expect(booking, Status.completed);
    // Confirming raises the same counter as a correction does, but leaves the reported time
    // untouched.
    booking.session_time_report_counter += 1;
    return ok({});
  });

  desk.on('POST', `${path}/job-started`, {}, (call) => {
    const booking = ownBooking(call);
    if (booking.type !== 'convey') throw refuse('wrong_status');
    expect(booking, Status.assigned);
    start(desk, booking);
    return shown(call, booking);
  });
  desk.on(
    'POST',
    `${path}/job-done`,
    { body: ['type', 'job_done', 'comment'], required: ['type', 'job_done'] },
    (call) => {
      const { me, body } = call;
      const booking = ownBooking(call);
      expect(booking, Status.started);
      // `job_done` is read as a number: '0' without a comment is refused, '0' with a comment
      // closes the booking as not carried out, and '1' ends it normally.
      if (!Number(body.job_done) && !body.comment) {
        throw reasons(['A message that was not conveyed needs a comment.']);
      }
      if (Number(body.job_done)) end(desk, booking, {}, me);
      else {
        become(booking, 'not_carried_out_customer', { session_comment: body.comment });
        update(desk, booking, me);
      }
      return shown(call, booking);
    },
  );

  // The customer did not need the interpreter, or did not call.
  desk.on('POST', `${path}/invalidate`, { query: ['locale'] }, (call) => {
    const booking = ownBooking(call);
    expect(booking, Status.started, Status.completed);
    become(booking, 'not_carried_out_customer');
    update(desk, booking, call.me);
    return shown(call, booking);
  });
  // The interpreter did not answer or did not come.
  desk.on('POST', `${path}/no-show`, { query: ['locale'] }, (call) => {
    const booking = ownBooking(call);
    expect(booking, Status.started);
    // Looked up before the status changes, so the warning goes to the interpreter who held the
    // booking at that moment. A booking without one still changes status, and the warning is
    // skipped.
    const interpreter = personOf(desk, booking.translator_id);
    become(booking, 'not_carried_out_interpreter');
    if (interpreter) {
      tell(desk, interpreter, booking, {
        event: 'booking.updated',
        notification: 'booking.not-pickup-warning',
      });
    }
    return shown(call, booking);
  });
  desk.on(
    'POST',
    '/api/v3/core/booking/:id/translator/late',
    { body: ['is_late', 'delay_time', 'translator_id'], required: ['is_late', 'delay_time'] },
    (call) => {
      const booking = ownBooking(call);
      expect(booking, Status.assigned, Status.started);
      // Passes the delay on to the customer without writing to the booking. A delay_time of 10
      // reads "Ungefär 10 minuter."
      tell(desk, personOf(desk, booking.customer_id)!, booking, {
        event: 'booking.updated',
        notification: 'translator.late',
        details: {
          title: `Tolken till bokning #${booking.id} är sen`,
          content: `Ungefär ${call.body.delay_time} minuter.`,
        },
      });
      return ok({});
    },
  );
}
