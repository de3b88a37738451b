import { act, fireEvent, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { plugInNavigator } from '@/core/router';
import { theme } from '@/core/theme';
import { store } from '@/store';
import { render } from '../testing/render';
import { DayCalendar } from './DayCalendar';
import { timedEvent, type CalendarItem } from './entries';
import { MonthGrid, MonthlyCalendar } from './MonthlyCalendar';
import { WeeklyCalendar } from './WeeklyCalendar';

const { booking, historic, unavilableTime, avilableTime } = CalendarEventType;

const onDay = (day: string) => ({
  booking: {
    eventType: booking,
    event: { id: 501, due: `${day} 14:30:00`, duration: 90, language_name: 'Arabic' },
  },
  historic: {
    eventType: historic,
    event: { id: 502, due: `${day} 09:00:00`, duration: 60, language_name: 'Somali' },
  },
  unavailable: { eventType: unavilableTime, event: { id: 7, date: `${day} 10:00:00-23:59:00` } },
  available: {
    eventType: avilableTime,
    event: {
      id: 8,
      available_from: `${day} 08:00:00`,
      available_until: `${day} 17:00:00`,
      translator_available_booking_types: ['phone', 'text_translation'],
    },
  },
});

const opened: string[] = [];
const speak = (language: string) =>
  act(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language }));

beforeAll(() => plugInNavigator({ open: (key: string) => void opened.push(key) } as any));
beforeEach(async () => {
  opened.length = 0;
  jest.useFakeTimers({ now: new Date('2026-06-10T11:00:00') });
  await speak('en');
});
afterEach(() => jest.useRealTimers());

