import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { AppVersionService } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import { until } from '@/store/testing/session';
import {
  albanian,
  arabic,
  choose,
  chooseKind,
  chooseLanguage,
  closeConfirmation,
  closeMessage,
  isShown,
  press,
  selectType,
  setUpOrdering,
  submit,
  tomorrow,
  tomorrowMorning,
} from './testing/orderingSession';

const { session, open, openTab, openAdvanced } = setUpOrdering();

const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
beforeEach(() => alert.mockClear());

const colleague = { id: 102, name: 'Mikkel Sørensen' };
const in45 = { id: 45, value: 45, label: '45 min', name: '45 min' };

test('requires only a language when the times of an order are prefilled', async () => {
  await open({ prefills: tomorrowMorning });
  await submit();
  await screen.findByText(get('STILL_MISSING'));
  expect(session.requestLines('/validate')).toEqual([]);

  await chooseLanguage(arabic);
  expect(screen.queryByText(get('STILL_MISSING'))).toBeNull();
  await submit();
  const { booking, form, advanceBooking } = await closeConfirmation();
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
  const specificTranslators = [{ id: 201, name: 'Samira Haddad' }];
  await open({ prefills: { ...tomorrowMorning, language: arabic, specificTranslators } });
  await chooseLanguage(arabic);
  expect(alert).not.toHaveBeenCalled();
  await chooseLanguage(albanian);
  const [, question, buttons] = alert.mock.calls[0];
  expect(question).toContain('Samira Haddad for Albanska');
  await submit();
  expect((await closeConfirmation()).booking.specific_translators).toEqual([]);
  await act(() => buttons!.at(-1)!.onPress!());
  await submit();
  expect((await closeConfirmation()).booking.specific_translators).toEqual([201]);
});

test('sends an immediate order with the current time', async () => {
  await open({ emergency: true });
  await press('Confirm Booking');
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  await chooseLanguage(arabic);
  await choose(/^How long/, in45);
  jest.useFakeTimers({
    now: dayjs().add(3, 'minutes').toDate(),
    doNotFake: ['setTimeout', 'setImmediate', 'nextTick'],
  });
  await press('Confirm Booking');
  const { booking, advanceBooking } = await closeConfirmation();
  const now = dayjs().format('YYYY-MM-DD HH:mm:00');
  jest.useRealTimers();
  expect(booking).toMatchObject({ is_immediate: true, duration: 45, type: 'phone' });
  expect(`${booking.date} ${booking.time}`).toBe(now);
  expect(advanceBooking).toBeUndefined();
});

test('asks for the duration, but no start time, of an immediate booking for a colleague', async () => {
  await openAdvanced('colleague');
  await chooseLanguage(arabic);
  await choose(/^Customer/, colleague);
  expect(isShown(/^Start time/)).toBe(true);
  await choose(/^Booking Classification/, { id: 'emergency', name: 'Emergency' });
  expect(isShown(/^Start time/)).toBe(false);
  await choose(/^How long/, in45);
  await submit();
  const { booking, advanceBooking } = await closeConfirmation();
  expect(booking).toMatchObject({
    customer_id: 102,
    is_created_by_colleague: true,
    is_immediate: true,
    duration: 45,
  });
  expect(advanceBooking.isBookingForCollegue).toBe(true);
});

test('orders several bookings with the prefilled gender and interpreter level', async () => {
  const prefills = { gender: 'female', translatorLevels: [{ id: 3 }] };
  await openAdvanced('multiple', { prefills });
  await chooseLanguage(arabic);
  await submit();
  const { booking } = await closeConfirmation();
  expect(booking).toMatchObject({ gender: 'female', translator_levels: [3] });
});

