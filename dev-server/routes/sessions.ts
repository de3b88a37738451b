/*
 * Records how a session went: started, ended, corrected, missed or delayed. The handlers find the
 * booking with `findOwnBooking` and check its status before they change anything, so a request at
 * the wrong moment leaves the booking as it was. The status changes through `startBooking`,
 * `endBooking` or `setStatus`, and `sendUpdate`, `notify` and `notifyCustomer` tell the people
 * concerned.
 */
import { type RequestContext, type Api, ok } from '../api.ts';
import { type Booking, Status } from '../seed/booking.ts';
import {
  notifyCustomer,
  setStatus,
  endBooking,
  startBooking,
  sendUpdate,
} from '../bookingLifecycle.ts';
import { HttpError, rejection, bookingRejection } from '../errors.ts';
import { findById } from '../lists.ts';
import { notify } from '../notify.ts';
import { bookingResponse, findOwnBooking } from './bookings.ts';

/**
 * Throws unless the booking has one of the statuses. Call it before the first change, since
 * nothing is rolled back.
 */
function ensureStatus(booking: Booking, ...statuses: number[]) {
  if (!statuses.includes(booking.status_id)) throw bookingRejection('wrong_status');
}

/**
 * The interpreter's comment takes precedence over `session_comment`; if neither is sent, the
 * booking keeps the comment it has. The time is passed on unchecked, so the caller must have
 * tested its format.
 */
const readReport = ({ body }: RequestContext, booking: Booking) => {
  const { session_comment_translator, session_comment = booking.session_comment } = body;
  return {
    session_time: body.session_time,
    session_comment: session_comment_translator ?? session_comment,
  };
};

/** Interpreters can correct the duration of a completed session only once. */
function correctSession(api: Api, context: RequestContext, booking: Booking) {
  const { me, body } = context;
  const isInterpreter = Boolean(me.translator_data);
  // Must precede the assignment below, or a refused second correction would still change the
  // booking. Users who aren't interpreters can correct repeatedly.
  if (isInterpreter && booking.translator_reported_session_time) {
    throw rejection(['translator_did_report_session_time'], ['translator_did_report_session_time']);
  }
  // A break that isn't sent keeps its earlier value here, unlike in the first report, where it
  // becomes 0.
  Object.assign(booking, {
    ...readReport(context, booking),
    break_minutes: body.break_minutes ?? booking.break_minutes,
    session_time_report_counter: booking.session_time_report_counter + 1,
  });
  // Set only for interpreters, so that a correction by the customer doesn't use up theirs.
  if (isInterpreter) booking.translator_reported_session_time = 1;
  sendUpdate(api, booking, me);
  if (isInterpreter) {
    notifyCustomer(api, booking, { notification: 'translator.update.session' });
  }
}

export function addSessionRoutes(api: Api) {
  const path = '/api/v3/core/bookings/:id';

  api.on(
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
    (context) => {
      const { me, body } = context;
      const booking = findOwnBooking(context);
      ensureStatus(booking, Status.started, Status.completed);
      // Tests just the shape, two digits in each part: "01:30:00" passes, "1:30:00" and "01:30"
      // don't.
      if (!/^\d\d:\d\d:\d\d$/.test(body.session_time)) {
        throw new HttpError(422, '"session_time" is no "HH:mm:ss"');
      }
      // The same route takes the first report and later corrections; the status tells them apart.
      // Ending a completed booking again would be wrong, so it is only corrected.
      if (booking.status_id === Status.completed) {
        correctSession(api, context, booking);
      } else {
        const report = { ...readReport(context, booking), break_minutes: body.break_minutes ?? 0 };
        endBooking(api, booking, report, me);
      }
      return bookingResponse(context, booking);
    },
  );
  // Confirming leaves the time itself unchanged and merely raises the counter, which corrections
  // raise too.
  api.on('POST', `${path}/confirm-session-time`, {}, (context) => {
    const booking = findOwnBooking(context);
    ensureStatus(booking, Status.completed);
    booking.session_time_report_counter += 1;
    return ok({});
  });

  api.on('POST', `${path}/job-started`, {}, (context) => {
    const booking = findOwnBooking(context);
    // Only bookings of this type are started by hand here; others are refused as if their status
    // were wrong.
    if (booking.type !== 'convey') throw bookingRejection('wrong_status');
    ensureStatus(booking, Status.assigned);
    startBooking(api, booking);
    return bookingResponse(context, booking);
  });
  api.on(
    'POST',
    `${path}/job-done`,
    { body: ['type', 'job_done', 'comment'], required: ['type', 'job_done'] },
    (context) => {
      const { me, body } = context;
      const booking = findOwnBooking(context);
      ensureStatus(booking, Status.started);
      // `Number` makes the text "0" count as no, although a non-empty string is truthy. So "1"
      // ends the booking, and "0" is accepted only with a comment.
      if (!Number(body.job_done) && !body.comment) {
        throw rejection(['A message that was not conveyed needs a comment.']);
      }
      if (Number(body.job_done)) endBooking(api, booking, {}, me);
      else {
        // The comment becomes the booking's session comment, which explains why the message wasn't
        // conveyed.
        setStatus(booking, 'not_carried_out_customer', { session_comment: body.comment });
        sendUpdate(api, booking, me);
      }
      return bookingResponse(context, booking);
    },
  );

  // Reports that the customer didn't need the interpreter, or didn't call.
  api.on('POST', `${path}/invalidate`, { query: ['locale'] }, (context) => {
    const booking = findOwnBooking(context);
    // A completed session can still be invalidated, whereas a no-show can be reported only while
    // the session is started.
    ensureStatus(booking, Status.started, Status.completed);
    setStatus(booking, 'not_carried_out_customer');
    sendUpdate(api, booking, context.me);
    return bookingResponse(context, booking);
  });
  // Reports that the interpreter didn't answer, or didn't come.
  api.on('POST', `${path}/no-show`, { query: ['locale'] }, (context) => {
    const booking = findOwnBooking(context);
    ensureStatus(booking, Status.started);
    const interpreter = findById(api.data.people, booking.translator_id);
    setStatus(booking, 'not_carried_out_interpreter');
    // The status has changed by now, whether or not the interpreter is found; only the
    // notification depends on it.
    if (interpreter) {
      notify(api, interpreter, booking, {
        event: 'booking.updated',
        notification: 'booking.not-pickup-warning',
      });
    }
    return bookingResponse(context, booking);
  });
  // Spelled out because this path has `booking` in the singular, unlike `path`.
  api.on(
    'POST',
    '/api/v3/core/booking/:id/translator/late',
    { body: ['is_late', 'delay_time', 'translator_id'], required: ['is_late', 'delay_time'] },
    (context) => {
      const booking = findOwnBooking(context);
      ensureStatus(booking, Status.assigned, Status.started);
      // The delay isn't stored in the booking: the customer just gets a message. With a
      // `delay_time` of 10, it reads "Ungefär 10 minuter."
      notifyCustomer(api, booking, {
        event: 'booking.updated',
        notification: 'translator.late',
        details: {
          title: `Tolken till bokning #${booking.id} är sen`,
          content: `Ungefär ${context.body.delay_time} minuter.`,
        },
      });
      return ok({});
    },
  );
}
