import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { AppVersionService } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import { setUpSession, until } from '@/store/testing/session';
import { Booking } from './OrderingScreen';
import { newOrder, createOrderForm } from './newOrder';
import { toOrderRequest } from './orderRequest';
import { NormalBooking } from './NormalBooking';
import { ExcludedDates } from './ExcludedDates';

const session = setUpSession();

const arabic = { id: 3, name: 'Arabiska', language: 'Arabiska', countries: ['SY', 'IQ'] };
const albanian = { id: 1, name: 'Albanska', language: 'Albanska' };
const in45 = { id: 45, value: 45, label: '45 min', name: '45 min' };
const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD');
const morning = { dueDate: tomorrow, startTime: '08:00:00', endTime: '09:30:00' };

beforeEach(async () => {
  await session.signIn(101);
  const payload = [albanian, arabic];
  session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });
  app.reset();
});

const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);

/** Opens a picker and selects a choice. */
const choose = async (name: string | RegExp, choice: unknown) => {
  await press(name);
  const { key, params = {} } = app.scenes.pop()!;
  const { selectionsHandler, onFinish } = params.pageParam ?? params;
  await act(() =>
    (selectionsHandler ?? onFinish)(key === 'selectDuration' ? choice : [choice].flat()),
  );
};

const confirmation = async () => {
  await act(() => until(() => app.scenes.at(-1)?.key === 'bookingConfirmation'));
  return app.scenes.pop()!.params!;
};
const message = async () => {
  await act(() => until(() => app.scenes.at(-1)?.key === 'notificationModal'));
  return app.scenes.pop()!.params!;
};
const open = (props = {}) => render(<Booking {...props} />, session.store);
const openAdvanced = async (kind: string, props = {}) => {
  await open(props);
  await fireEvent.press(screen.getByRole('tab', { name: get('ADVANCE_BOOKING') }));
  await choose(/^Select Booking Types/, { id: kind, name: kind });
};
const language = /^Select language/;
const send = () => press('Create booking');
const isShown = (name: string | RegExp) => screen.queryAllByRole('button', { name }).length > 0;

test('requires only a language for a planned order', async () => {
  await open({ prefills: morning });
  await send();
  await screen.findByText(get('STILL_MISSING'));
  expect(session.requestLines('/validate')).toEqual([]);

  await choose(language, arabic);
  expect(screen.queryByText(get('STILL_MISSING'))).toBeNull();
  await send();
  const { booking, form, advanceBooking } = await confirmation();
  expect(booking).toMatchObject({
    type: 'phone',
    from_language_id: 3,
    to_language_id: '72',
    date: tomorrow,
    time: '08:00:00',
    duration: 90,
    is_immediate: false,
    gender: '',
    countries: [],
    countries_required: 0,
  });
  expect(form.get()).toMatchObject({ languageId: 3, dueDate: tomorrow });
  expect(advanceBooking).toMatchObject({ isAdd: false, isMultiple: false, isRecurring: false });
});

test('asks whether to keep the requested interpreters when the language changes', async () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const specificTranslators = [{ id: 201, name: 'Samira Haddad' }];
  await open({ prefills: { ...morning, language: arabic, specificTranslators } });
  await choose(language, arabic);
  expect(alert).not.toHaveBeenCalled();
  await choose(language, albanian);
  const [, question, buttons] = alert.mock.calls[0];
  expect(question).toContain('Samira Haddad for Albanska');
  const requested = async () => {
    await send();
    return (await confirmation()).booking.specific_translators;
  };
  expect(await requested()).toEqual([]);
  await act(() => buttons!.at(-1)!.onPress!());
  expect(await requested()).toEqual([201]);
  alert.mockRestore();
});

test('loads the days with free interpreters again when the user changes the tab', async () => {
  await openAdvanced('multiple');
  await choose(language, arabic);
  await fireEvent.press(screen.getByRole('tab', { name: get('NORMAL_BOOKING') }));
  await choose(language, arabic);
  const requestCount = () => session.requestLines('booking-dates-with').length;
  await act(() => until(() => requestCount() === 2));
  await fireEvent.press(screen.getByRole('tab', { name: get('ADVANCE_BOOKING') }));
  await act(() => until(() => requestCount() === 3));
});