test('sends the weekdays of a series in English even if the app is in Swedish', async () => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'sv' });
  const rowOf = (...key: Parameters<typeof get>) => new RegExp(`^${get(...key)}`);
  await open();
  await openTab('ADVANCE_BOOKING');
  await choose(rowOf('SELECT_BOOKING_TYPES'), { id: 'recurring', name: 'Återkommande' });
  await choose(rowOf('LANGUAGE'), arabic);
  await choose(rowOf('REPEAT_OPTIONS'), { id: 'weekly', name: 'Veckovis' });
  await choose(rowOf('SELECT_DAY'));
  await press(get('CREATE_NEW_BOOKING'));
  await screen.findByText(get('STILL_MISSING'));
  const everyDay = [1, 2, 3, 4, 5, 6, 7].map((id) => ({ id, name: `${id}` }));
  await choose(rowOf('SELECT_DAY'), ...everyDay);
  await press(get('CREATE_NEW_BOOKING'));
  const { booking, validationResponse } = await closeConfirmation();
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
  await chooseLanguage(arabic);
  const validation = { status: 'success', booking_field: {}, recurring_dates: [] };
  session.server.respond('recurring-bookings/validate', validation);
  await submit();
  expect((await closeMessage()).label).toBe(get('SERIES_WITHOUT_BOOKINGS'));
});

test.each([
  ['is rejected', 422],
  ['gets no response', 0],
])('keeps the order form when the request to validate it %s', async (_outcome, status) => {
  await open({ prefills: tomorrowMorning });
  await chooseLanguage(arabic);
  await selectType('On-site');
  session.server.fail('/validate', status, 'No', 1);
  await submit();
  expect((await closeMessage()).notificationType).toBe('warning');
  await openTab('ADVANCE_BOOKING');
  await openTab('NORMAL_BOOKING');
  await submit();
  const { booking } = await closeConfirmation();
  expect(booking).toMatchObject({ from_language_id: 3, type: 'physical' });
});

describe('placed orders', () => {
  const place = (order: BookingOrder) =>
    act(async () => {
      session.store.dispatch(bookings.actions.createBooking(order));
      await until(() => app.scenes.some(({ key }) => key === 'notificationModal'));
    });

  test('empties the order form after the order was placed', async () => {
    await open({ prefills: tomorrowMorning });
    await chooseLanguage(arabic);
    await submit();
    await place((await closeConfirmation()).booking);
    expect(isShown(/^Select language, Arabiska/)).toBe(false);
  });

  test('keeps the order form if the user has edited it before its order was placed', async () => {
    await open({ prefills: tomorrowMorning });
    await chooseLanguage(arabic);
    await submit();
    const { booking } = await closeConfirmation();
    await selectType('On-site');
    await place(booking);
    expect(isShown(/^Select language, Arabiska/)).toBe(true);
  });

  test('keeps the order form when a similar order for another customer was placed', async () => {
    await openAdvanced('colleague');
    await chooseLanguage(arabic);
    await choose(/^Customer/, colleague);
    await submit();
    const { booking } = await closeConfirmation();
    await place({ ...booking, customer_id: undefined, is_created_by_colleague: undefined });
    expect(isShown(/^Customer, Mikkel/)).toBe(true);
  });
});

test('orders with the interpreter levels of the profile, even if the levels load late', async () => {
  const respond = session.server.hold('/translator-levels');
  // Change the profile on the server, as from another device.
  const { customer_data } = session.server.data.people.find(({ id }) => id === 101)!;
  customer_data!.translator_levels_setting = [2];
  await open({ prefills: tomorrowMorning });
  await act(() => session.store.waitForAction('USER_SET_USER_DETAILS'));
  await chooseLanguage(arabic);
  await act(async () => {
    respond();
    await session.store.waitForAction('TRANSLATORS_SET_TRANSLATOR_LEVELS');
  });
  await submit();
  const { booking } = await closeConfirmation();
  expect(booking).toMatchObject({ gender: '', translator_levels: [2] });
});

test('shows the selected gender and interpreter level, and sends them with an order', async () => {
  await open({ prefills: tomorrowMorning });
  await chooseLanguage(arabic);
  await fireEvent.press(screen.getByRole('switch', { name: /^Add preferences/ }));
  await choose(/^Select Interpreter Preferences/, { code: 'female' }, { code: 'court', id: 3 });
  screen.getByText('Female, Certified Legal Interpreter');
  await submit();
  const { booking } = await closeConfirmation();
  expect(booking).toMatchObject({ gender: 'female', translator_levels: [3] });
});