describe('the month', () => {
  const all = onDay('2026-06-10');
  const events = { '2026-06-10': Object.values(all) };

  test('lists the entries of a pressed day, and only then', async () => {
    const pressed = jest.fn();
    const markedDates = { '2026-06-10': { marked: true } };
    await render(
      <MonthlyCalendar events={events} markedDates={markedDates} callbackSelectedEvent={pressed} />,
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
    expect(pressed.mock.calls).toEqual([[all.historic]]);
    // in the order of the day
    const rows = screen.getAllByText(/^(Booking types|Booking id|Unavailable$)/);
    expect(rows.map(({ children }) => children.join('').trim())).toEqual([
      'Booking types  :',
      'Booking id 502 Somali',
      'Unavailable',
      'Booking id 501 Arabic',
    ]);

    expect(screen.getByText('08:00 - 17:00')).toBeTruthy();
    await fireEvent.press(screen.getByText('text_translation,'));
    expect(opened).toEqual(['availabletime']);
    expect(pressed).toHaveBeenCalledTimes(1);

    await fireEvent.press(screen.getByLabelText('Thursday 11 June 2026'));
    expect(screen.queryByText(/Booking id/)).toBeNull();
  });

  test('offers new periods, and the step that the device calendar lacks', async () => {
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

  test('offers no day before the earliest, and shows how its owner marks the others', async () => {
    const press = jest.fn();
    const container = { backgroundColor: 'purple' };
    const markedDates = { '2026-06-11': { selected: true, customStyles: { container } } };
    await render(
      <MonthGrid minimumDate="2026-06-10" markedDates={markedDates} onPressDay={press} />,
    );
    for (const day of ['Tuesday 9', 'Wednesday 10', 'Thursday 11'])
      await fireEvent.press(screen.getByLabelText(`${day} June 2026`));
    expect(press.mock.calls).toEqual([['2026-06-10'], ['2026-06-11']]);
    expect(screen.getByRole('button', { selected: true })).toHaveStyle(container);
    expect(screen.getByLabelText('May 2026')).toBeDisabled();
    expect(screen.getByLabelText('July 2026')).toBeEnabled();
  });

  test.each([
    ['sv', 'Juni 2026', 'ons'],
    ['da', 'Juni 2026', 'Ons'],
    ['nor', 'Juni 2026', 'Ons'],
    ['ger', 'Juni 2026', 'Mi'],
  ])('speaks "%s"', async (language, title, weekday) => {
    await speak(language);
    await render(<MonthlyCalendar events={{}} markedDates={{}} />);
    expect(screen.getByText(title)).toBeTruthy();
    expect(screen.getByText(weekday, { includeHiddenElements: true })).toBeTruthy();
  });
});

describe('the week', () => {
  test('runs from Monday to Sunday, over the turn of a year as well', async () => {
    const changed = jest.fn();
    const days = ['2026-12-28', '2027-01-03', '2027-01-04'];
    const events = Object.fromEntries(
      days.map((day, index) => [day, [{ ...onDay(day).booking, event: { id: index, due: day } }]]),
    );
    await render(
      <WeeklyCalendar date="2027-01-03" events={events} callbackDateChanged={changed} />,
    );
    expect(screen.getByText('Week 53')).toBeTruthy();
    expect(screen.getAllByText(/^Booking id/).map(({ props }) => props.children)).toEqual([
      'Booking id 0 ',
      'Booking id 1 ',
    ]);

    await fireEvent.press(screen.getByLabelText('Week 1'));
    expect(screen.getByText('Booking id 2 ')).toBeTruthy();
    await fireEvent.press(screen.getByLabelText('Week 53'));
    expect(changed.mock.calls).toEqual([['2027-01-04'], ['2026-12-28']]);
  });

  test('follows new entries and stays where it is', async () => {
    const { rerender } = await render(<WeeklyCalendar date="2026-06-10" events={{}} />);
    await fireEvent.press(screen.getByLabelText('Week 25'));
    const entries = { '2026-06-16': [onDay('2026-06-16').unavailable] };
    await rerender(<WeeklyCalendar date="2026-06-10" events={entries} />);
    expect(screen.getByText('Unavailable')).toBeTruthy();
    expect(screen.getByText('Week 25')).toBeTruthy();
  });
});

describe('the day', () => {
  test.each([
    ['booking', '14:30', '16:00', 'BOKN. ID: 501 Arabic', 'Tid'],
    ['historic', '09:00', '10:00', 'BOKN. ID: 502 Somali', 'Tid'],
    ['unavailable', '10:00', '23:59', 'Unavailable', 'Tid'],
    ['available', '08:00', '17:00', 'Available', 'Booking types: Phone, text_translation'],
  ] as const)('times an entry: %s', (kind, from, to, title, summary) => {
    const { start, end, ...words } = timedEvent(onDay('2026-06-10')[kind]);
    expect([start, end].map((time) => time.format('YYYY-MM-DD HH:mm'))).toEqual([
      `2026-06-10 ${from}`,
      `2026-06-10 ${to}`,
    ]);
    expect(words).toMatchObject({ ...onDay('2026-06-10')[kind], title, summary });
  });

  test.each([
    ['20:00', '02:00', '06-11 02:00'],
    ['22:00', '00:00', '06-11 00:00'],
    ['08:00', 'null', '06-10 08:00'],
  ])('what runs from %s until %s ends on %s', (from, until, expected) => {
    const day = '2026-06-10';
    const available = { available_from: `${day} ${from}`, available_until: `${day} ${until}` };
    const date = `${day} ${from}:00-${until}:00`;
    for (const item of [
      { eventType: avilableTime, event: { id: 1, ...available } },
      { eventType: unavilableTime, event: { id: 1, date } },
    ])
      expect(timedEvent(item).end.format('MM-DD HH:mm')).toBe(expected);
  });

  test('a time away that ends as it begins takes nothing of the day', () => {
    const event = { id: 1, date: '2026-06-10 10:15:07-10:15:07' };
    const { start, end } = timedEvent({ eventType: unavilableTime, event });
    expect(end.diff(start)).toBe(0);
  });

  test('turns by its arrows, and follows new entries', async () => {
    const pressed = jest.fn();
    const { rerender } = await render(<DayCalendar date="2026-06-10" events={{}} />);
    await fireEvent.press(screen.getByLabelText('11 June 2026'));
    // Its page has to come in front as well.
    const toPage = expect.objectContaining({ x: expect.any(Number) });
    expect(ScrollView.prototype.scrollTo).toHaveBeenCalledWith(toPage);
    const entry = onDay('2026-06-11').booking;
    await rerender(
      <DayCalendar
        date="2026-06-10"
        events={{ '2026-06-11': [entry] }}
        callbackSelectedEvent={pressed}
      />,
    );
    await fireEvent.press(screen.getByLabelText('BOKN. ID: 5,0,1 Arabic, Tid, 14:30 - 16:00'));
    expect(pressed).toHaveBeenCalledWith(expect.objectContaining(entry));
  });
});

test('the day asked for is in front from the first moment, and a finger turns it undisturbed', async () => {
  const scrollTo = jest.mocked(ScrollView.prototype.scrollTo);
  scrollTo.mockClear();
  await render(<DayCalendar date="2026-06-10" events={{}} />);
  const place = scrollTo.mock.calls[0][0] as { x: number };
  const [days] = screen.container.queryAll(({ props }) => props.horizontal);
  expect(days.props.contentOffset.x).toBe(place.x);

  scrollTo.mockClear();
  // Thirty days lie before it.
  await fireEvent.scroll(days, { nativeEvent: { contentOffset: { x: (place.x / 30) * 29.4 } } });
  expect(screen.getByText('09 June 2026')).toBeTruthy();
  expect(scrollTo).not.toHaveBeenCalled();
});

test('entries without their texts and types show less, and end no view', async () => {
  const items = Object.values(CalendarEventType).map((eventType) => ({
    eventType,
    event: {
      id: 1,
      date: null,
      due: null,
      available_from: null,
      translator_available_booking_types: null,
    },
  }));
  const events = { '2026-06-10': items };
  await render(
    <>
      <WeeklyCalendar events={events} />
      <DayCalendar events={events} />
    </>,
  );
  expect(screen.getByText('Unavailable')).toBeTruthy();
  expect(screen.queryByText(/Invalid|null|NaN/)).toBeNull();
});

test.each([
  ['month', 42, (events: any) => <MonthlyCalendar events={events} markedDates={{}} />],
  ['week', 7, (events: any) => <WeeklyCalendar events={events} />],
  ['day', 3, (events: any) => <DayCalendar events={events} />],
])('a %s looks at no more of a long calendar than it shows', async (_name, days, calendar) => {
  const seen = new Set<string>();
  const events = new Proxy({} as Record<string, CalendarItem[]>, {
    get: (_target, day: string) => void seen.add(day),
    ownKeys: () => {
      throw new Error('went through the whole calendar');
    },
  });
  await render(calendar(events));
  expect(seen.size).toBeGreaterThan(0);
  expect(seen.size).toBeLessThanOrEqual(days);
});
