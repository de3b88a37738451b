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
const now = () => dayjs().format('YYYY-MM-DD HH:mm:ss');

/** A booking of the agency's, as a list opens it. */
const listed = ({ id, type, status_id, due, updated_at }: ReturnType<typeof session.addBooking>) =>
  ({ id, type, status_id, due, updated_at }) as Booking;

test('it stands with what the list knew, and asks for the rest once', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ type: 'physical', translator_id: 201, status_id: 2 });
  await render(
    <BookingDetails booking={{ id, type: 'physical', status_id: 2 } as Booking} />,
    session.store,
  );
  screen.getByText('Booking detail');
  await act(() => session.store.waitForAction('SET_BOOKING_DETAILS'));
  expect(session.requestLines(`/${id}?`)).toHaveLength(1);
});

test('an offer that another interpreter took tells no more than that', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ customer_id: 101 });
  const booking = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingDetails booking={booking} />, session.store);
  await screen.findByText('Accept booking');

  session.server.advance(id, 'assigned', 202);
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText(/already been accepted by another/);
  for (const text of [/Assigned/, 'Karin Ekström', 'Cancel booking'])
    expect(screen.queryByText(text)).toBeNull();
});

test('a missed booking that the agency gives to the interpreter becomes one of theirs', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ missed_by: [201] });
  const booking = { id, type: 'phone', status_id: 1, isMissedBooking: true, reserved: true };
  await render(<BookingDetails booking={booking as Booking} />, session.store);
  await screen.findByText(/I changed my mind/);
  session.server.advance(id, 'assigned', 201);
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText('Cancel booking');
});

test('a field that holds something else costs its own rows, and nothing around them', async () => {
  mockNavigator('subBookingDetails');
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const { id } = session.addBooking({});
  session.server.hold(`/${id}?`);
  const offer = { id, type: 'phone', status_id: 1, specific_translators: 'all', countries: {} };
  await render(<BookingDetails booking={offer as never} />, session.store);
  expect(screen.getAllByText(`${id}: Something went wrong`, { exact: false })).toHaveLength(2);
  for (const text of ['Booking detail', 'Price list', 'Accept booking']) screen.getByText(text);
});

test('what the user decides while the booking is still being fetched shows that it is under way', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({});
  const letGo = session.server.hold(`/${id}?`);
  const booking = { id, type: 'phone', status_id: 1 } as Booking;
  await render(<BookingDetails booking={booking} />, session.store);
  expect(screen.queryByLabelText('Loading')).toBeNull();
  await act(() => session.store.dispatch(bookings.actions.rejectBooking(booking)));
  screen.getByLabelText('Loading');
  letGo();
  await act(() => session.store.waitForAction('SET_BOOKING_DETAILS'));
});

test('it follows what becomes of the booking elsewhere, but only in front of the user', async () => {
  mockNavigator('subBookingDetails');
  const { id } = session.addBooking({ type: 'physical', translator_id: 201, status_id: 2 });
  const hear: Record<string, () => void> = {};
  const scene = {
    isFocused: () => !hear.isCovered,
    addListener: (event: string, listener: () => void) => {
      hear[event] = listener;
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
  const listsAre = (bookings: Booking[]) =>
    act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings }));

  session.server.advance(id, 'started');
  await listsAre([]);
  await screen.findByText('Started');

  hear.isCovered = () => {};
  await act(() => hear.blur());
  session.server.advance(id, 'completed');
  await listsAre([]);
  expect(session.requestLines(`/${id}?`)).toHaveLength(2);
  delete hear.isCovered;
  await act(() => hear.focus());
  await screen.findByText('Completed');
  await screen.findByText(get('REPORT_EXPENSES'));
});

test('what it pays follows a change of its length', async () => {
  Config.SHOW_COST_OR_EARNING = 'true';
  mockNavigator('subBookingDetails');
  const job = session.addBooking({ translator_id: 201, status_id: 2, duration: 30 });
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText('180 kr');
  Object.assign(job, { duration: 60, updated_at: now() });
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await screen.findByText('360 kr');

  session.server.fail('/salary', 500);
  Object.assign(job, { duration: 90, updated_at: dayjs().add(1, 'minute').format() });
  await act(() => session.store.dispatch({ type: 'BOOKING_SET_POTENTIAL_BOOKINGS', bookings: [] }));
  await waitUntil(() => !screen.queryByText(/ kr/));
});

test('an offer that couldn’t be loaded whole says so: a list doesn’t know all that it asks for', async () => {
  mockNavigator('subBookingDetails');
  const offer = session.addBooking({ countries: ['SY'] });
  session.server.fail(`/${offer.id}?`, 500, {}, 1);
  await render(<BookingDetails booking={listed(offer)} />, session.store);
  await fireEvent.press(await screen.findByText('Refresh'));
  await screen.findByText(get('COUNTRIES'));
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('what can be reported doesn’t disappear with a failure: it can be asked again', async () => {
  mockNavigator('subBookingDetails');
  const job = session.addBooking({
    type: 'physical',
    translator_id: 201,
    status_id: 4,
    due: now(),
  });
  session.server.fail('/invoice-setting', 500, {}, 1);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  const again = await screen.findByText('Refresh');
  expect(screen.queryByText(get('REPORT_EXPENSES'))).toBeNull();
  await fireEvent.press(again);
  await screen.findByText(get('REPORT_EXPENSES'));
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('a journey is shown also where its inconvenience isn’t paid, which may be said by a number', async () => {
  mockNavigator('subBookingDetails');
  const travel_time = { travel_time: 25, travel_distance: 12, traveled_by: 'transit' } as never;
  const job = session.addBooking({
    type: 'physical',
    translator_id: 201,
    status_id: 4,
    travel_time,
  });
  const travel_setting = { pay_travel_time: false, pay_inconvenience_travel_time: 0 };
  session.server.fail('/salary-setting', 200, { data: { salaries_setting: { travel_setting } } });
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText(get('TRAVEL_TIME_OFF'));
  screen.getByText('25 min');
});

test('a failure by which nothing is missing isn’t told', async () => {
  Config.SHOW_COST_OR_EARNING = 'true';
  mockNavigator('subBookingDetails');
  const job = session.addBooking({ translator_id: 201, status_id: 4, due: now(), duration: 30 });
  session.server.fail(/(salary|invoice)-setting/, 403);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await screen.findByText('180 kr');
  expect(screen.queryByText('Refresh')).toBeNull();
});

test('a customer is only told of a failure that keeps the invoice from them', async () => {
  await session.signIn(101);
  mockNavigator('subBookingDetails');
  const job = session.addBooking({
    customer_id: 101,
    translator_id: 201,
    status_id: 4,
    due: now(),
  });
  session.server.fail('/salary-setting', 403);
  session.server.fail('/invoice-setting', 500, {}, 1);
  await render(<BookingDetails booking={listed(job)} />, session.store);
  await fireEvent.press(await screen.findByText('Refresh'));
  await screen.findByText(get('COST'));
  expect(screen.queryByText('Refresh')).toBeNull();
});
