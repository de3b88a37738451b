import { act, renderHook } from '@testing-library/react-native';
import type { Booking } from '@/store/bookings/records';
import { usePagination } from './ListFrame';

const load = jest.fn();
const bookings = (...ids: number[]) => ids.map((id) => ({ id }) as Booking);
const page = (current_page: number, links: object = { next: 'more' }) => ({
  pagination: { total: 6, current_page, links: links as never[] },
});

const open = async (...first: Parameters<typeof answer>) => {
  const hook = await renderHook(
    ({ rows, meta }: ReturnType<typeof answer>) => usePagination(rows, meta, load),
    { initialProps: answer(...first) },
  );
  return {
    ids: () => hook.result.current.rows.map(({ id }) => id).join(' '),
    does: (what: 'next' | 'refresh') => act(() => hook.result.current[what]()),
    comes: (...given: Parameters<typeof answer>) => hook.rerender(answer(...given)),
  };
};
const answer = (rows: Booking[], meta?: ReturnType<typeof page>) => ({ rows, meta });

beforeEach(() => jest.clearAllMocks());

test('a reload leaves who reads a later page where they are', async () => {
  const list = await open(bookings(1, 2, 3), page(1));
  await list.does('next');
  await list.comes(bookings(1, 2, 3, 4, 5), page(2));
  expect(load.mock.calls).toEqual([[2]]);

  // Somebody cancelled the second one: the first page comes anew, and then those after it.
  await list.comes(bookings(1, 3, 4), page(1));
  expect(list.ids()).toBe('1 3 4 5');
  expect(load.mock.calls).toEqual([[2], [2]]);
  await list.comes(bookings(1, 3, 4, 5, 6), page(2, []));
  expect(list.ids()).toBe('1 3 4 5 6');
  expect(load).toHaveBeenCalledTimes(2);
});

test('who refreshes starts from the first page', async () => {
  const list = await open(bookings(1, 2), page(1));
  await list.does('next');
  await list.comes(bookings(1, 2, 3, 4), page(2));
  await list.does('refresh');
  await list.comes(bookings(1, 2), page(1));
  expect(list.ids()).toBe('1 2');
  expect(load.mock.calls).toEqual([[2], []]);
});

test.each([
  ['before the first answer', undefined],
  ['after the last page', page(1, [])],
])('%s there is no next page', async (_, meta) => {
  const list = await open([], meta);
  await list.does('next');
  expect(load).not.toHaveBeenCalled();
});
