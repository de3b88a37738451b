import { fireEvent, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { render } from '../testing/render';
import { DayCalendar } from './DayCalendar';
import type { CalendarItem } from './entries';
import { entriesOn, incompleteEntries, setUpCalendar, trackReadDays } from './testing/calendar';

setUpCalendar();

test('scrolls to the next day when the user presses its name', async () => {
  const scrollTo = jest.mocked(ScrollView.prototype.scrollTo);
  await render(<DayCalendar date="2026-06-10" events={{}} />);
  scrollTo.mockClear();
  await fireEvent.press(screen.getByLabelText('11 June 2026'));
  // Each day is a page of the horizontal ScrollView.
  expect(scrollTo).toHaveBeenCalledWith(expect.objectContaining({ x: expect.any(Number) }));
});

test('shows calendar entries that load after the calendar has opened', async () => {
  const onPressEntry = jest.fn();
  const { rerender } = await render(<DayCalendar date="2026-06-10" events={{}} />);
  const entry = entriesOn('2026-06-10').booking;
  await rerender(
    <DayCalendar
      date="2026-06-10"
      events={{ '2026-06-10': [entry] }}
      callbackSelectedEvent={onPressEntry}
    />,
  );
  await fireEvent.press(screen.getByLabelText('BOKN. ID: 5,0,1 Arabic, Tid, 14:30 - 16:00'));
  expect(onPressEntry).toHaveBeenCalledWith(expect.objectContaining(entry));
});

test('opens the calendar at the given day, and lets the user swipe to other days', async () => {
  const scrollTo = jest.mocked(ScrollView.prototype.scrollTo);
  scrollTo.mockClear();
  await render(<DayCalendar date="2026-06-10" events={{}} />);
  const position = scrollTo.mock.calls[0][0] as { x: number };
  const [days] = screen.container.queryAll(({ props }) => props.horizontal);
  expect(days.props.contentOffset.x).toBe(position.x);

  scrollTo.mockClear();
  // The given day is page 30. Swipe back by 0.6 pages: most of the visible page is now the previous
  // day.
  await fireEvent.scroll(days, { nativeEvent: { contentOffset: { x: (position.x / 30) * 29.4 } } });
  expect(screen.getByText('09 June 2026')).toBeTruthy();
  expect(scrollTo).not.toHaveBeenCalled();
});

const verticalScroller = () =>
  screen.container.queryAll(({ props }) => props.onContentSizeChange && !props.horizontal)[0];
const lastScroll = () => (jest.mocked(ScrollView.prototype.scrollTo).mock.lastCall![0] as any).y;

const { available, booking, historic } = entriesOn('2026-06-10');
const openAt = async (items: CalendarItem[]) => {
  await render(<DayCalendar date="2026-06-10" events={{ '2026-06-10': items }} />);
  await fireEvent(verticalScroller(), 'contentSizeChange');
  return lastScroll();
};

test.each([
  ['9:00 on a day without events', [], 8],
  ['the first booking', [booking, historic], 8],
  ['the first booking in the afternoon', [booking], 13.5],
  ['the first booking instead of an available time', [available, booking], 13.5],
  ['an available time if there is nothing else', [available], 7],
])('scrolls the hours of a day to one hour before %s', async (_, items, hour) => {
  const hourHeight = (await openAt([])) / 8;
  expect((await openAt(items)) / hourHeight).toBeCloseTo(hour);
});

test('scrolls to the first booking when another day is opened', async () => {
  const events = { '2026-06-11': [entriesOn('2026-06-11').booking] };
  await render(<DayCalendar date="2026-06-10" events={events} />);
  await fireEvent(verticalScroller(), 'contentSizeChange');
  const morning = lastScroll();
  await fireEvent.press(screen.getByLabelText('11 June 2026'));
  expect(lastScroll()).toBeGreaterThan(morning);
});

test('shows calendar entries even if their text, date or type is missing', async () => {
  await render(<DayCalendar events={incompleteEntries} />);
  expect(screen.queryByText(/Invalid|null|NaN/)).toBeNull();
});

test('looks up calendar entries only for the visible day and the days beside it', async () => {
  const { events, readDays } = trackReadDays();
  await render(<DayCalendar events={events} />);
  expect(readDays.size).toBe(3);
});
