import { stamp } from '../clock.ts';
import { reasons, Refusal } from '../contract.ts';
import { nextId } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { become, end, partiesOf, personOf, start, update } from '../life.ts';
import { refuse } from '../refusals.ts';
import { type Booking, Status } from '../seed/booking.ts';
import { showBooking } from '../show.ts';
import { tell } from '../tell.ts';
import { concerns, findBooking } from './bookings.ts';

/** The booking, for those who take part in it. */
export function ownBooking(call: Call): Booking {
  const booking = findBooking(call);
  if (!concerns(booking, call.me, call.data)) throw new Refusal(403, 'Not your booking');
  return booking;
}

function expect(booking: Booking, ...statuses: number[]) {
  if (!statuses.includes(booking.status_id)) throw refuse('wrong_status');
}

/** An interpreter corrects the time of a session once, and so does a customer. */
function correct(desk: Desk, { me, body }: Call, booking: Booking) {
  const isInterpreter = Boolean(me.translator_data);
  if (isInterpreter && booking.translator_reported_session_time) {
    throw reasons(['translator_did_report_session_time'], ['translator_did_report_session_time']);
  }
  Object.assign(booking, {
    session_time: body.session_time,
    break_minutes: body.break_minutes ?? booking.break_minutes,
    session_comment: body.session_comment_translator || body.session_comment || null,
    session_time_report_counter: booking.session_time_report_counter + 1,
  });
  if (isInterpreter) booking.translator_reported_session_time = 1;
  update(desk, booking, me);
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
      if (!/^\d\d:\d\d:\d\d$/.test(body.session_time)) {
        throw new Refusal(422, '"session_time" is no "HH:mm:ss"');
      }
      if (booking.status_id === Status.completed) correct(desk, call, booking);
      else {
        const { session_time, break_minutes } = body;
        end(desk, booking, { session_time, break_minutes: break_minutes ?? 0 }, me);
      }
      return shown(call, booking);
    },
  );
  desk.on('POST', `${path}/confirm-session-time`, {}, (call) => {
    const booking = ownBooking(call);
    expect(booking, Status.completed);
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

  const travel = '/api/v3/travel-time/travel-calculation';
  const journey = {
    body: [
      'id',
      'by_user_id',
      'entity_id',
      'entity_type',
      'travel_distance',
      'travel_time',
      'comment',
      'traveled_by',
      'manual',
      'created_via',
    ],
    required: ['by_user_id', 'entity_id', 'entity_type', 'travel_time', 'traveled_by'],
  };
  const read = ({ body }: Call) => ({
    traveled_by: body.traveled_by,
    travel_time: Number(body.travel_time),
    travel_distance: Number(body.travel_distance ?? 0),
    comment: body.comment ?? '',
  });
  const travelled = (call: Call) => {
    const booking = ownBooking({ ...call, params: { id: call.body.entity_id } });
    if (call.body.by_user_id !== call.me.id) throw new Refusal(403, 'Not your journey');
    if (!booking.pays_travel) throw reasons(['The journey to this booking is not paid.']);
    return booking;
  };
  desk.on('POST', travel, journey, (call) => {
    const booking = travelled(call);
    if (booking.travel_time) throw reasons(['The journey has been reported already.']);
    const id = nextId(call.data.bookings.flatMap((each) => each.travel_time ?? []));
    booking.travel_time = { id, ...read(call), travel_time_update_counter: 1 };
    return ok({ travel_time: booking.travel_time });
  });
  desk.on('PUT', `${travel}/:id`, journey, (call) => {
    const { travel_time } = travelled(call);
    if (travel_time?.id !== Number(call.params.id)) throw new Refusal(404, 'Unknown journey');
    if (travel_time.travel_time_update_counter > 2) {
      throw reasons(['The journey has been changed twice. Please call us.']);
    }
    travel_time.travel_time_update_counter += 1;
    return ok({ travel_time: Object.assign(travel_time, read(call)) });
  });

  desk.on(
    'POST',
    `${path}/prefill-salary-items`,
    {
      body: ['bookingId', 'type', 'name', 'description', 'price', 'quantity', 'unit'],
      required: ['type', 'quantity'],
    },
    (call) => {
      const booking = ownBooking(call);
      const { bookingId: _id, ...item } = call.body;
      booking.salary_items = booking.salary_items
        .filter((each) => each.type !== item.type)
        .concat({ ...item, reported_at: stamp(new Date()) });
      return ok({});
    },
  );
}