test('sends an immediate order with the current time', async () => {
  await open({ emergency: true });
  await press('Confirm Booking');
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  await choose(language, arabic);
  await choose(/^How long/, in45);
  const later = dayjs().add(3, 'minutes');
  jest.useFakeTimers({
    now: later.toDate(),
    doNotFake: ['setTimeout', 'setImmediate', 'nextTick'],
  });
  await press('Confirm Booking');
  const { booking, advanceBooking } = await confirmation();
  const now = dayjs().format('YYYY-MM-DD HH:mm:00');
  jest.useRealTimers();
  expect(booking).toMatchObject({ is_immediate: true, duration: 45, type: 'phone' });
  expect(`${booking.date} ${booking.time}`).toBe(now);
  expect(advanceBooking).toBeUndefined();
});

test('orders for a colleague, and asks for a duration instead of a start time in an emergency', async () => {
  await openAdvanced('colleague');
  await choose(language, arabic);
  await choose(/^Customer/, { id: 102, name: 'Mikkel Sørensen' });
  expect(isShown(/^Start time/)).toBe(true);
  await choose(/^Booking Classification/, { id: 'emergency', name: 'Emergency' });
  expect(isShown(/^Start time/)).toBe(false);
  await choose(/^How long/, in45);
  await send();
  const { booking, advanceBooking } = await confirmation();
  expect(booking).toMatchObject({
    customer_id: 102,
    is_created_by_colleague: true,
    is_immediate: true,
    duration: 45,
  });
  expect(advanceBooking.isBookingForCollegue).toBe(true);
});

test('copies the required gender and level into an order of several bookings', async () => {
  const prefills = { gender: 'female', translatorLevels: [{ id: 3 }] };
  await openAdvanced('multiple', { prefills });
  await choose(language, arabic);
  await send();
  const { booking } = await confirmation();
  expect(booking).toMatchObject({ gender: 'female', translator_levels: [3] });
});

test('sends English weekdays for a series in every language', async () => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'sv' });
  await open();
  await fireEvent.press(screen.getByRole('tab', { name: get('ADVANCE_BOOKING') }));
  await choose(new RegExp(`^${get('SELECT_BOOKING_TYPES')}`), { id: 'recurring', name: 'x' });
  await choose(new RegExp(`^${get('LANGUAGE')}`), arabic);
  await choose(new RegExp(`^${get('REPEAT_OPTIONS')}`), { id: 'weekly', name: 'Veckovis' });
  await choose(new RegExp(`^${get('SELECT_DAY')}`), []);
  await press(get('CREATE_NEW_BOOKING'));
  await screen.findByText(get('STILL_MISSING'));
  const everyDay = [1, 2, 3, 4, 5, 6, 7].map((id) => ({ id, name: `${id}` }));
  await choose(new RegExp(`^${get('SELECT_DAY')}`), everyDay);
  await press(get('CREATE_NEW_BOOKING'));
  const { booking, validationResponse } = await confirmation();
  expect(booking).toMatchObject({
    repeat_frequency: 'weekly',
    repeat_period: 1,
    repeat_days: expect.arrayContaining(['monday', 'sunday']),
    monthly_selection: 'days',
    monthly_dates: false,
  });
  expect(validationResponse.recurring_dates).toEqual([booking.date]);
});

test('rejects a series without any booking between its first and last day', async () => {
  await openAdvanced('recurring');
  await choose(language, arabic);
  const validation = { status: 'success', booking_field: {}, recurring_dates: [] };
  session.server.respond('recurring-bookings/validate', validation);
  await send();
  expect((await message()).label).toBe(get('SERIES_WITHOUT_BOOKINGS'));
});

test('checks free times and alternative times against the first day of a series', async () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  // Two days ahead: if the test runs shortly before midnight, tomorrow is too soon for alternative
  // times.
  const first = dayjs().add(2, 'days').format('YYYY-MM-DD');
  const form = createOrderForm(newOrder('recurring', { language: arabic, dueDate: first }));
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await act(() => until(() => session.requestLines(`date=${first}`).length));
  await fireEvent.press(screen.getByRole('switch', { name: /^Add alternative/ }));
  expect(alert).not.toHaveBeenCalled();
  expect(isShown(get('ADD_TIME'))).toBe(true);
  alert.mockRestore();
});

