import { act, fireEvent, screen } from '@testing-library/react-native';
import { store } from '@/store';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import { RecordList } from './RecordList';

const onRender = jest.fn();
const onRefresh = jest.fn();
const onNextPage = jest.fn();
const renderItem = ({ id, title }: { id: number; title: string }) => {
  onRender(id);
  return <Text>{title}</Text>;
};
const props = { renderItem, onRefresh, onNextPage, isLoading: false, emptyText: 'No bookings' };
const records = () => [1, 2, 3].map((id) => ({ id, title: `Booking ${id}` }));
const list = () => screen.getByText('Booking 1').parent!.parent!;

beforeAll(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
beforeEach(() => jest.clearAllMocks());

test('re-renders only the changed rows of a reloaded list, without duplicates', async () => {
  await render(<RecordList {...props} items={records()} />);
  expect(onRender.mock.calls).toEqual([[1], [2], [3]]);
  onRender.mockClear();

  const [first, , third] = records();
  const second = { id: 2, title: 'Booking 2, moved' };
  await screen.rerender(<RecordList {...props} items={[first, second, third, { ...first }]} />);
  expect(onRender.mock.calls).toEqual([[2]]);
  expect(screen.getAllByText(/Booking/)).toHaveLength(3);
  onRender.mockClear();

  for (const payload of ['sv', 'en'])
    await act(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload }));
  expect(onRender).toHaveBeenCalledTimes(6);
});

test('shows list records without an id, and skips empty ones', async () => {
  const damaged = { title: 'Damaged' } as unknown as { id: number; title: string };
  await render(<RecordList {...props} items={[damaged, null!, ...records(), damaged]} />);
  expect(screen.getAllByText('Damaged')).toHaveLength(2);
});

test('shows an error instead of a row that fails to render, until its record changes', async () => {
  jest.spyOn(console, 'error').mockReturnValue();
  const [first, second, third] = records();
  const broken = { id: 2, title: {} } as unknown as typeof second;
  await render(<RecordList {...props} items={[first, broken, third]} />);
  expect(screen.getAllByText(/^Booking/)).toHaveLength(2);
  screen.getByText(/^2: Something went wrong/);
  await screen.rerender(<RecordList {...props} items={[first, second, third]} />);
  expect(screen.getAllByText(/^Booking/)).toHaveLength(3);
});

test('shows "Loading" or an error instead of the text for an empty list', async () => {
  await render(<RecordList {...props} items={[]} isLoading />);
  screen.getByText('Loading');
  await screen.rerender(<RecordList {...props} items={[]} />);
  screen.getByText('No bookings');
  await screen.rerender(<RecordList {...props} items={[]} error="No connection" />);
  expect(screen.queryByText('No bookings')).toBeNull();
  screen.getByRole('alert');
});

test('loads the next page if the user reached the end of the list during a load', async () => {
  await render(<RecordList {...props} items={records()} isLoading />);
  await fireEvent(list(), 'endReached');
  expect(onNextPage).not.toHaveBeenCalled();
  await screen.rerender(<RecordList {...props} items={records()} />);
  expect(onNextPage).toHaveBeenCalledTimes(1);
  await screen.rerender(<RecordList {...props} items={records()} isLoading />);
  await screen.rerender(<RecordList {...props} items={records()} />);
  expect(onNextPage).toHaveBeenCalledTimes(1);
});
