import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as appInFront from '@/platform/appState';
import { bookings } from '@/store/bookings';
import { socketio } from '@/store/socketio';
import { openSession, until } from '@/store/testing/session';
import { pullToRefresh } from '../../interpreter/testing/interpreterSession';
import { BookingToReportOn, HistoricBooking, MyBooking, PlannedBookings } from './BookingLists';

const session = openSession();
const user = () => session.store.getState().user;
const shown = (text: RegExp | string) => act(() => until(() => screen.queryAllByText(text)[0]));

beforeEach(() => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
});

test('immediate bookings and the others stand apart, with how many there are', async () => {
  const { id } = session.addBooking({ translator_id: 201, status_id: 2 });
  await render(<MyBooking />, session.store);
  await shown(String(id));
  const header = screen.getByRole('button', { name: /^Emergency Booking, 1$/ });
  expect(header).toBeCollapsed();
  await fireEvent.press(header);
  expect(header).toBeExpanded();
  expect(screen.queryByText(String(id))).toBeNull();
  await shown(String(session.store.getState().bookings.myEmergencyBookings[0].id));
});

test('who was at a later page finds it still there when the app comes to the front again', async () => {
  let comeBack = () => {};
  jest.spyOn(appInFront, 'onForeground').mockImplementation((look) => {
    comeBack = look;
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
  const all = rows();
  session.server.data.bookings.at(-1)!.status_id = 4;
  await act(() => comeBack());
  await act(() => until(() => rows() !== all));
  expect(rows()).toBe(all - 1);
});

test('without a connection the list stands as the device has kept it, and says so', async () => {
  const kept = { ...session.addBooking(), is_immediate: false, customer_type: { id: 1 } };
  new BookingCache().setMyBooking({
    id: 201,
    data: JSON.stringify({ emergency: [], normal: [kept] }),
  });
  session.server.fail('/core/bookings?', 0);
  await render(<MyBooking />, session.store);
  await shown(String(kept.id));
  await shown(/problem with your connection/);
  screen.getByRole('button', { name: /^Standard Bookings, 1$/ });
});

test.each([
  ['PLANNED_BOOKINGS', PlannedBookings, '/planned-bookings'],
  ['BOOKING_TO_REPORT_ON', BookingToReportOn, '/historic'],
])('the list %s says that it did not come anew', async (_, List, path) => {
  await render(<List />, session.store);
  const asked = (times: number) =>
    act(() => until(() => session.requestLines(path).length === times));
  await asked(1);
  session.server.fail(path, 500);
  await pullToRefresh();
  await asked(2);
  await shown(/problem with your connection/);
});

test('past bookings that failed to come are asked for again, while others are still on their way', async () => {
  session.server.fail('/historic', 500, {}, 1);
  session.server.hold(/core\/bookings\?/);
  session.store.dispatch(bookings.actions.getMyBooking());
  session.store.dispatch(bookings.actions.getHistory());
  await session.store.waitForAction('LOAD_FAILED');
  await render(<HistoricBooking />, session.store);
  await shown('5036');
});

test('the filter of one list never hides jobs in the other', async () => {
  const filter = { bookingNumber: '5036' };
  const history = await render(<HistoricBooking />, session.store);
  await shown('5036');
  await act(() =>
    session.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: filter }),
  );
  await act(() => until(() => session.requestLines('filter[id]=5036').length));

  await history.unmount();
  expect(user().bookingViewPreference).toBeNull();
  await until(() => session.requestLines('/core/bookings?').length);
});

test('the filter opens as it is, and loads the list when it is done', async () => {
  await render(<HistoricBooking />, session.store);
  await shown('5036');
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
