/*
 * Runs the booking details against a simulated server, to check how they complete a booking of
 * which a list knows only a few fields, follow changes made elsewhere and cope with failed
 * requests or damaged data. A typical test adds a booking to the server, renders it with few
 * fields and waits for a text that proves the rest has arrived. A later change on the server
 * reaches the screen only when something makes it load again, in several tests the action that
 * stores new lists. Customer tests sign in as user 101 first; the others run as interpreter 201,
 * the session's initial user.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { setUpSession } from '@/store/testing/session';
import { BookingDetails } from './BookingDetails';

const session = setUpSession();
/**
 * Read at the time of the call. A completed booking that is due now lies in the current month,
 * during which the interpreter can still report on it.
 */
const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss');

/** Returns the booking as a list contains it: most fields are missing. */
const listed = ({ id, type, status_id, due, updated_at }: ReturnType<typeof session.addBooking>) =>
  ({ id, type, status_id, due, updated_at }) as Booking;

test('loads the missing fields of a booking with one request', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ type: 'physical', translator_id: 201, status_id: 2 });
  await render(
    <BookingDetails booking={{ id, type: 'physical', status_id: 2 } as Booking} />,
    session.store,
  );
  screen.getByText('Booking detail');
  await act(() => session.store.waitForAction('SET_BOOKING_DETAILS'));
  // Counted only after the reply has been stored, so that a second request set off by the new
  // fields would be noticed. The slash and the question mark keep out longer ids that contain the
  // same digits.
  expect(session.requestLines(`/${id}?`)).toHaveLength(1);
});

test('shows the right end of a booking during which daylight saving time begins', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ translator_id: 201, status_id: 2 });
  // The reply is held back, so the times on the screen come from the booking passed in.
  session.server.hold(`/${id}?`);
  // In Sweden, clocks jump from 02:00 to 03:00 that night. The 120 minutes from 01:00 are one hour
  // before the jump and one after it, so the end is 04:00 and not 03:00.
  const times = { due: '2028-03-26 01:00:00', duration: 120 };
  const booking = { id, type: 'phone', status_id: 2, ...times } as Booking;
  await render(<BookingDetails booking={booking} />, session.store);
  screen.getByText(/,\s01:00.*04:00/);
});

test('hides status, customer and buttons once another interpreter has accepted the offer', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ customer_id: 101 });
  const booking = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingDetails booking={booking} />, session.store);
  await screen.findByText('Accept booking');

  // Changes the server only. The screen learns of interpreter 202 when the stored lists make it
  // load the booking again.
  session.server.advance(id, 'assigned', 202);
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText(/already been accepted by another/);
  // Checked after the message has appeared: an open offer shows none of these texts either, so an
  // earlier check would prove nothing.
  for (const text of [/Assigned/, 'Karin Ekström', 'Cancel booking'])
    expect(screen.queryByText(text)).toBeNull();
});

test("turns a missed booking into the interpreter's own when the agency assigns it to them", async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ missed_by: [201] });
  // Both flags stay true in the props for the whole test. The screen has to let the assignment
  // loaded from the server outweigh them.
  const booking = { id, type: 'phone', status_id: 1, isMissedBooking: true, reserved: true };
  await render(<BookingDetails booking={booking as Booking} />, session.store);
  await screen.findByText(/I changed my mind/);
  session.server.advance(id, 'assigned', 201);
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText('Cancel booking');
});

test('hides only those sections of the details that read a damaged field', async () => {
  mockNavigator('subBookingDetails');
  // React logs errors that an error boundary has caught. They are expected here and would only
  // clutter the output.
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const { id } = session.addBooking({});
  // Without the hold, the server's intact fields could replace the damaged ones before the checks.
  session.server.hold(`/${id}?`);
  // Neither a string nor a plain object has the map method of an array. Each of the two fields
  // breaks its own section, hence the two messages expected below.
  const offer = { id, type: 'phone', status_id: 1, specific_translators: 'all', countries: {} };
  await render(<BookingDetails booking={offer as never} />, session.store);
  expect(screen.getAllByText(`${id}: Something went wrong`, { exact: false })).toHaveLength(2);
  for (const text of ['Booking detail', 'Price list', 'Accept booking']) screen.getByText(text);
});