test('warns about a start in the past, even if its day was chosen yesterday', async () => {
  const dueDate = dayjs().subtract(1, 'day').format('YYYY-MM-DD');
  const form = createOrderForm(newOrder('normal', { dueDate, startTime: '23:59:00' }));
  await render(<NormalBooking form={form} submit={jest.fn()} />, session.store);
  await screen.findByRole('button', {
    name: `Start time, 23:59, ${get('CANT_CREATE_BOOKING_IN_PAST')}`,
  });
});

test('doesn’t move a chosen time to the next day at midnight', async () => {
  const evening = dayjs().startOf('day').add(23, 'hours');
  jest.useFakeTimers({
    now: evening.add(40, 'minutes').toDate(),
    doNotFake: ['setTimeout', 'setImmediate', 'setInterval', 'nextTick'],
  });
  await open({ prefills: { language: arabic } });
  await press(/^Start time/);
  await fireEvent.press(screen.getByText(get('OK')));
  jest.setSystemTime(evening.add(65, 'minutes').toDate());
  await send();
  const { label } = await message();
  jest.useRealTimers();
  expect(label).toBe(get('CANT_CREATE_BOOKING_IN_PAST'));
});

test('excludes a date from a series as soon as it is tapped', async () => {
  const form = createOrderForm(newOrder('recurring'));
  await render(<ExcludedDates form={form} />, session.store);
  await press(get('EXCLUDED_RECURRING_DATES'));
  await press(dayjs().locale('en').format('dddd LL'));
  expect(form.get().excludedRecurringDates).toEqual([dayjs().format('YYYY-MM-DD')]);
});

test('scrolls to the calendar of excluded dates when it opens, but not when its position changes', async () => {
  const form = createOrderForm(newOrder('recurring'));
  const show = jest.fn();
  await render(<ExcludedDates form={form} onCalendar={show} />, session.store);
  for (const tops of [[900, 980], [700]]) {
    await press(get('EXCLUDED_RECURRING_DATES'));
    const done = screen.getByRole('button', { name: get('OK') });
    // The button reports a new position if a row appears above it, or if the month has more weeks.
    // Only the first position after opening the calendar may scroll the page.
    for (const y of tops) await fireEvent(done, 'layout', { nativeEvent: { layout: { y } } });
    await fireEvent.press(done);
  }
  expect(show.mock.calls).toEqual([[900], [700]]);
});

test('collects several orders, and keeps the form when one of them is removed', async () => {
  await openAdvanced('multiple');
  await choose(language, arabic);
  await press('Add another booking');
  const { booking, advanceBooking } = await confirmation();
  expect(advanceBooking).toMatchObject({ isAdd: true, isMultiple: true });
  // Simulate the confirmation, which resets the form and stores the collected order.
  await act(() => {
    advanceBooking.callback.clearNormalBookingStates();
    session.store.dispatch(bookings.actions.addLocalBooking([booking]));
  });
  expect(isShown('Create booking')).toBe(true);
  await choose(language, albanian);
  await press(/^Remove/);
  expect(isShown(/^Remove/)).toBe(false);
  expect(isShown(/^Select language, Albanska/)).toBe(true);
});

test('keeps the collected orders when the session expires, but only for the same user', async () => {
  await openAdvanced('multiple');
  await choose(language, arabic);
  await press('Add another booking');
  const { booking, advanceBooking } = await confirmation();
  const signInAgain = async (id: number) => {
    session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
    await act(() => session.store.waitForAction('USER_LOGOUT'));
    await screen.unmount();
    await session.signIn(id);
    await open();
    await fireEvent.press(screen.getByRole('tab', { name: get('ADVANCE_BOOKING') }));
  };
  await act(() => {
    advanceBooking.callback.clearNormalBookingStates();
    session.store.dispatch(bookings.actions.addLocalBooking([booking]));
  });
  await signInAgain(101);
  expect(isShown(/^Remove/)).toBe(true);
  await signInAgain(102);
  expect(session.store.getState().bookings.localBookings).toEqual([]);
});

