import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as appInFront from '@/platform/appState';
import { bookings } from '@/store/bookings';
import { socketio } from '@/store/socketio';
import { setUpSession, until } from '@/store/testing/session';
import { pullToRefresh } from '../../interpreter/testing/interpreterSession';
import { BookingToReportOn, HistoricBooking, PlannedBookings } from './BookingLists';
import { MyBooking } from './MyBooking';

const session = setUpSession();
const user = () => session.store.getState().user;
const waitForText = (text: RegExp | string) =>
  act(() => until(() => screen.queryAllByText(text)[0]));

beforeEach(() => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
});

test('shows immediate and other bookings in two collapsible sections', async () => {
  const { id } = session.addBooking({ translator_id: 201, status_id: 2 });
  await render(<MyBooking />, session.store);
  await waitForText(String(id));
  const header = screen.getByRole('button', { name: /^Emergency Booking, 1$/ });
  expect(header).toBeCollapsed();
  await fireEvent.press(header);
  expect(header).toBeExpanded();
  expect(screen.queryByText(String(id))).toBeNull();
  await waitForText(String(session.store.getState().bookings.myEmergencyBookings[0].id));
});

test('shows an immediate booking that matches the filter', async () => {
  const { id } = session.addBooking({ translator_id: 201, status_id: 2, is_immediate: true });
  await render(<MyBooking />, session.store);
  await act(() =>
    session.store.dispatch({
      type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
      payload: { bookingNumber: String(id) },
    }),
  );
  await waitForText(String(id));
  expect(screen.queryByText('No bookings match the filter')).toBeNull();
});

test('shows no bookings or counts of the previous filter if loading with the new one fails', async () => {
  const { id } = session.addBooking({ translator_id: 201, status_id: 2 });
  await render(<MyBooking />, session.store);
  await waitForText(String(id));
  const changeFilter = (payload: object | null) =>
    act(() =>
      session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload } as never),
    );
  session.server.fail('/core/bookings?', 500);
  await changeFilter({ bookingNumber: '1' });
  await waitForText(/problem with your connection/);
  expect(screen.queryByText(String(id))).toBeNull();

  session.server.clearFaults();
  await changeFilter({ bookingNumber: '2' });
  const emptyHeader = () => screen.queryByRole('button', { name: 'Standard Bookings, 0' });
  await act(() => until(emptyHeader));
  session.server.fail('/core/bookings?', 500);
  await changeFilter(null);
  await waitForText(/problem with your connection/);
  expect(emptyHeader()).toBeNull();
});

test("doesn't say that there are no bookings if only one section is empty", async () => {
  session.server.data.bookings.length = 0;
  session.addBooking({ id: 6001, translator_id: 201, status_id: 2 });
  await render(<MyBooking />, session.store);
  await act(() => until(() => screen.queryByRole('button', { name: /^Standard Bookings, 1$/ })));
  await fireEvent.press(screen.getByRole('button', { name: /^Emergency Booking, 0$/ }));
  expect(screen.queryByText(/You have not accepted any bookings/)).toBeNull();
});

test('reloads all loaded pages of bookings when the app returns to the foreground', async () => {
  let returnToForeground = () => {};
  jest.spyOn(appInFront, 'onForeground').mockImplementation((callback) => {
    returnToForeground = callback;
    return () => {};
  });
  for (let count = 0; count < 60; count += 1)
    session.addBooking({ translator_id: 201, status_id: 2 });
  session.store.dispatch(socketio.actions.init());
  await render(<MyBooking />, session.store);
  const rows = () => session.store.getState().bookings.myBookings.normal.length;
  await act(() => until(() => rows() === 50));
  await act(() => void session.store.dispatch(bookings.actions.getMyBooking({ page: 2 })));
  await act(() => until(() => rows() > 50));
  const loadedCount = rows();
  session.server.data.bookings.at(-1)!.status_id = 4;
  await act(() => returnToForeground());
  await act(() => until(() => rows() !== loadedCount));
  expect(rows()).toBe(loadedCount - 1);
});

test('shows cached bookings and an error without a connection', async () => {
  const cached = { ...session.addBooking(), is_immediate: false, customer_type: { id: 1 } };
  new BookingCache().setMyBooking({
    id: 201,
    data: JSON.stringify({ emergency: [], normal: [cached] }),
  });
  session.server.fail('/core/bookings?', 0);
  await render(<MyBooking />, session.store);
  await waitForText(String(cached.id));
  await waitForText(/problem with your connection/);
  screen.getByRole('button', { name: /^Standard Bookings, 1$/ });
});

test.each([
  ['planned bookings', PlannedBookings, '/planned-bookings'],
  ['bookings to report on', BookingToReportOn, '/historic'],
])('shows an error if the %s can’t be reloaded', async (_, List, path) => {
  await render(<List />, session.store);
  const waitForRequests = (times: number) =>
    act(() => until(() => session.requestLines(path).length === times));
  await waitForRequests(1);
  session.server.fail(path, 500);
  await pullToRefresh();
  await waitForRequests(2);
  await waitForText(/problem with your connection/);
});

test('loads past bookings again after a failure, even if other bookings are still loading', async () => {
  session.server.fail('/historic', 500, {}, 1);
  session.server.hold(/core\/bookings\?/);
  session.store.dispatch(bookings.actions.getMyBooking());
  session.store.dispatch(bookings.actions.getHistory());
  await session.store.waitForAction('LOAD_FAILED');
  await render(<HistoricBooking />, session.store);
  await waitForText('5036');
});

test('clears the filter when the list of past bookings is closed', async () => {
  const filter = { bookingNumber: '5036' };
  const history = await render(<HistoricBooking />, session.store);
  await waitForText('5036');
  await act(() =>
    session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: filter }),
  );
  await act(() => until(() => session.requestLines('filter[id]=5036').length));

  await history.unmount();
  expect(user().bookingViewPreference).toBeNull();
  await until(() => session.requestLines('/core/bookings?').length);
});

test('reloads the list of past bookings after the filter was changed', async () => {
  await render(<HistoricBooking />, session.store);
  await waitForText('5036');
  await fireEvent.press(screen.getByRole('button', { name: 'Filter' }));
  const { key, params } = app.scenes.at(-1)!;
  expect([key, params]).toEqual([
    'bookingFilter',
    { hideCustomerField: true, initialFilter: null, onFinish: expect.any(Function) },
  ]);
  const before = session.requestLines('/historic').length;
  await act(() => params!.onFinish());
  expect(app.scenes).toEqual([]);
  await act(() => until(() => session.requestLines('/historic').length > before));
});
