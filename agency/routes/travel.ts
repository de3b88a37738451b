/*
 * Records an interpreter's journey on the booking it belongs to, and keeps salary items there as
 * well. A journey is posted once and then changed by PUT, and both go through `travelled`, which
 * checks the booking, the traveller and the pay before anything is written.
 */
import { reasons, Refusal } from '../contract.ts';
import { nextId } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { ownBooking } from './bookings.ts';

/** How an interpreter got to a booking, and what of the journey fell into inconvenient hours. */
export function travel(desk: Desk) {
  const path = '/api/v3/travel-time/travel-calculation';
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
  // Form values may come as text, so '35' is stored as 35. A missing distance becomes 0 and a
  // missing comment an empty text.
  const read = ({ body }: Call) => ({
    traveled_by: body.traveled_by,
    travel_time: Number(body.travel_time),
    travel_distance: Number(body.travel_distance ?? 0),
    comment: body.comment ?? '',
  });
  const travelled = (call: Call) => {
    // `ownBooking` is handed the call with `entity_id` as its id, because on PUT the path id names
    // the journey, not the booking.
    const booking = ownBooking({ ...call, params: { id: call.body.entity_id } });
    if (call.body.by_user_id !== call.me.id) throw new Refusal(403, 'Not your journey');
    if (!booking.pays_travel) throw reasons(['The journey to this booking is not paid.']);
    return booking;
  };
  desk.on('POST', path, journey, (call) => {
    const booking = travelled(call);
    if (booking.travel_time) throw reasons(['The journey has been reported already.']);
    // Bookings without a journey drop out through the empty array, so the new id is worked out
    // from the journeys of all bookings together.
    const id = nextId(call.data.bookings.flatMap((each) => each.travel_time ?? []));
    booking.travel_time = { id, ...read(call), travel_time_update_counter: 1 };
    return ok({ travel_time: booking.travel_time });
  });
  desk.on('PUT', `${path}/:id`, journey, (call) => {
    const { travel_time } = travelled(call);
    // A booking without a journey also ends here, as undefined never equals a number.
    if (travel_time?.id !== Number(call.params.id)) throw new Refusal(404, 'Unknown journey');
    // A new journey starts at 1, and two changes take it to 2 and 3. At 3 the next change is
    // refused.
    if (travel_time.travel_time_update_counter > 2) {
      throw reasons(['The journey has been changed twice. Please call us.']);
    }
    travel_time.travel_time_update_counter += 1;
    return ok({ travel_time: Object.assign(travel_time, read(call)) });
  });

  desk.on(
    'POST',
    '/api/v3/core/bookings/:id/prefill-salary-items',
    {
      body: ['bookingId', 'type', 'name', 'description', 'price', 'quantity', 'unit'],
      required: ['type', 'quantity'],
    },
    (call) => {
      const booking = ownBooking(call);
      const { bookingId: _id, ...item } = call.body;
      booking.salary_items = booking.salary_items
        .filter((each) => each.type !== item.type)
        .concat(item);
      return ok({});
    },
  );
}
