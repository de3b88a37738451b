import { setTimeout as sleep } from 'node:timers/promises';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { DOUBLE_TAP_MS } from '@/components/overlays/doubleTaps';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as deviceCalendar from '@/platform/calendar';
import * as appInFront from '@/platform/appState';
import { mockDevice } from '@/platform/testing/mockDevice';
import { availableTime } from '@/store/availableTime';
import { unavailableTime } from '@/store/unavailableTime';
import { setUpInterpreter } from '../testing/interpreterSession';
import { AvailabilityCalendar, CalendarBooking } from './CalendarBooking';

const session = setUpInterpreter();
const cache = new BookingCache();
const today = dayjs().format('YYYY-MM-DD');
const on = "Stop syncing with your phone's calendar";
const off = "Sync with your phone's calendar";

beforeEach(() => {
  cache.clearCalenderSync();
  Object.assign(mockDevice.calendar, { access: true, events: [] });
  Config.NATIVE_CALENDAR = 'true';
});

const week = {
  translator_id: 201,
  start_date: today,
  end_date: dayjs().add(8, 'day').format('YYYY-MM-DD'),
  translatorSchedule: {
    [dayjs().locale('en').format('dddd')]: {
      active: true,
      day_schedule: [{ start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] }],
    },
  },
};

const load = async () => {
  session.server.data.schedules = [{ ...week, id: 1 }];
  Object.assign(session.server.data.unavailableTimes[0], {
    unavailable_from: `${today} 13:00:00`,
    unavailable_until: `${today} 15:00:00`,
  });
  session.store.dispatch(availableTime.actions.getAvailableTime());
  session.store.dispatch(unavailableTime.actions.getUnavailableTime());
  await session.until(() => session.state().calendar.calendarEvents[today]?.length >= 2);
};
const pressToday = () =>
  fireEvent.press(
    screen.getByLabelText(new RegExp(dayjs().locale('en').format('^dddd D MMMM YYYY'))),
  );

test('opens the form of an available or unavailable time when the user presses it', async () => {
  await load();
  await render(<CalendarBooking />, session.store);
  await pressToday();
  await fireEvent.press(screen.getByText('Phone,'));
  await fireEvent.press(screen.getByText('Unavailable'));
  expect(session.scenes()).toEqual(['availabletime', 'addressSelector']);
  expect(app.scenes[1].params!.item.from).toBe(`${today} 13:00:00`);
});

test('shows only available times, without buttons, in the availability calendar', async () => {
  await load();
  await render(<AvailabilityCalendar />, session.store);
  await pressToday();
  expect(screen.getByText('Phone,')).toBeTruthy();
  expect(screen.queryByText('Unavailable')).toBeNull();
  expect(screen.queryByText(off)).toBeNull();
});

test("offers to reload when the bookings couldn't be loaded", async () => {
  session.server.data.bookings.length = 1;
  const due = `${today} 23:00:00`;
  Object.assign(session.server.data.bookings[0], { translator_id: 201, status_id: 2, due });
  session.server.fail(/core\/bookings\?/, 500, {}, 1);
  session.store.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  await session.store.waitForAction('LOAD_FAILED');
  await render(<CalendarBooking />, session.store);
  await fireEvent.press(screen.getByText('Refresh'));
  await session.until(
    () => session.state().calendar.calendarEvents[today] && !screen.queryByText('Refresh'),
  );
});

describe("the device's calendar", () => {
  const show = async () => {
    await render(<CalendarBooking />, session.store);
    await act(() => new Promise((resolve) => setTimeout(resolve, 30)));
  };

  test("switches syncing with the device's calendar on and off", async () => {
    await show();
    await fireEvent.press(screen.getByText(off));
    await session.until(() => screen.queryByText(on));
    expect(await cache.getCalenderSync()).toBe(true);
    // Wait before the next tap: the app ignores the second tap of a double tap.
    await act(() => sleep(DOUBLE_TAP_MS));
    await fireEvent.press(screen.getByText(on));
    await session.until(() => screen.queryByText(off));
    expect(await cache.getCalenderSync()).toBe(false);
  });

  test.each([
    ['syncs the device’s calendar once the user grants access at the second request', true, true],
    ['explains why the device’s calendar isn’t synced without access', false, []],
  ])('%s', async (_what, second, stored) => {
    mockDevice.calendar.access = false;
    const ask = jest.spyOn(deviceCalendar, 'askCalendarAccess');
    ask.mockImplementationOnce(async () => false);
    ask.mockImplementationOnce(async () => (mockDevice.calendar.access = second));
    await show();
    expect(await cache.getCalenderSync()).toEqual(stored);
    // With access to the calendar, syncing is switched on, and the button now offers to stop it.
    if (second) return session.until(() => screen.queryByText(on));
    await fireEvent.press(screen.getByText(off));
    await session.until(() => session.questions.length === 2);
    expect(session.questions[1]).toMatch(/can't be reached/);
    expect(await cache.getCalenderSync()).toEqual([]);
  });
});

test('returns to today when the app comes back to the foreground on another day', async () => {
  let comeBack = () => {};
  jest.spyOn(appInFront, 'onForeground').mockImplementation((look) => {
    comeBack = look;
    return () => {};
  });
  await render(<CalendarBooking />, session.store);
  await fireEvent.press(screen.getByRole('tab', { name: 'Day' }));
  const titleIn = (days: number) => dayjs().locale('en').add(days, 'day').format('DD MMMM YYYY');
  await fireEvent.press(screen.getByRole('button', { name: titleIn(1) }));
  screen.getByRole('heading', { name: titleIn(1) });

  jest.useFakeTimers({ now: dayjs().add(5, 'day').valueOf(), advanceTimers: true });
  await act(() => comeBack());
  screen.getByRole('heading', { name: titleIn(0) });
  jest.useRealTimers();
});
