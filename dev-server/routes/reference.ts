/*
 * Answers lookups in the seed lists and searches among the people. All routes are GET and none
 * changes anything. People are read from the data at each request, so those who have registered
 * meanwhile turn up too. Whether a person counts as interpreter or customer depends on which of
 * `translator_data` and `customer_data` is present.
 */
import { type Api, ok } from '../api.ts';
import { HttpError } from '../errors.ts';
import { getById } from '../lists.ts';
import {
  customerTypes,
  departments,
  languages,
  municipalities,
  trainings,
  translatorLevels,
} from '../seed/reference.ts';
import { serializeContact } from '../serializePeople.ts';
import { TENANT_ID } from '../settings.ts';

/**
 * Builds a predicate for `filter`, with the wanted text lowercased once. "an" finds both "Anna"
 * and "Johan". Without a text, it looks for an empty string, which every name includes, so a
 * search without a name lists everyone.
 */
const nameIncludes = (text = '') => {
  const wanted = text.toLowerCase();
  return ({ name }: { name: string }) => name.toLowerCase().includes(wanted);
};

/** The lists from which users choose, such as languages, and the search for people by name. */
export function addReferenceRoutes(api: Api) {
  const languagesSchema = { access: 'public', query: ['all'] } as const;
  api.on('GET', '/api/v3/languages-app/:tenant/languages', languagesSchema, ({ params }) => {
    if (params.tenant !== TENANT_ID) throw new HttpError(404, 'Unknown tenant');
    return ok({ languages: languages.filter((each) => each.active) });
  });

  api.on('GET', '/api/v3/core/customer-types', { query: ['all'], access: 'app' }, () =>
    ok({ customer_types: customerTypes }),
  );
  api.on('GET', '/api/v3/core/municipalities', { query: ['all'] }, () => ok({ municipalities }));
  // The answer is the same whatever the query says: the enabled trainings, ordered by name.
  // `toSorted` leaves the array it is called on alone.
  api.on(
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
  // Query values are text, hence the comparison with 'true'. Any other value, or none, returns the
  // hidden levels as well.
  api.on('GET', '/api/v3/core/translator-levels', { filter: ['visible'] }, ({ query }) =>
    ok({
      translator_levels: translatorLevels.filter(
        (each) => query.filter.visible !== 'true' || each.visible,
      ),
    }),
  );

  api.on(
    'GET',
    '/api/v3/core/translators',
    { query: ['all'], filter: ['name'] },
    ({ data, query }) =>
      ok({
        translators: data.people
          .filter((each) => each.translator_data)
          .filter(nameIncludes(query.filter.name))
          .map(serializeContact),
      }),
  );
  api.on(
    'GET',
    '/api/v3/core/translators-all',
    { query: ['all'], fields: ['users'], filter: ['id'] },
    ({ data, query }) => {
      // "4,9" becomes [4, 9]. Without the filter, the empty text becomes [0], not an empty list,
      // so only a person with id 0 could match.
      const ids = (query.filter.id ?? '').split(',').map(Number);
      // Ids of people who aren't interpreters are left out silently rather than refused.
      const found = data.people.filter((each) => each.translator_data && ids.includes(each.id));
      return ok({ translators: found.map(({ id, name }) => ({ id, name })) });
    },
  );
  api.on('GET', '/api/v3/core/customers', { query: ['all'], filter: ['name'] }, ({ data, query }) =>
    ok({
      customers: data.people
        .filter((each) => each.customer_data)
        .filter(nameIncludes(query.filter.name))
        .map(serializeContact),
    }),
  );

  // Compares ids as text, because the id comes straight from the path. For people without
  // `customer_data`, the left side is "undefined", which equals no numeric id.
  const colleagues = (id: string) =>
    api.data.people
      .filter((each) => String(each.customer_data?.department_id) === id)
      .map(({ id: person, name, email }) => ({ id: person, name, email }));
  api.on('GET', '/api/v3/core/departments/:id', { include: ['customers'] }, ({ params }) => {
    const department = getById(departments, Number(params.id), 'department');
    return ok({ department: { ...department, customers: colleagues(params.id) } });
  });
  // Doesn't look up the department itself, so an id that no customer has gives an empty list.
  api.on('GET', '/api/v3/core/departments/:id/customers', {}, ({ params }) =>
    ok(colleagues(params.id)),
  );

  // Placeholders such as {booking_id} are sent unfilled. Both languages have the same keys and
  // placeholders, so a change to one belongs in the other too. Swedish is under `se` here, not
  // `sv`.
  api.on('GET', '/verbiage/api/v3/generate', { access: 'public' }, () => ({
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
