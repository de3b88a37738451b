import { fireEvent, screen } from '@testing-library/react-native';
import { theme } from '@/core/theme';
import { mockNavigator } from '../testing/mockNavigator';
import { render } from '../testing/render';
import { MonthGrid } from './MonthGrid';
import { MonthlyCalendar } from './MonthlyCalendar';
import { entriesOn, setLanguage, setUpCalendar, trackReadDays } from './testing/calendar';

setUpCalendar();
const { calls } = mockNavigator('subCalendar');

test('lists the entries of the selected day, sorted by time', async () => {
  const onPressEntry = jest.fn();
  const entries = entriesOn('2026-06-10');
  const markedDates = { '2026-06-10': { marked: true } };
  await render(
    <MonthlyCalendar
      events={{ '2026-06-10': Object.values(entries) }}
      markedDates={markedDates}
      callbackSelectedEvent={onPressEntry}
    />,
  );
  expect(screen.queryByText(/Booking id/)).toBeNull();

  const day = screen.getByLabelText(
    /^Wednesday 10 June 2026, Available, .*5,0,2.*, Unavailable, .*5,0,1/,
  );
  expect(day.children.at(-1)).toHaveStyle({ backgroundColor: theme.colors.primary });
  await fireEvent.press(day);
  expect(screen.getByText('14:30 ')).toBeTruthy();
  expect(screen.queryByText('09:00 ')).toBeNull();
  await fireEvent.press(screen.getByLabelText('Booking id 5,0,2 Somali, 09:00'));
  expect(onPressEntry.mock.calls).toEqual([[entries.historic]]);
  const rows = screen.getAllByText(/^(Booking types|Booking id|Unavailable$)/);
  expect(rows.map(({ children }) => children.join('').trim())).toEqual([
    'Booking types  :',
    'Booking id 502 Somali',
    'Unavailable',
    'Booking id 501 Arabic',
  ]);

  expect(screen.getByText('08:00 - 17:00')).toBeTruthy();
  await fireEvent.press(screen.getByText('text_translation,'));
  expect(calls).toEqual(['open availabletime']);
  expect(onPressEntry).toHaveBeenCalledTimes(1);

  await fireEvent.press(screen.getByLabelText('Thursday 11 June 2026'));
  expect(screen.queryByText(/Booking id/)).toBeNull();
});

test("shows buttons to add an unavailable time, and to start or stop syncing with the device's calendar", async () => {
  const [add, sync, unsync] = [jest.fn(), jest.fn(), jest.fn()];
  const month = (props: { sync?: boolean; showButtons?: boolean }) => (
    <MonthlyCalendar
      events={{}}
      markedDates={{}}
      addUnavailableTime={add}
      syncWithNativeCalender={sync}
      unsyncNativCalender={unsync}
      {...props}
    />
  );
  await render(month({}));
  await fireEvent.press(screen.getByText('Unavailable time'));
  await fireEvent.press(screen.getByText("Sync with your phone's calendar"));
  await render(month({ sync: true }));
  await fireEvent.press(screen.getByText("Stop syncing with your phone's calendar"));
  expect([add, sync, unsync].map((each) => each.mock.calls.length)).toEqual([1, 1, 1]);
  await render(month({ showButtons: false }));
  expect(screen.queryByText(/phone's calendar/)).toBeNull();
  await fireEvent.press(screen.getByLabelText('July 2026'));
  expect(screen.getByText('July 2026')).toBeTruthy();
});

test('shows a selected day in its custom style', async () => {
  const container = { backgroundColor: 'purple' };
  const markedDates = { '2026-06-11': { selected: true, customStyles: { container } } };
  await render(<MonthGrid markedDates={markedDates} onPressDay={jest.fn()} />);
  expect(screen.getByRole('button', { selected: true })).toHaveStyle(container);
});

test('disables the days and months before the minimum date', async () => {
  const press = jest.fn();
  await render(<MonthGrid minimumDate="2026-06-10" markedDates={{}} onPressDay={press} />);
  for (const day of ['Tuesday 9', 'Wednesday 10', 'Thursday 11'])
    await fireEvent.press(screen.getByLabelText(`${day} June 2026`));
  expect(press.mock.calls).toEqual([['2026-06-10'], ['2026-06-11']]);
  expect(screen.getByLabelText('May 2026')).toBeDisabled();
  expect(screen.getByLabelText('July 2026')).toBeEnabled();
});

test.each([
  ['sv', 'Juni 2026', 'ons'],
  ['da', 'Juni 2026', 'Ons'],
  ['nor', 'Juni 2026', 'Ons'],
  ['ger', 'Juni 2026', 'Mi'],
])('shows the month and the weekdays in the language %s', async (language, title, weekday) => {
  await setLanguage(language);
  await render(<MonthlyCalendar events={{}} markedDates={{}} />);
  expect(screen.getByText(title)).toBeTruthy();
  expect(screen.getByText(weekday, { includeHiddenElements: true })).toBeTruthy();
});

test('looks up calendar entries only for the visible days', async () => {
  const { events, readDays } = trackReadDays();
  await render(<MonthlyCalendar events={events} markedDates={{}} />);
  expect(readDays.size).toBeLessThanOrEqual(42);
});
