import { act, fireEvent, screen } from '@testing-library/react-native';
import { store } from '@/store';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import { RecordList } from './RecordList';

const drawn = jest.fn();
const onRefresh = jest.fn();
const onNextPage = jest.fn();
const renderItem = ({ id, title }: { id: number; title: string }) => {
  drawn(id);
  return <Text>{title}</Text>;
};
const given = { renderItem, onRefresh, onNextPage, isLoading: false, emptyText: 'No bookings' };
const records = () => [1, 2, 3].map((id) => ({ id, title: `Booking ${id}` }));
const list = () => screen.getByText('Booking 1').parent!.parent!;

beforeAll(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
beforeEach(() => jest.clearAllMocks());

test('a reload draws only the rows that say something new, and none of them twice', async () => {
  await render(<RecordList {...given} items={records()} />);
  expect(drawn.mock.calls).toEqual([[1], [2], [3]]);
  drawn.mockClear();

  const [first, , third] = records();
  const second = { id: 2, title: 'Booking 2, moved' };
  await screen.rerender(<RecordList {...given} items={[first, second, third, { ...first }]} />);
  expect(drawn.mock.calls).toEqual([[2]]);
  expect(screen.getAllByText(/Booking/)).toHaveLength(3);
  drawn.mockClear();

  // Their texts are looked up anew.
  for (const payload of ['sv', 'en'])
    await act(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));
  expect(drawn).toHaveBeenCalledTimes(6);
});

test('a record without a number stands among the others, and a missing one takes none along', async () => {
  const damaged = { title: 'Damaged' } as unknown as { id: number; title: string };
  await render(<RecordList {...given} items={[damaged, null!, ...records(), damaged]} />);
  expect(screen.getAllByText('Damaged')).toHaveLength(2);
});

test('a record that cannot be drawn leaves the others where they are, and is tried anew', async () => {
  jest.spyOn(console, 'error').mockReturnValue();
  const [first, second, third] = records();
  const broken = { id: 2, title: {} } as unknown as typeof second;
  await render(<RecordList {...given} items={[first, broken, third]} />);
  expect(screen.getAllByText(/^Booking/)).toHaveLength(2);
  screen.getByText(/^2: Something went wrong/);
  await screen.rerender(<RecordList {...given} items={[first, second, third]} />);
  expect(screen.getAllByText(/^Booking/)).toHaveLength(3);
});

test('a list that is on its way is not called empty, and a failed one says why', async () => {
  await render(<RecordList {...given} items={[]} isLoading />);
  screen.getByText('Loading');
  await screen.rerender(<RecordList {...given} items={[]} />);
  screen.getByText('No bookings');
  await screen.rerender(<RecordList {...given} items={[]} error="No connection" />);
  expect(screen.queryByText('No bookings')).toBeNull();
  screen.getByRole('alert');
});

test('the end that is reached during a load asks for the next page once that has arrived', async () => {
  await render(<RecordList {...given} items={records()} isLoading />);
  await fireEvent(list(), 'endReached');
  expect(onNextPage).not.toHaveBeenCalled();
  await screen.rerender(<RecordList {...given} items={records()} />);
  expect(onNextPage).toHaveBeenCalledTimes(1);
  await screen.rerender(<RecordList {...given} items={records()} isLoading />);
  await screen.rerender(<RecordList {...given} items={records()} />);
  expect(onNextPage).toHaveBeenCalledTimes(1);
});