describe('orders for next week', () => {
  const submitForNextWeek = async (checkVersion: () => Promise<unknown>) => {
    jest.spyOn(AppVersionService, 'updateApp').mockImplementationOnce(checkVersion as never);
    const dueDate = dayjs().add(5, 'days').format('YYYY-MM-DD');
    await open({ prefills: { ...tomorrowMorning, dueDate } });
    await chooseLanguage(arabic);
    await submit();
  };

  test('asks to update an old app before the order is confirmed', async () => {
    await submitForNextWeek(async () => ({ difference: 3 }));
    await waitFor(() => expect(alert.mock.calls[0][1]).toBe(get('NEW_APP_VERSION')));
    expect(session.store.getState().bookings.loading).toBe(false);
  });

  test("opens the order confirmation even if the app's version can't be checked", async () => {
    await submitForNextWeek(() => Promise.reject(new Error('no store')));
    await closeConfirmation();
    expect(session.store.getState().bookings.loading).toBe(false);
  });
});

describe('collected orders', () => {
  const { addLocalBooking } = bookings.actions;
  const collected = (): BookingOrder[] => session.store.getState().bookings.localBookings;

  /** Collects the order in the form, as the confirmation screen does after a press on "Add". */
  const collectOrder = async () => {
    await press('Add another booking');
    const { booking, advanceBooking } = await closeConfirmation();
    expect(advanceBooking).toMatchObject({ isAdd: true, isMultiple: true });
    await act(() => {
      advanceBooking.callback.clearNormalBookingStates();
      session.store.dispatch(addLocalBooking([booking]));
    });
    return booking as BookingOrder;
  };

  test('keeps the input for the next order when the user removes an earlier one from the list', async () => {
    await openAdvanced('multiple');
    await chooseLanguage(arabic);
    await collectOrder();
    await chooseLanguage(albanian);
    await press(/^Remove/);
    expect(isShown(/^Remove/)).toBe(false);
    expect(isShown(/^Select language, Albanska/)).toBe(true);
  });

  test('keeps unsent orders when the session expires, and hides them from other users', async () => {
    await openAdvanced('multiple');
    await chooseLanguage(arabic);
    await collectOrder();
    const signInAgain = async (id: number) => {
      session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
      await act(() => session.store.waitForAction('USER_LOGOUT'));
      await screen.unmount();
      await session.signIn(id);
      await open();
      await openTab('ADVANCE_BOOKING');
    };
    await signInAgain(101);
    expect(isShown(/^Remove/)).toBe(true);
    await signInAgain(102);
    expect(collected()).toEqual([]);
  });

  test('asks before it removes collected orders when the user chooses another kind of order', async () => {
    await openAdvanced('multiple');
    await chooseLanguage(arabic);
    await collectOrder();
    await chooseKind('multiple');
    expect(alert).not.toHaveBeenCalled();
    await chooseKind('colleague');
    expect(collected()).toHaveLength(1);
    await act(() => alert.mock.calls[0][2]!.at(-1)!.onPress!());
    expect(collected()).toEqual([]);
  });

  test('keeps collected orders when the customer opens another order form', async () => {
    await openAdvanced('multiple');
    await chooseLanguage(arabic);
    const order = await collectOrder();
    await screen.unmount();
    await openAdvanced('colleague', { copyOf: 7 });
    expect(collected()).toEqual([order]);
  });

  test.each([
    ['places the collected orders without a question if the form is empty', 0, async () => {}],
    [
      'asks before it drops the order in the form if a day was chosen',
      1,
      async () => {
        await press(/^Date/);
        await press(dayjs().locale('en').format('dddd LL'));
      },
    ],
    [
      'asks before it drops the order in the form if a booking type was chosen',
      1,
      () => selectType('On-site'),
    ],
  ])('%s', async (_title, questions, edit) => {
    // The form starts with the gender of a copied booking. The customer hasn't entered it, so
    // dropping it needs no question.
    await openAdvanced('multiple', { prefills: { gender: 'female' } });
    await chooseLanguage(arabic);
    const { date, time } = await collectOrder();
    await edit();
    await submit();
    expect(alert).toHaveBeenCalledTimes(questions);
    if (questions) await act(() => alert.mock.calls[0][2]!.at(-1)!.onPress!());
    expect((await closeMessage()).notificationType).toBe('success');
    expect(session.server.data.bookings.at(-1)!.due).toBe(`${date} ${time}`);
  });
});