test('shows a spinner while the rejection of an offer is sent, even if the booking is still loading', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({});
  const release = session.server.hold(`/${id}?`);
  const booking = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingDetails booking={booking} />, session.store);
  // The booking is still loading at this point, which alone must not show the spinner. Otherwise,
  // finding it after the rejection would prove nothing.
  expect(screen.queryByLabelText('Loading')).toBeNull();
  await act(() => session.store.dispatch(bookings.actions.rejectBooking(booking)));
  screen.getByLabelText('Loading');
  // Lets the held reply through and waits until it is stored, so that no update arrives after the
  // test has ended.
  release();
  await act(() => session.store.waitForAction('SET_BOOKING_DETAILS'));
});

test('reloads open booking details after the lists, unless another scene covers them', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ type: 'physical', translator_id: 201, status_id: 2 });
  // Collects the listeners by event name, so that the test can call them itself. The extra key
  // isCovered serves as a switch: while it exists, the scene reports that it isn't focused.
  const listeners: Record<string, () => void> = {};
  const scene = {
    isFocused: () => !listeners.isCovered,
    addListener: (event: string, listener: () => void) => {
      listeners[event] = listener;
      return () => {};
    },
  };
  const booking = { id, type: 'physical', status_id: 2 } as Booking;
  await render(
    <NavigationContext value={scene as never}>
      <BookingDetails booking={booking} />
    </NavigationContext>,
    session.store,
  );
  await screen.findByText('Assigned');
  const reloadLists = (bookings: Booking[]) =>
    act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings }));

  session.server.advance(id, 'started');
  await reloadLists([]);
  await screen.findByText('Started');

  // Set before the blur listener runs, so that isFocused already gives the matching answer.
  listeners.isCovered = () => {};
  await act(() => listeners.blur());
  session.server.advance(id, 'completed');
  await reloadLists([]);
  // The two requests are the first load and the reload that showed Started. The lists stored while
  // the scene was covered have caused none.
  expect(session.requestLines(`/${id}?`)).toHaveLength(2);
  delete listeners.isCovered;
  // No lists are stored after this. Regaining focus has to be enough to catch up on the missed
  // change.
  await act(() => listeners.focus());
  await screen.findByText('Completed');
  await screen.findByText(get('REPORT_EXPENSES'));
});

test("updates the earnings when the booking's length changes", async () => {
  Config.SHOW_COST_OR_EARNING = 'true';
  mockNavigator('subBookingDetails');
  // The returned object is the server's own record, so assigning to it below changes what the next
  // request returns. The earnings follow the length at 6 kr a minute: 180 for 30 minutes, 360 for
  // 60.
  const job = session.addBooking({ translator_id: 201, status_id: 2, duration: 30 });
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText('180 kr');
  Object.assign(job, { duration: 60, updated_at: now() });
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText('360 kr');

  session.server.fail('/salary', 500);
  // The stamp is a minute ahead because now has a resolution of one second and could repeat the
  // previous value.
  Object.assign(job, { duration: 90, updated_at: dayjs().add(1, 'minute').format() });
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  // The old 360 kr would be wrong for 90 minutes, so the amount has to disappear if the new one
  // can't be loaded.
  await waitUntil(() => !screen.queryByText(/ kr/));
});

test('shows the price of a text translation as soon as the agency has set it', async () => {
  Config.SHOW_COST_OR_EARNING = 'true';
  await session.signIn(101);
  mockNavigator('subBookingDetails');
  // Takes an order without a price from the seeded data. The test depends on customer 101 having
  // one.
  const order = session.server.data.bookings.find(
    ({ customer_id, text_translation }) => customer_id === 101 && text_translation?.cost === '0.00',
  )!;
  await render(<BookingDetails booking={listed(order)} />, session.store);
  await screen.findByText('Cancel booking');
  session.server.advance(order.id, 'priced');
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText('1250 kr');
});

