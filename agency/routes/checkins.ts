/*
 * Records where an interpreter checked in for a booking, and lists or deletes those check-ins. The
 * handlers compare the interpreter in the path with the caller before they touch data.checkins,
 * the list they share.
 */
import { stamp } from '../clock.ts';
import { Refusal } from '../contract.ts';
import { nextId } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { findBooking } from './bookings.ts';

/** Check-ins go by the interpreter's own id, which is not the user's. */
function interpreter({ me, params }: Call): number {
  // A path value that is no number becomes NaN, which equals nothing, so it is refused like a
  // foreign id. Callers without translator_data fail here too.
  const id = Number(params.translator);
  if (me.translator_data?.id !== id) throw new Refusal(403, `You are not interpreter ${id}`);
  return id;
}

/** Where an interpreter was when a booking on site began. */
export function checkins(desk: Desk) {
  desk.on(
    'POST',
    '/api/v3/core/bookings/:id/translators/:translator/coordinates',
    { body: ['booking_id', 'coordinates'], required: ['coordinates'] },
    (call) => {
      const { data, body } = call;
      const location = {
        id: nextId(data.checkins),
        translator_id: interpreter(call),
        booking_id: findBooking(call).id,
        coordinates: body.coordinates,
        created_at: stamp(new Date()),
      };
      // Two plain decimals with a comma and no space are expected: "59.3,18.1" passes, "59.3,
      // 18.1" does not. The test stands before unshift, so a refused check-in leaves nothing in
      // the list.
      if (!/^-?\d+(\.\d+)?,-?\d+(\.\d+)?$/.test(body.coordinates)) {
        throw new Refusal(422, 'The coordinates are not "latitude,longitude"');
      }
      // Adding at the front keeps the newest check-in first, and the GET route returns them in
      // this order.
      data.checkins.unshift(location);
      return ok({ location });
    },
  );
  desk.on('GET', '/api/v3/core/translator_locations/:translator', {}, (call) => {
    const id = interpreter(call);
    return ok({ locations: call.data.checkins.filter((each) => each.translator_id === id) });
  });
  desk.on('DELETE', '/api/v3/core/translator_locations/:translator/:location', {}, (call) => {
    const { data, params } = call;
    const id = interpreter(call);
    const index = data.checkins.findIndex(
      (each) => each.id === Number(params.location) && each.translator_id === id,
    );
    if (index < 0) throw new Refusal(404, 'Unknown check-in');
    data.checkins.splice(index, 1);
    return ok({});
  });
}
