import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '../testing/render';
import { entriesOn, incompleteEntries, setUpCalendar, trackReadDays } from './testing/calendar';
import { WeeklyCalendar } from './WeeklyCalendar';

setUpCalendar();

test('shows the days from Monday to Sunday, also at the turn of the year', async () => {
  const onDateChanged = jest.fn();
  const days = ['2026-12-28', '2027-01-03', '2027-01-04'];
  const events = Object.fromEntries(
    days.map((day, index) => [
      day,
      [{ ...entriesOn(day).booking, event: { id: index, due: day } }],
    ]),
  );
  await render(
    <WeeklyCalendar date="2027-01-03" events={events} callbackDateChanged={onDateChanged} />,
  );
  expect(screen.getByText('Week 53')).toBeTruthy();
  expect(screen.getAllByText(/^Booking id/).map(({ props }) => props.children)).toEqual([
    'Booking id 0 ',
    'Booking id 1 ',
  ]);

  await fireEvent.press(screen.getByLabelText('Week 1'));
  expect(screen.getByText('Booking id 2 ')).toBeTruthy();
  await fireEvent.press(screen.getByLabelText('Week 53'));
  expect(onDateChanged.mock.calls).toEqual([['2027-01-04'], ['2026-12-28']]);
});

test('shows calendar entries that are loaded later, and stays in the same week', async () => {
  const { rerender } = await render(<WeeklyCalendar date="2026-06-10" events={{}} />);
  await fireEvent.press(screen.getByLabelText('Week 25'));
  const entries = { '2026-06-16': [entriesOn('2026-06-16').unavailable] };
  await rerender(<WeeklyCalendar date="2026-06-10" events={entries} />);
  expect(screen.getByText('Unavailable')).toBeTruthy();
  expect(screen.getByText('Week 25')).toBeTruthy();
});

test('shows calendar entries even if their text, date or type is missing', async () => {
  await render(<WeeklyCalendar events={incompleteEntries} />);
  expect(screen.getByText('Unavailable')).toBeTruthy();
  expect(screen.queryByText(/Invalid|null|NaN/)).toBeNull();
});

test('looks up calendar entries only for the visible days', async () => {
  const { events, readDays } = trackReadDays();
  await render(<WeeklyCalendar events={events} />);
  expect(readDays.size).toBe(7);
});
