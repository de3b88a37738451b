/*
 * Keeps three lists for the calling user: days off, weekly schedules and temporary places, with
 * GET, POST, PUT and DELETE routes for them. New records get the caller's id as translator_id or
 * user_id, and reads filter by that id. Changes and deletions first go through own, which finds a
 * record by its id and its owner together. The state lies in the arrays of call.data, and the
 * handlers change it in place.
 */
import { Refusal } from '../contract.ts';
import { type Loose, nextId } from '../data.ts';
import { type Call, type Desk, ok } from '../desk.ts';
import { page, sorted } from '../paging.ts';

/**
 * A record of somebody else gets the same 404 as an unknown id. The result is the stored object
 * itself, so the PUT handlers change the list by assigning to it.
 */
function own(list: Loose[], { me, params }: Call): Loose {
  const found = list.find(
    (each) => each.id === Number(params.id) && [each.translator_id, each.user_id].includes(me.id),
  );
  if (!found) throw new Refusal(404, 'Not found');
  return found;
}

/**
 * The record must be the very object held in the list, as own returns it: for a copy indexOf gives
 * -1, and splice would then drop the last entry.
 */
const remove = (list: Loose[], record: Loose) => list.splice(list.indexOf(record), 1);

/** When and where an interpreter works: days off, weekly schedules, other places for a while. */
export function calendar(desk: Desk) {
  const away = '/api/v3/core/translator-unavailable-times';
  const period = [
    'id',
    'translator_id',
    'address',
    'unavailable_from',
    'unavailable_until',
    'description',
    'booking_types',
  ];
  // Booking types become numbered objects, so two types get the ids 1 and 2. A body without
  // booking_types gives an empty list, which on PUT replaces the earlier types.
  const readPeriod = ({ body, me }: Call) => {
    const { booking_types = [], ...fields } = body;
    return {
      ...fields,
      translator_id: me.id,
      translator_unavailable_booking_types: booking_types.map(
        (booking_type: string, index: number) => ({ id: index + 1, booking_type }),
      ),
    };
  };
  desk.on(
    'GET',
    away,
    {
      query: ['all'],
      filter: ['translator_id'],
      sort: ['id'],
      include: ['translator_unavailable_booking_types'],
    },
    ({ data, me, query }) => {
      const mine = data.unavailableTimes.filter((each) => each.translator_id === me.id);
      return ok({ translator_unavailable_times: page(sorted(mine, query), query).items });
    },
  );
  desk.on('POST', away, { body: period, required: ['unavailable_from'] }, (call) => {
    const id = nextId(call.data.unavailableTimes);
    call.data.unavailableTimes.push({ ...readPeriod(call), id });
    return ok({ id });
  });
  desk.on('PUT', `${away}/:id`, { body: period }, (call) => {
    const record = own(call.data.unavailableTimes, call);
    // The id goes last because the body may carry one of its own, which must not renumber the
    // record.
    return ok(Object.assign(record, readPeriod(call), { id: record.id }));
  });
  desk.on('DELETE', `${away}/:id`, {}, (call) => {
    remove(call.data.unavailableTimes, own(call.data.unavailableTimes, call));
    return ok({});
  });

  const weekly = '/api/v3/core/translator-weekly-schedules';
  const schedule = {
    query: ['formatter'],
    body: ['translatorSchedule', 'start_date', 'end_date'],
    required: ['translatorSchedule', 'start_date', 'end_date'],
  };
  desk.on('GET', weekly, { query: ['formatter'], include: ['days'] }, ({ data, me }) =>
    ok({
      translator_weekly_schedules: data.schedules.filter((each) => each.translator_id === me.id),
    }),
  );
  desk.on('POST', weekly, schedule, ({ data, me, body }) => {
    const record = { ...body, id: nextId(data.schedules), translator_id: me.id };
    data.schedules.push(record);
    return ok(record);
  });
  desk.on('PUT', `${weekly}/:id`, schedule, (call) =>
    ok(Object.assign(own(call.data.schedules, call), call.body)),
  );
  desk.on('DELETE', `${weekly}/:id`, {}, (call) => {
    remove(call.data.schedules, own(call.data.schedules, call));
    return ok({});
  });

  const places = '/api/v3/temp-locations';
  desk.on('GET', places, {}, ({ data, me }) =>
    ok(data.places.filter((each) => each.user_id === me.id)),
  );
  desk.on('POST', places, { body: 'any' }, ({ data, me, body }) => {
    // This body may hold any field, so id and user_id follow the spread and win over whatever was
    // sent.
    const record = { ...body, id: nextId(data.places), user_id: me.id };
    data.places.push(record);
    return ok(record);
  });
  desk.on('PUT', `${places}/:id`, { body: ['id', 'data'], required: ['data'] }, (call) => {
    const record = own(call.data.places, call);
    return ok(Object.assign(record, call.body.data, { id: record.id, user_id: call.me.id }));
  });
  desk.on('DELETE', `${places}/:id`, {}, (call) => {
    remove(call.data.places, own(call.data.places, call));
    return ok({});
  });
}
