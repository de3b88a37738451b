import { type RequestContext, type Api, ok } from '../api.ts';
import { HttpError, rejection } from '../errors.ts';
import { nextId } from '../lists.ts';
import { findOwnBooking } from './bookings.ts';

export function addTravelRoutes(api: Api) {
  const path = '/api/v3/travel-time/travel-calculation';
  const schema = {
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
  const readJourney = ({ body }: RequestContext) => ({
    traveled_by: body.traveled_by,
    travel_time: Number(body.travel_time),
    travel_distance: Number(body.travel_distance ?? 0),
    comment: body.comment ?? '',
  });
  const findPaidBooking = (context: RequestContext) => {
    const booking = findOwnBooking({ ...context, params: { id: context.body.entity_id } });
    if (context.body.by_user_id !== context.me.id) throw new HttpError(403, 'Not your journey');
    if (!booking.pays_travel) throw rejection(['The journey to this booking is not paid.']);
    return booking;
  };
  api.on('POST', path, schema, (context) => {
    const booking = findPaidBooking(context);
    if (booking.travel_time) throw rejection(['The journey has been reported already.']);
    const id = nextId(context.data.bookings.flatMap((each) => each.travel_time ?? []));
    booking.travel_time = { id, ...readJourney(context), travel_time_update_counter: 1 };
    return ok({ travel_time: booking.travel_time });
  });
  api.on('PUT', `${path}/:id`, schema, (context) => {
    const { travel_time } = findPaidBooking(context);
    if (travel_time?.id !== Number(context.params.id)) throw new HttpError(404, 'Unknown journey');
    if (travel_time.travel_time_update_counter > 2) {
      throw rejection(['The journey has been changed twice. Please call us.']);
    }
    travel_time.travel_time_update_counter += 1;
    return ok({ travel_time: Object.assign(travel_time, readJourney(context)) });
  });

  api.on(
    'POST',
    '/api/v3/core/bookings/:id/prefill-salary-items',
    {
      body: ['bookingId', 'type', 'name', 'description', 'price', 'quantity', 'unit'],
      required: ['type', 'quantity'],
    },
    (context) => {
      const booking = findOwnBooking(context);
      const { bookingId: _id, ...item } = context.body;
      booking.salary_items = booking.salary_items
        .filter((each) => each.type !== item.type)
        .concat(item);
      return ok({});
    },
  );
}
