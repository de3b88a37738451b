import { app } from '@/core/testing/app';
import type { BookingPreference } from '../forms';
import {
  allTypes,
  api,
  appendDue,
  core,
  myBookingsInclude,
  server,
  setSwitches,
  signInAs,
} from './testing/stubServer';

type Operation = 'myBooking' | 'history';

/** Sends a request whose response doesn't matter, and returns its path. */
const pathOf = async (operation: Operation, options?: object) => {
  await api[operation](options).catch(() => {});
  return server.requests().at(-1)!.path;
};

/** Returns the part of a request's query that depends on the user's filter. */
const filterOf = async (operation: Operation, options?: object) =>
  /&include=[\w,]+(.*?)(&page=1.*)?$/.exec(await pathOf(operation, options))![1];

const withoutFilter = `&filter[type]=${allTypes}&filter[is_immediate]=0`;
const own = '&filter[customer_id]=7';

test('requests the booking fields and statuses that each role needs', async () => {
  expect(await pathOf('myBooking')).toBe(
    `${core}/bookings?sort=due${appendDue}&include=${myBookingsInclude}${withoutFilter}&page=1&filter[status_id]=2,3,15,23,24&per_page=50`,
  );
  signInAs('customer');
  setSwitches('true');
  expect(await pathOf('myBooking', { page: 2 })).toBe(
    `${core}/bookings?sort=due${appendDue},24_hour_email_setting&include=${myBookingsInclude},direct_salary${withoutFilter}${own}&page=2&filter[status_id]=1,2,3,11,14,15,23,24&per_page=50`,
  );
});

const isDepartmentBooking = true;

// oxfmt-ignore
test.each<[string, Partial<BookingPreference> | null, object | undefined, string, string]>([
  ['none', null, undefined, `${withoutFilter}${own}`, own],
  ['none, for the department', null, { isDepartmentBooking }, withoutFilter, ''],
  ['some customers', {}, undefined, `&filter[customer_id]=11,12&filter[type]=${allTypes}`, own],
  ['all customers', { customers: [{ value: 11 }, { value: 99 }, { value: 12 }] }, undefined, `&filter[type]=${allTypes}`, own],
  ['a blank number', { customers: [], bookingNumber: ' ' }, undefined, `&filter[type]=${allTypes}`, own],
  ['a typed number', { customers: [], bookingNumber: '5&x=1' }, { isDepartmentBooking }, `&filter[id]=5%26x%3D1&filter[type]=${allTypes}`, '&filter[id]=5%26x%3D1'],
  ['languages and types', { language: [{ id: 3 }, { id: 4 }], bookingTypes: ['phone', 'convey'] }, { isDepartmentBooking }, '&filter[from_language_id]=3,4&filter[type]=phone,convey', '&filter[from_language_id]=3,4&filter[type]=phone,convey'],
])('requests the bookings of a customer with this filter: %s', async (_case, chosen, options, mine, past) => {
  const preference = {
    customers: [{ value: 11 }, { value: 12 }],
    bookingNumber: null,
    language: [],
    bookingTypes: [],
  };
  signInAs('customer', chosen && { ...preference, ...chosen });
  expect(await filterOf('myBooking', options)).toBe(mine);
  expect(await filterOf('history', options)).toBe(past);
});

describe('with a page of bookings', () => {
  const planned = {
    id: 2,
    is_immediate: false,
    status_id: 15,
    status: { code: 'planned', name: 'Planned' },
  };
  const shownAsAssigned = { ...planned, status: { code: 'assigned', name: 'Assigned' } };
  const immediate = { id: 1, is_immediate: true };
  const corrupt = [null, { id: 4 }];
  const meta = { pagination: { total: 1, current_page: 1 } };

  const load = async (operation: Operation, options?: object, pageInfo: unknown = meta) => {
    const path = await pathOf(operation, options);
    const bookings = [planned, immediate, ...corrupt];
    server.on(`GET ${path}`, { body: { data: { bookings }, meta: pageInfo } });
    return api[operation](options);
  };

  test('appends a page of upcoming bookings without duplicates or corrupt records', async () => {
    const loaded = { id: 3, is_immediate: false };
    // The planned booking moved from the first to the second page, because another one was added.
    app.state.bookings = { myBookings: { emergency: [], normal: [loaded, planned] } };
    const first = { emergency: [immediate], normal: [shownAsAssigned], meta };
    expect(await load('myBooking')).toEqual(first);
    expect(await load('myBooking', { page: 2 })).toEqual({
      ...first,
      normal: [loaded, shownAsAssigned],
    });
  });

  test('appends the next page to the loaded past bookings', async () => {
    app.state.bookings = { historyBookings: { data: { bookings: [{ id: 3 }] } } };
    const ids = async (options?: object) =>
      (await load('history', options)).data.bookings.map(({ id }: { id: number }) => id);
    expect(await ids()).toEqual([2, 1, 4]);
    expect(await ids({ page: 1 })).toEqual([3, 2, 1, 4]);
  });

  // PHP sends an empty record as an empty list.
  test.each([
    ['an empty list instead', []],
    ['`null` instead', { pagination: null }],
  ])('returns no page information when the response has %s', async (_what, pageInfo) => {
    for (const operation of ['myBooking', 'history'] as const)
      expect((await load(operation, undefined, pageInfo)).meta).toBeUndefined();
  });
});
