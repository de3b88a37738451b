import { rejection, HttpError } from '../requestSchema.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { setStatus, end, partiesOf, personOf, start, update } from '../bookingLifecycle.ts';
import { rejectionFor } from '../rejections.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { serializeBooking } from '../serializeBooking.ts';
import { notify } from '../notify.ts';
import { ownBooking } from './bookings.ts';

function expect(booking: Booking, ...statuses: number[]) {
  if (!statuses.includes(booking.status_id)) throw rejectionFor('wrong_status');
}

/** What somebody says of how long a session took. */
const reportIn = ({ body }: RequestContext) => ({
  session_time: body.session_time,
  session_comment: body.session_comment_translator || body.session_comment || null,
});

/** An interpreter corrects the time of a session once, and so does a customer. */
function correct(api: Api, context: RequestContext, booking: Booking) {
  const { me, body } = context;
  const isInterpreter = Boolean(me.translator_data);
  if (isInterpreter && booking.translator_reported_session_time) {
    throw rejection(['translator_did_report_session_time'], ['translator_did_report_session_time']);
  }
  Object.assign(booking, {
    ...reportIn(context),
    break_minutes: body.break_minutes ?? booking.break_minutes,
    session_time_report_counter: booking.session_time_report_counter + 1,
  });
  if (isInterpreter) booking.translator_reported_session_time = 1;
  update(api, booking, me);
  for (const person of isInterpreter ? partiesOf(api, booking, me) : []) {
    notify(api, person, booking, {
      notification: 'translator.update.session',
    });
  }
}

/** How a booking is carried out, and what is reported of it afterwards. */
export function sessions(api: Api) {
  const path = '/api/v3/core/bookings/:id';
  const shown = ({ data, me }: RequestContext, booking: Booking) =>
    ok({ booking: serializeBooking(data, booking, me) });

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
      const booking = ownBooking(context);
      expect(booking, Status.started, Status.completed);
      if (!/^\d\d:\d\d:\d\d$/.test(body.session_time)) {
        throw new HttpError(422, '"session_time" is no "HH:mm:ss"');
      }
      if (booking.status_id === Status.completed) correct(api, context, booking);
      else end(api, booking, { ...reportIn(context), break_minutes: body.break_minutes ?? 0 }, me);
      return shown(context, booking);
    },
  );
  api.on('POST', `${path}/confirm-session-time`, {}, (context) => {
    const booking = ownBooking(context);
    expect(booking, Status.completed);
    booking.session_time_report_counter += 1;
    return ok({});
  });

  api.on('POST', `${path}/job-started`, {}, (context) => {
    const booking = ownBooking(context);
    if (booking.type !== 'convey') throw rejectionFor('wrong_status');
    expect(booking, Status.assigned);
    start(api, booking);
    return shown(context, booking);
  });
  api.on(
    'POST',
    `${path}/job-done`,
    { body: ['type', 'job_done', 'comment'], required: ['type', 'job_done'] },
    (context) => {
      const { me, body } = context;
      const booking = ownBooking(context);
      expect(booking, Status.started);
      if (!Number(body.job_done) && !body.comment) {
        throw rejection(['A message that was not conveyed needs a comment.']);
      }
      if (Number(body.job_done)) end(api, booking, {}, me);
      else {
        setStatus(booking, 'not_carried_out_customer', { session_comment: body.comment });
        update(api, booking, me);
      }
      return shown(context, booking);
    },
  );

  // The customer did not need the interpreter, or did not call.
  api.on('POST', `${path}/invalidate`, { query: ['locale'] }, (context) => {
    const booking = ownBooking(context);
    expect(booking, Status.started, Status.completed);
    setStatus(booking, 'not_carried_out_customer');
    update(api, booking, context.me);
    return shown(context, booking);
  });
  // The interpreter did not answer or did not come.
  api.on('POST', `${path}/no-show`, { query: ['locale'] }, (context) => {
    const booking = ownBooking(context);
    expect(booking, Status.started);
    const interpreter = personOf(api, booking.translator_id);
    setStatus(booking, 'not_carried_out_interpreter');
    if (interpreter) {
      notify(api, interpreter, booking, {
        event: 'booking.updated',
        notification: 'booking.not-pickup-warning',
      });
    }
    return shown(context, booking);
  });
  api.on(
    'POST',
    '/api/v3/core/booking/:id/translator/late',
    { body: ['is_late', 'delay_time', 'translator_id'], required: ['is_late', 'delay_time'] },
    (context) => {
      const booking = ownBooking(context);
      expect(booking, Status.assigned, Status.started);
      notify(api, personOf(api, booking.customer_id)!, booking, {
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