test('asks before it clears the collected orders for another kind of order', async () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  await openAdvanced('multiple');
  const data = toOrderRequest(newOrder('multiple', { ...morning, language: arabic }));
  await act(() => void session.store.dispatch(bookings.actions.addLocalBooking([data])));
  await choose(/^Multiple/, { id: 'multiple', name: 'x' });
  expect(isShown(/^Remove/)).toBe(true);
  await choose(/^Multiple/, { id: 'colleague', name: 'x' });
  expect(isShown(/^Remove/)).toBe(true);
  await act(() => alert.mock.calls[0][2]!.at(-1)!.onPress!());
  await choose(/^Book for/, { id: 'multiple', name: 'x' });
  expect(isShown(/^Remove/)).toBe(false);
  alert.mockRestore();
});

test('keeps the orders that were collected in another form', async () => {
  const data = toOrderRequest(newOrder('multiple', morning));
  session.store.dispatch(bookings.actions.addLocalBooking([data]));
  await openAdvanced('colleague');
  expect(session.store.getState().bookings.localBookings).toEqual([data]);
  session.store.dispatch(bookings.actions.addLocalBooking([]));
});

test.each([
  ['orders the collected bookings without a question if the form is unchanged', undefined],
  [
    'asks before it drops the booking in the form if a day was chosen',
    async () => {
      await press(/^Date/);
      await press(dayjs().locale('en').format('dddd LL'));
    },
  ],
  [
    'asks before it drops the booking in the form if a booking type was chosen',
    () => fireEvent.press(screen.getByRole('radio', { name: 'On-site' })),
  ],
])('%s', async (_title, edit) => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  // Prefilled values from another booking don't count as input.
  await openAdvanced('multiple', { prefills: { gender: 'female' } });
  const draft = newOrder('multiple', { ...morning, language: arabic });
  const data = toOrderRequest(draft);
  await act(() => void session.store.dispatch(bookings.actions.addLocalBooking([data])));
  await press('Add another booking');
  await screen.findByText(get('STILL_MISSING'));
  await edit?.();
  await send();
  expect(alert).toHaveBeenCalledTimes(edit ? 1 : 0);
  if (edit) await act(() => alert.mock.calls[0][2]![1].onPress!());
  expect((await message()).notificationType).toBe('success');
  expect(session.server.data.bookings.at(-1)!.due).toBe(`${tomorrow} 08:00:00`);
  alert.mockRestore();
});

test.each([
  ['is rejected', 422],
  ['gets no response', 0],
])('shows a message and keeps the form when the validation %s', async (_outcome, status) => {
  await open({ prefills: morning });
  await choose(language, arabic);
  await fireEvent.press(screen.getByRole('radio', { name: 'On-site' }));
  session.server.fail('/validate', status, 'No', 1);
  await send();
  expect((await message()).notificationType).toBe('warning');
  await fireEvent.press(screen.getByRole('tab', { name: get('ADVANCE_BOOKING') }));
  await fireEvent.press(screen.getByRole('tab', { name: get('NORMAL_BOOKING') }));
  await send();
  expect((await confirmation()).booking).toMatchObject({ from_language_id: 3, type: 'physical' });
});

test('rejects an end before the start, but accepts a booking over midnight', async () => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  const moveEnd = async (hours: number) => {
    await press(/^End time/);
    const actionName = hours < 0 ? 'decrement' : 'increment';
    for (let turned = 0; turned < Math.abs(hours); turned += 1)
      await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
        nativeEvent: { actionName },
      });
    await fireEvent.press(screen.getByText(get('OK')));
  };
  await open({ prefills: { ...morning, language: arabic } });
  await moveEnd(-2);
  await send();
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([
    get('INPUT_END_TIME_MORE_THAN_START_TIME'),
  ]);
  await moveEnd(3);
  await send();
  expect((await confirmation()).booking.duration).toBe(150);

  await screen.unmount();
  const night = { startTime: '23:30:00', endTime: '00:30:00' };
  await open({ copyOf: 7, prefills: { ...morning, ...night, language: arabic } });
  await moveEnd(2);
  await send();
  expect((await confirmation()).booking.duration).toBe(180);
  alert.mockRestore();
});

