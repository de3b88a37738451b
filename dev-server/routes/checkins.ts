import { HttpError } from '../errors.ts';
import { formatDateTime } from '../clock.ts';
import { nextId } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { findBooking } from './bookings.ts';

/**
 * Returns the interpreter id in the path, which isn't the user id. Throws an error if it belongs to
 * someone else.
 */
function readInterpreterId({ me, params }: RequestContext): number {
  const id = Number(params.translator);
  if (me.translator_data?.id !== id) throw new HttpError(403, `You are not interpreter ${id}`);
  return id;
}

/** Check-ins: interpreters send their position at the start of a booking on site. */
export function addCheckinRoutes(api: Api) {
  api.on(
    'POST',
    '/api/v3/core/bookings/:id/translators/:translator/coordinates',
    { body: ['booking_id', 'coordinates'], required: ['coordinates'] },
    (context) => {
      const { data, body } = context;
      const location = {
        id: nextId(data.checkins),
        translator_id: readInterpreterId(context),
        booking_id: findBooking(context).id,
        coordinates: body.coordinates,
        created_at: formatDateTime(new Date()),
      };
      if (!/^-?\d+(\.\d+)?,-?\d+(\.\d+)?$/.test(body.coordinates)) {
        throw new HttpError(422, 'The coordinates are not "latitude,longitude"');
      }
      data.checkins.unshift(location);
      return ok({ location });
    },
  );
  api.on('GET', '/api/v3/core/translator_locations/:translator', {}, (context) => {
    const id = readInterpreterId(context);
    return ok({ locations: context.data.checkins.filter((each) => each.translator_id === id) });
  });
  api.on('DELETE', '/api/v3/core/translator_locations/:translator/:location', {}, (context) => {
    const { data, params } = context;
    const id = readInterpreterId(context);
    const index = data.checkins.findIndex(
      (each) => each.id === Number(params.location) && each.translator_id === id,
    );
    if (index < 0) throw new HttpError(404, 'Unknown check-in');
    data.checkins.splice(index, 1);
    return ok({});
  });
}
