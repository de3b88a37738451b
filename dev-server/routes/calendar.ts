/*
 * Manages three kinds of personal records: periods when an interpreter is unavailable, weekly
 * schedules and temporary addresses. Each kind has routes to list, add, change and delete, which
 * work directly on the arrays in `data`. Changes and deletions find their record through one
 * shared lookup that considers only the records of the person signed in, and new records take
 * their owner from that person.
 */
import { type Api, ok, type RequestContext } from '../api.ts';
import type { UntypedRecord } from '../data.ts';
import { getById, nextId, remove } from '../lists.ts';
import { paginate, sortByQuery } from '../paging.ts';

/**
 * Narrows the list to the person's own records before searching by id, so a record of someone else
 * is treated like one that doesn't exist. Temporary addresses name their owner in `user_id`, the
 * other records in `translator_id`, and checking both lets one function serve all three.
 */
const findOwnRecord = (list: UntypedRecord[], { me, params }: RequestContext) =>
  getById(
    list.filter((each) => [each.translator_id, each.user_id].includes(me.id)),
    Number(params.id),
    'record',
  );

function addUnavailableTimeRoutes(api: Api) {
  const path = '/api/v3/core/translator-unavailable-times';
  const body = [
    'id',
    'translator_id',
    'address',
    'unavailable_from',
    'unavailable_until',
    'description',
    'booking_types',
  ];
  // The owner is set after the fields from the body, so a `translator_id` sent along has no
  // effect. Booking types arrive as plain strings and become rows numbered from 1: the second of
  // two gets id 2. If they are left out, the list is empty, so an update without them clears the
  // earlier ones.
  const readPeriod = ({ body: { booking_types = [], ...fields }, me }: RequestContext) => ({
    ...fields,
    translator_id: me.id,
    translator_unavailable_booking_types: booking_types.map(
      (booking_type: string, index: number) => ({ id: index + 1, booking_type }),
    ),
  });

  api.on(
    'GET',
    path,
    {
      query: ['all'],
      filter: ['translator_id'],
      sort: ['id'],
      include: ['translator_unavailable_booking_types'],
    },
    ({ data, me, query }) => {
      const periods = data.unavailableTimes.filter((each) => each.translator_id === me.id);
      const { items } = paginate(sortByQuery(periods, query), query);
      return ok({ translator_unavailable_times: items });
    },
  );
  api.on('POST', path, { body, required: ['unavailable_from'] }, (context) => {
    const id = nextId(context.data.unavailableTimes);
    // The id comes last because the body may contain one, which must not replace the new number.
    context.data.unavailableTimes.push({ ...readPeriod(context), id });
    return ok({ id });
  });
  api.on('PUT', `${path}/:id`, { body }, (context) => {
    const period = findOwnRecord(context.data.unavailableTimes, context);
    // Restores the id after the fields from the body. The arguments are evaluated before anything
    // is assigned, so `period.id` is still the stored one. Fields that the body leaves out keep
    // their values, except for the booking types.
    return ok(Object.assign(period, readPeriod(context), { id: period.id }));
  });
  api.on('DELETE', `${path}/:id`, {}, (context) => {
    const { unavailableTimes } = context.data;
    // The lookup filters a copy of the list, but the records in it are the same objects, so the
    // one found can be removed from the original.
    remove(unavailableTimes, findOwnRecord(unavailableTimes, context));
    return ok({});
  });
}

function addWeeklyScheduleRoutes(api: Api) {
  const path = '/api/v3/core/translator-weekly-schedules';
  const fields = ['translatorSchedule', 'start_date', 'end_date'];
  // Adding and changing share this schema, so an update must send all three fields, even those
  // that stay the same.
  const schema = { query: ['formatter'], body: fields, required: fields };

  api.on('GET', path, { query: ['formatter'], include: ['days'] }, ({ data, me }) =>
    ok({
      translator_weekly_schedules: data.schedules.filter((each) => each.translator_id === me.id),
    }),
  );
  api.on('POST', path, schema, ({ data, me, body }) => {
    const schedule = { ...body, id: nextId(data.schedules), translator_id: me.id };
    data.schedules.push(schedule);
    return ok(schedule);
  });
  api.on('PUT', `${path}/:id`, schema, (context) =>
    ok(Object.assign(findOwnRecord(context.data.schedules, context), context.body)),
  );
  api.on('DELETE', `${path}/:id`, {}, (context) => {
    const { schedules } = context.data;
    remove(schedules, findOwnRecord(schedules, context));
    return ok({});
  });
}

function addTemporaryAddressRoutes(api: Api) {
  const path = '/api/v3/temp-locations';

  api.on('GET', path, {}, ({ data, me }) =>
    ok(data.places.filter((each) => each.user_id === me.id)),
  );
  api.on('POST', path, { body: 'any' }, ({ data, me, body }) => {
    // The body may contain anything, so the id and the owner are set after it.
    const place = { ...body, id: nextId(data.places), user_id: me.id };
    data.places.push(place);
    return ok(place);
  });
  api.on('PUT', `${path}/:id`, { body: ['id', 'data'], required: ['data'] }, (context) => {
    const place = findOwnRecord(context.data.places, context);
    // Unlike when adding, the new values are nested under `data`. The id and the owner again come
    // last, so those values can't move the record to another person.
    return ok(Object.assign(place, context.body.data, { id: place.id, user_id: context.me.id }));
  });
  api.on('DELETE', `${path}/:id`, {}, (context) => {
    const { places } = context.data;
    remove(places, findOwnRecord(places, context));
    return ok({});
  });
}

export function addCalendarRoutes(api: Api) {
  addUnavailableTimeRoutes(api);
  addWeeklyScheduleRoutes(api);
  addTemporaryAddressRoutes(api);
}
