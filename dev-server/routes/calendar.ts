import { HttpError } from '../errors.ts';
import { type UntypedRecord, nextId } from '../data.ts';
import { type RequestContext, type Api, ok } from '../api.ts';
import { paginate, sortByQuery } from '../paging.ts';

function findOwn(list: UntypedRecord[], { me, params }: RequestContext): UntypedRecord {
  const found = list.find(
    (each) => each.id === Number(params.id) && [each.translator_id, each.user_id].includes(me.id),
  );
  if (!found) throw new HttpError(404, 'Not found');
  return found;
}

const remove = (list: UntypedRecord[], record: UntypedRecord) =>
  list.splice(list.indexOf(record), 1);

/** Unavailable times, weekly schedules and temporary addresses of interpreters. */
export function addCalendarRoutes(api: Api) {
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
  const readPeriod = ({ body, me }: RequestContext) => {
    const { booking_types = [], ...fields } = body;
    return {
      ...fields,
      translator_id: me.id,
      translator_unavailable_booking_types: booking_types.map(
        (booking_type: string, index: number) => ({ id: index + 1, booking_type }),
      ),
    };
  };
  api.on(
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
      return ok({ translator_unavailable_times: paginate(sortByQuery(mine, query), query).items });
    },
  );
  api.on('POST', away, { body: period, required: ['unavailable_from'] }, (context) => {
    const id = nextId(context.data.unavailableTimes);
    context.data.unavailableTimes.push({ ...readPeriod(context), id });
    return ok({ id });
  });
  api.on('PUT', `${away}/:id`, { body: period }, (context) => {
    const record = findOwn(context.data.unavailableTimes, context);
    return ok(Object.assign(record, readPeriod(context), { id: record.id }));
  });
  api.on('DELETE', `${away}/:id`, {}, (context) => {
    remove(context.data.unavailableTimes, findOwn(context.data.unavailableTimes, context));
    return ok({});
  });

  const weekly = '/api/v3/core/translator-weekly-schedules';
  const schedule = {
    query: ['formatter'],
    body: ['translatorSchedule', 'start_date', 'end_date'],
    required: ['translatorSchedule', 'start_date', 'end_date'],
  };
  api.on('GET', weekly, { query: ['formatter'], include: ['days'] }, ({ data, me }) =>
    ok({
      translator_weekly_schedules: data.schedules.filter((each) => each.translator_id === me.id),
    }),
  );
  api.on('POST', weekly, schedule, ({ data, me, body }) => {
    const record = { ...body, id: nextId(data.schedules), translator_id: me.id };
    data.schedules.push(record);
    return ok(record);
  });
  api.on('PUT', `${weekly}/:id`, schedule, (context) =>
    ok(Object.assign(findOwn(context.data.schedules, context), context.body)),
  );
  api.on('DELETE', `${weekly}/:id`, {}, (context) => {
    remove(context.data.schedules, findOwn(context.data.schedules, context));
    return ok({});
  });

  const places = '/api/v3/temp-locations';
  api.on('GET', places, {}, ({ data, me }) =>
    ok(data.places.filter((each) => each.user_id === me.id)),
  );
  api.on('POST', places, { body: 'any' }, ({ data, me, body }) => {
    const record = { ...body, id: nextId(data.places), user_id: me.id };
    data.places.push(record);
    return ok(record);
  });
  api.on('PUT', `${places}/:id`, { body: ['id', 'data'], required: ['data'] }, (context) => {
    const record = findOwn(context.data.places, context);
    return ok(Object.assign(record, context.body.data, { id: record.id, user_id: context.me.id }));
  });
  api.on('DELETE', `${places}/:id`, {}, (context) => {
    remove(context.data.places, findOwn(context.data.places, context));
    return ok({});
  });
}
