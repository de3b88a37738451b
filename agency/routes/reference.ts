/*
 * Registers the lookup routes behind pickers, plus the texts for changed bookings. Most answers
 * are filtered straight from the seeded reference lists, while people come from the live data and
 * are told apart by whether they carry `translator_data` or `customer_data`. Nothing here writes,
 * so the routes can be called in any order.
 */
import { Refusal } from '../contract.ts';
import { type Desk, ok } from '../desk.ts';
import {
  customerTypes,
  departments,
  languages,
  municipalities,
  trainings,
  translatorLevels,
} from '../seed/reference.ts';
import { TENANT_ID } from '../settings.ts';
import { showContact } from '../showPeople.ts';

/**
 * Builds a predicate for `filter` that ignores case. A missing or empty text matches everybody,
 * because every string includes the empty one, so a picker without input gets the full list.
 */
const named = (text = '') => {
  const wanted = text.toLowerCase();
  return ({ name }: { name: string }) => name.toLowerCase().includes(wanted);
};

/** Lists that pickers offer, and people found by name. */
export function reference(desk: Desk) {
  const open = { who: 'anybody', query: ['all'] } as const;

  desk.on('GET', '/api/v3/languages-app/:tenant/languages', open, ({ params }) => {
    // The path parameter must be exactly `TENANT_ID`; other tenants get a 404 instead of an empty
    // list.
    if (params.tenant !== TENANT_ID) throw new Refusal(404, 'Unknown tenant');
    return ok({ languages: languages.filter((each) => each.active) });
  });

  desk.on('GET', '/api/v3/core/customer-types', { query: ['all'], who: 'app' }, () =>
    ok({ customer_types: customerTypes }),
  );
  desk.on('GET', '/api/v3/core/municipalities', { query: ['all'] }, () => ok({ municipalities }));
  desk.on(
    'GET',
    '/api/v3/core/trainings',
    { query: ['all'], fields: ['trainings'], sort: ['name'], filter: ['enabled'] },
    () =>
      ok({
        trainings: trainings
          .filter((each) => each.enabled)
          .map(({ id, name }) => ({ id, name }))
          .toSorted((a, b) => a.name.localeCompare(b.name)),
      }),
  );
  // Query values arrive as text, so the test is against the string 'true'. With any other value,
  // or none, the hidden levels are listed too.
  desk.on('GET', '/api/v3/core/translator-levels', { filter: ['visible'] }, ({ query }) =>
    ok({
      translator_levels: translatorLevels.filter(
        (each) => query.filter.visible !== 'true' || each.visible,
      ),
    }),
  );

  desk.on(
    'GET',
    '/api/v3/core/translators',
    { query: ['all'], filter: ['name'] },
    ({ data, query }) =>
      ok({
        translators: data.people
          .filter((each) => each.translator_data)
          .filter(named(query.filter.name))
          .map(showContact),
      }),
  );
  desk.on(
    'GET',
    '/api/v3/core/translators-all',
    { query: ['all'], fields: ['users'], filter: ['id'] },
    ({ data, query }) => {
      // '201,202' becomes [201, 202]. Without a filter the empty text turns into [0], so the
      // answer is not the full list but whoever has id 0.
      const ids = (query.filter.id ?? '').split(',').map(Number);
      const found = data.people.filter((each) => each.translator_data && ids.includes(each.id));
      return ok({ translators: found.map(({ id, name }) => ({ id, name })) });
    },
  );
  desk.on(
    'GET',
    '/api/v3/core/customers',
    { query: ['all'], filter: ['name'] },
    ({ data, query }) =>
      ok({
        customers: data.people
          .filter((each) => each.customer_data)
          .filter(named(query.filter.name))
          .map(showContact),
      }),
  );

  // Compares ids as text because the path parameter is text. The inner `id` is renamed to `person`
  // so that it does not hide the department id being searched for.
  const colleagues = (id: string) =>
    desk.data.people
      .filter((each) => String(each.customer_data?.department_id) === id)
      .map(({ id: person, name, email }) => ({ id: person, name, email }));
  desk.on('GET', '/api/v3/core/departments/:id', { include: ['customers'] }, ({ params }) => {
    const department = departments.find((each) => each.id === Number(params.id));
    if (!department) throw new Refusal(404, 'Unknown department');
    return ok({ department: { ...department, customers: colleagues(params.id) } });
  });
  // Unlike the route above, this one does not look the department up: an unknown id gives an empty
  // list, not a 404.
  desk.on('GET', '/api/v3/core/departments/:id/customers', {}, ({ params }) =>
    ok(colleagues(params.id)),
  );

  // Returned as a bare object without `ok`. The placeholders such as {booking_id} go out unfilled,
  // so both languages must keep the same names in braces.
  desk.on('GET', '/verbiage/api/v3/generate', { who: 'anybody' }, () => ({
    en: {
      customer_changed_title: 'Booking #{booking_id} has changed',
      customer_changed_message: 'The customer has changed the booking: {address} {type}',
      customer_changed_too_much_message:
        'The customer has changed the booking, which is no longer yours',
    },
    se: {
      customer_changed_title: 'Bokning #{booking_id} har ändrats',
      customer_changed_message: 'Kunden har ändrat bokningen: {address} {type}',
      customer_changed_too_much_message: 'Kunden har ändrat bokningen, som inte längre är din',
    },
  }));
}
