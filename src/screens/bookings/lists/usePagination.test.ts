import { act, renderHook } from '@testing-library/react-native';
import type { Booking } from '@/store/bookings/records';
import { usePagination } from './usePagination';

const load = jest.fn();
const bookings = (...ids: number[]) => ids.map((id) => ({ id }) as Booking);
/** For the last page, pass an empty list as `links`, like the server. */
const page = (current_page: number, links: object = { next: 'more' }) => ({
  pagination: { total: 6, total_pages: 3, current_page, links: links as never[] },
});
const response = (rows: Booking[], meta?: ReturnType<typeof page>) => ({ rows, meta });

const open = async (...firstResponse: Parameters<typeof response>) => {
  const hook = await renderHook(
    ({ rows, meta }: ReturnType<typeof response>) => usePagination(rows, meta, load),
    { initialProps: response(...firstResponse) },
  );
  return {
    ids: () => hook.result.current.rows.map(({ id }) => id).join(' '),
    call: (method: 'loadNext' | 'refresh') => act(() => hook.result.current[method]?.()),
    receive: (...nextResponse: Parameters<typeof response>) =>
      hook.rerender(response(...nextResponse)),
  };
};

beforeEach(() => jest.clearAllMocks());

test('keeps the later pages of a list visible while its first page reloads', async () => {
  const list = await open(bookings(1, 2, 3), page(1));
  await list.call('loadNext');
  await list.receive(bookings(1, 2, 3, 4, 5), page(2));
  expect(load.mock.calls).toEqual([[2]]);

  // Booking 2 was cancelled: the first page reloads, then the second one.
  await list.receive(bookings(1, 3, 4), page(1));
  expect(list.ids()).toBe('1 3 4 5');
  expect(load.mock.calls).toEqual([[2], [2]]);
  await list.receive(bookings(1, 3, 4, 5, 6), page(2, []));
  expect(list.ids()).toBe('1 3 4 5 6');
  expect(load).toHaveBeenCalledTimes(2);
});

test('reloads only the first page of a list when the user refreshes it', async () => {
  const list = await open(bookings(1, 2), page(1));
  await list.call('loadNext');
  await list.receive(bookings(1, 2, 3, 4), page(2));
  await list.call('refresh');
  await list.receive(bookings(1, 2), page(1));
  expect(list.ids()).toBe('1 2');
  expect(load.mock.calls).toEqual([[2], []]);
});

test.each([
  ['before the first response', undefined],
  ['after the last page', page(1, [])],
])("doesn't load another page of a list %s", async (_, meta) => {
  const list = await open([], meta);
  await list.call('loadNext');
  expect(load).not.toHaveBeenCalled();
});