test("offers a retry if the missing fields of an offer couldn't be loaded", async () => {
  mockNavigator('subBookingDetails');
  const offer = session.addBooking({ countries: ['SY'] });
  // The last argument limits the failure to one request, so the retry succeeds.
  session.server.fail(`/${offer.id}?`, 500, {}, 1);
  await render(<BookingDetails booking={listed(offer)} />, session.store);
  await fireEvent.press(await screen.findByText('Refresh'));
  // The list entry lacks the countries, so this heading can appear only once the second request
  // has delivered them.
  await screen.findByText(get('COUNTRIES'));
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('offers a retry if the settings for the report buttons can’t be loaded', async () => {
  mockNavigator('subBookingDetails');
  const job = session.addBooking({
    type: 'physical',
    translator_id: 201,
    status_id: 4,
    due: now(),
  });
  session.server.fail('/invoice-setting', 500, {}, 1);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  const retryButton = await screen.findByText('Refresh');
  // As long as the settings are unknown, the button must stay away rather than appear on a guess.
  expect(screen.queryByText(get('REPORT_EXPENSES'))).toBeNull();
  await fireEvent.press(retryButton);
  await screen.findByText(get('REPORT_EXPENSES'));
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('shows the journey even if the server sends 0 instead of `false` for unpaid hours', async () => {
  mockNavigator('subBookingDetails');
  const travel_time = { travel_time: 25, travel_distance: 12, traveled_by: 'transit' } as never;
  const job = session.addBooking({
    type: 'physical',
    translator_id: 201,
    status_id: 4,
    travel_time,
  });
  // In JSX, a condition that yields false draws nothing, but one that yields 0 passes on the
  // number, which React Native can't draw outside a text.
  const travel_setting = { pay_travel_time: false, pay_inconvenience_travel_time: 0 };
  session.server.respond('/salary-setting', { data: { salaries_setting: { travel_setting } } });
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText(get('TRAVEL_TIME_OFF'));
  screen.getByText('25 min');
});

test('shows the rounded hours of a travel fee, and updates them after a new report', async () => {
  mockNavigator('subBookingDetails');
  const fee = { type: 'inconvenience-travel-time-fee', name: '', price: 90, unit: 'h' };
  const job = session.addBooking({
    type: 'physical',
    translator_id: 201,
    status_id: 4,
    pays_travel: true,
    travel_time: { id: 7, traveled_by: 'transit', travel_time: 90, travel_distance: 0 } as never,
    salary_items: [{ ...fee, quantity: 25 / 60 }],
  });
  const { rerender } = await render(<BookingDetails booking={listed(job)} />, session.store);
  // 25 / 60 is 0.41666…, which is rounded to two decimals. The whole number 2 below appears
  // without any.
  await screen.findByText(`0.42 ${get('HOUR')}`);
  job.salary_items = [{ ...fee, quantity: 2 }];
  // Passes a new object with the same values. The salary items aren't among its fields, so the new
  // hours can come only from another request.
  await rerender(<BookingDetails booking={listed(job)} />);
  await screen.findByText(`2 ${get('HOUR')}`);
});

test('offers no retry if the booking details are complete although a request has failed', async () => {
  Config.SHOW_COST_OR_EARNING = 'true';
  mockNavigator('subBookingDetails');
  const job = session.addBooking({ translator_id: 201, status_id: 4, due: now(), duration: 30 });
  // Both settings fail for the whole test, yet nothing on the screen is missing without them, so a
  // retry would be pointless.
  session.server.fail(/(salary|invoice)-setting/, 403);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText('180 kr');
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('offers customers a retry if the invoice settings can’t be loaded, but not the salary settings', async () => {
  await session.signIn(101);
  mockNavigator('subBookingDetails');
  const job = session.addBooking({
    customer_id: 101,
    translator_id: 201,
    status_id: 4,
    due: now(),
  });
  // This failure is permanent, while the one below happens once. Refresh can therefore disappear
  // after one press only if the salary settings don't count for customers.
  session.server.fail('/salary-setting', 403);
  session.server.fail('/invoice-setting', 500, {}, 1);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await fireEvent.press(await screen.findByText('Refresh'));
  await screen.findByText(get('COST'));
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('opens the form of an unsent message again when the customer has signed in again', async () => {
  await session.signIn(101);
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ customer_id: 101, status_id: 5 });
  const booking = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingDetails isMessageUnsent booking={booking} />, session.store);
  // Nothing has been pressed: isMessageUnsent alone has to open the form, although the booking
  // passed in still has status 1 and the server's has 5.
  await screen.findByLabelText(get('MESSAGE_TO_CONVEY'));
});
