import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs, momentAt } from '@/core/dates';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { until } from '@/store/testing/session';
import { createOrderForm, newOrder } from './newOrder';
import { NormalBooking } from './NormalBooking';
import {
  arabic,
  chooseLanguage,
  closeConfirmation,
  closeMessage,
  isShown,
  press,
  setUpOrdering,
  submit,
  tomorrow,
  tomorrowMorning,
} from './testing/orderingSession';

const { session, open, openTab, openAdvanced } = setUpOrdering();

const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
beforeEach(() => alert.mockClear());

const confirmTime = () => fireEvent.press(screen.getByText(get('OK')));

test('reloads the days with free interpreters when the user switches tabs in the order form', async () => {
  const requestCount = () => session.requestLines('booking-dates-with').length;
  await openAdvanced('multiple');
  await chooseLanguage(arabic);
  await openTab('NORMAL_BOOKING');
  await chooseLanguage(arabic);
  await act(() => until(() => requestCount() === 2));
  await openTab('ADVANCE_BOOKING');
  await act(() => until(() => requestCount() === 3));
});

test('loads the free times for the first day of a series', async () => {
  const dueDate = dayjs().add(2, 'days').format('YYYY-MM-DD');
  const form = createOrderForm(newOrder('recurring', { language: arabic, dueDate }));
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await act(() => until(() => session.requestLines(`date=${dueDate}`).length));
});

test('allows alternative times for a series that begins in two days', async () => {
  const dueDate = dayjs().add(2, 'days').format('YYYY-MM-DD');
  const form = createOrderForm(newOrder('recurring', { dueDate }));
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await fireEvent.press(screen.getByRole('switch', { name: /^Add alternative/ }));
  expect(alert).not.toHaveBeenCalled();
  expect(isShown(get('ADD_TIME'))).toBe(true);
});

test('rejects alternative times for a booking that starts in less than an hour by now', async () => {
  await open({ prefills: tomorrowMorning });
  const pressSwitch = () =>
    fireEvent.press(screen.getByRole('switch', { name: /^Add alternative/ }));
  await pressSwitch();
  await press(get('ADD_TIME'));
  await press(/^Start time/);
  await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await confirmTime();
  await press(get('ADD_TIME'));
  await chooseLanguage(arabic);
  jest.useFakeTimers({
    now: momentAt(tomorrow, '07:10').toDate(),
    doNotFake: ['setTimeout', 'setImmediate', 'setInterval', 'nextTick'],
  });
  await submit();
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([get('FLEXIBLE_BOOKING_WARNING')]);
  await pressSwitch();
  await submit();
  const { booking } = await closeConfirmation();
  jest.useRealTimers();
  expect(booking).not.toHaveProperty('time_slots');
});

test('warns about a start in the past, even if its day was chosen yesterday', async () => {
  const dueDate = dayjs().subtract(1, 'day').format('YYYY-MM-DD');
  const form = createOrderForm(newOrder('normal', { dueDate, startTime: '23:59:00' }));
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await screen.findByRole('button', {
    name: `Start time, 23:59, ${get('CANT_CREATE_BOOKING_IN_PAST')}`,
  });
});

test('rejects a chosen time that has passed instead of moving it to the next day', async () => {
  const evening = dayjs().startOf('day').add(23, 'hours');
  jest.useFakeTimers({
    now: evening.add(40, 'minutes').toDate(),
    doNotFake: ['setTimeout', 'setImmediate', 'setInterval', 'nextTick'],
  });
  await open({ prefills: { language: arabic } });
  await press(/^Start time/);
  await confirmTime();
  jest.setSystemTime(evening.add(65, 'minutes').toDate());
  await submit();
  const { label } = await closeMessage();
  jest.useRealTimers();
  expect(label).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
});

const moveEnd = async (hours: number) => {
  await press(/^End time/);
  const actionName = hours < 0 ? 'decrement' : 'increment';
  for (let moved = 0; moved < Math.abs(hours); moved += 1)
    await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
      nativeEvent: { actionName },
    });
  await confirmTime();
};

test('rejects an end time before the start', async () => {
  await open({ prefills: { ...tomorrowMorning, language: arabic } });
  await moveEnd(-2);
  await submit();
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([
    get('INPUT_END_TIME_MORE_THAN_START_TIME'),
  ]);
  await moveEnd(3);
  await submit();
  expect((await closeConfirmation()).booking.duration).toBe(150);
});

test('accepts an end time on the next day', async () => {
  const night = { ...tomorrowMorning, startTime: '23:30:00', endTime: '00:30:00' };
  await open({ prefills: { ...night, language: arabic } });
  await moveEnd(2);
  await submit();
  expect((await closeConfirmation()).booking.duration).toBe(180);
});

test.each([
  ['08:00', 16],
  ['00:00', 24],
])('offers midnight as the end of a booking that starts at %s', async (start, hours) => {
  const timeslots = [{ start_time: '00:00:00', end_time: '00:00:00' }];
  session.server.respond('available-timeslots', { data: { timeslots } });
  await open({ prefills: { ...tomorrowMorning, language: arabic } });
  await act(() => session.store.waitForAction('TRANSLATOR_AVAILABLE_SET_TIMESLOTS'));
  const selectTime = async (row: RegExp, time: string) => {
    await press(row);
    await fireEvent.press(screen.getAllByRole('radio', { name: new RegExp(time) }).at(-1)!);
  };
  await selectTime(/^Start time/, start);
  await selectTime(/^End time/, '00:00');
  await submit();
  expect((await closeConfirmation()).booking.duration).toBe(hours * 60);
});

test('keeps the start time if its default changes while the user confirms a new end', async () => {
  const time_slots = [{ date: '2030-05-06', start_time: '10:00', end_time: '11:00' }];
  const form = createOrderForm({ ...newOrder('normal', tomorrowMorning), time_slots });
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await moveEnd(1);
  await act(() => form.setDefaults({ startTime: '08:05' }));
  const [, , buttons] = alert.mock.lastCall!;
  await act(() => buttons!.at(-1)!.onPress!());
  expect(form.get()).toMatchObject({ startTime: '08:00', duration: 150, time_slots: [] });
});