test.each([
  ['08:00', 16],
  ['00:00', 24],
])('accepts midnight as the end of a booking that starts at %s', async (start, hours) => {
  const timeslots = [{ start_time: '00:00:00', end_time: '00:00:00' }];
  session.server.respond('available-timeslots', { data: { timeslots } });
  await open({ prefills: { ...morning, language: arabic } });
  await act(() => session.store.waitForAction('TRANSLATOR_AVAILABLE_SET_TIMESLOTS'));
  for (const [row, time] of [
    [/^Start time/, start],
    [/^End time/, '00:00'],
  ] as const) {
    await press(row);
    await fireEvent.press(screen.getAllByRole('radio', { name: new RegExp(time) }).at(-1)!);
  }
  await send();
  expect((await confirmation()).booking.duration).toBe(hours * 60);
});

test.each([
  ['resets the form once its order was placed', () => {}, false],
  [
    'keeps the form if it was edited before its order was placed',
    () => fireEvent.press(screen.getByRole('radio', { name: 'On-site' })),
    true,
  ],
])('%s', async (_title, edit, isKept) => {
  await open({ prefills: morning });
  await choose(language, arabic);
  await send();
  const { booking } = await confirmation();
  await edit();
  await act(async () => {
    session.store.dispatch(bookings.actions.createBooking(booking));
    await until(() => app.scenes.some(({ key }) => key === 'notificationModal'));
  });
  expect(isShown(/^Select language, Arabiska/)).toBe(isKept);
});

test('keeps the order for a colleague when the customer places the same order for themselves', async () => {
  await openAdvanced('colleague');
  await choose(language, arabic);
  await choose(/^Customer/, { id: 102, name: 'Mikkel Sørensen' });
  await send();
  const { customer_id: _, is_created_by_colleague: __, ...own } = (await confirmation()).booking;
  await act(async () => {
    session.store.dispatch(bookings.actions.createBooking(own));
    await until(() => app.scenes.some(({ key }) => key === 'notificationModal'));
  });
  expect(isShown(/^Customer, Mikkel/)).toBe(true);
});

test('requests the levels from the profile until others are selected, also if they load late', async () => {
  const respond = session.server.hold('/translator-levels');
  // Change the setting on the server, as from another device, after the profile has loaded.
  const { customer_data } = session.server.data.people.find(({ id }) => id === 101)!;
  customer_data!.translator_levels_setting = [2];
  await open({ prefills: morning });
  await act(() => session.store.waitForAction('USER_SET_USER_DETAILS'));
  await choose(language, arabic);
  await act(async () => {
    respond();
    await session.store.waitForAction('TRANSLATORS_SET_TRANSLATOR_LEVELS');
  });
  await send();
  expect((await confirmation()).booking).toMatchObject({ gender: '', translator_levels: [2] });

  await fireEvent.press(screen.getByRole('switch', { name: /^Add preferences/ }));
  await choose(/^Select Interpreter Preferences/, [{ code: 'female' }, { code: 'court', id: 3 }]);
  await send();
  expect((await confirmation()).booking).toMatchObject({
    gender: 'female',
    translator_levels: [3],
  });
});

test.each([
  [
    'confirms an order for next week if the version check fails',
    () => Promise.reject(new Error('no store')),
    true,
  ],
  [
    'asks to update an old app before it confirms an order for next week',
    () => Promise.resolve({ difference: 3 }),
    false,
  ],
])('%s', async (_title, checkVersion, isConfirmed) => {
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  jest.spyOn(AppVersionService, 'updateApp').mockImplementation(checkVersion as never);
  const dueDate = dayjs().add(5, 'days').format('YYYY-MM-DD');
  await open({ prefills: { ...morning, dueDate } });
  await choose(language, arabic);
  await send();
  if (isConfirmed) await confirmation();
  else await waitFor(() => expect(alert.mock.calls[0][1]).toBe(get('NEW_APP_VERSION')));
  expect(session.store.getState().bookings.loading).toBe(false);
  jest.restoreAllMocks();
});
