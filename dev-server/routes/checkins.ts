/*
 * Records where interpreters were at their bookings and lets them list and delete these positions.
 * Each route compares the interpreter id in the path with the person signed in before it reads or
 * changes a check-in.
 */
import { type RequestContext, type Api, ok } from '../api.ts';
import { formatDateTime } from '../clock.ts';
import { HttpError } from '../errors.ts';
import { getById, nextId, remove } from '../lists.ts';
import { findBooking } from './bookings.ts';

/** Reads the interpreter id from the path. It isn't the user id: interpreters have both. */
function readInterpreterId({ me, params }: RequestContext): number {
  const id = Number(params.translator);
  // Also refuses people without `translator_data`, and ids that aren't numbers, since NaN equals
  // nothing.
  if (me.translator_data?.id !== id) throw new HttpError(403, `You are not interpreter ${id}`);
  return id;
}

/**
 * Check-ins store the interpreter id, not the user id, so `me.id` would be the wrong value to
 * compare with.
 */
function findOwnCheckins(context: RequestContext) {
  const id = readInterpreterId(context);
  return context.data.checkins.filter((each) => each.translator_id === id);
}

/** Check-ins: interpreters send their position at the start of a booking on site. */
export function addCheckinRoutes(api: Api) {
  api.on(
    'POST',
    '/api/v3/core/bookings/:id/translators/:translator/coordinates',
    { body: ['booking_id', 'coordinates'], required: ['coordinates'] },
    (context) => {
      const { checkins } = context.data;
      const { coordinates } = context.body;
      const translator_id = readInterpreterId(context);
      const booking_id = findBooking(context).id;
      // Takes two decimal numbers with an optional minus, joined by a comma without spaces:
      // '12.5,-7' passes, '12.5, -7' and '12.5' don't.
      if (!/^-?\d+(\.\d+)?,-?\d+(\.\d+)?$/.test(coordinates)) {
        throw new HttpError(422, 'The coordinates are not "latitude,longitude"');
      }
      const created_at = formatDateTime(new Date());
      const location = { id: nextId(checkins), translator_id, booking_id, coordinates, created_at };
      // Adding at the front keeps the newest check-in first, and the list route returns them in
      // this order.
      checkins.unshift(location);
      return ok({ location });
    },
  );
  api.on('GET', '/api/v3/core/translator_locations/:translator', {}, (context) => {
    return ok({ locations: findOwnCheckins(context) });
  });
  api.on('DELETE', '/api/v3/core/translator_locations/:translator/:location', {}, (context) => {
    const id = Number(context.params.location);
    // Searches only the person's own check-ins, then removes the one found from the full list.
    remove(context.data.checkins, getById(findOwnCheckins(context), id, 'check-in'));
    return ok({});
  });
}
