import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { BookingCache } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as appInFront from '@/platform/appInFront';
import { bookings } from '@/store/bookings';
import { socketio } from '@/store/socketio';
import { openSession, until } from '@/store/testing/session';
import { pull } from '../../interpreter/testing/phone';
import { BookingToReportOn, HistoricBooking, MyBooking, PlannedBookings } from './BookingLists';

const phone = openSession();
const user = () => phone.store.getState().user;
const shown = (text: RegExp | string) => act(() => until(() => screen.queryAllByText(text)[0]));

beforeEach(() => {
  phone.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
});

test('immediate bookings and the others stand apart, with how many there are', async () => {
  const { id } = phone.book({ translator_id: 201, status_id: 2 });
  await render(<MyBooking />, phone.store);
  await shown(String(id));
  const header = screen.getByRole('button', { name: /^Emergency Booking, 1$/ });
  expect(header).toBeCollapsed();
  await fireEvent.press(header);
  expect(header).toBeExpanded();
  expect(screen.queryByText(String(id))).toBeNull();
  await shown(String(phone.store.getState().bookings.myEmergencyBookings[0].id));
});

test('who was at a later page finds it still there when the app comes to the front again', async () => {
  let comeBack = () => {};
  jest.spyOn(appInFront, 'onReturn').mockImplementation((look) => {
    comeBack = look;
    return () => {};
  });
  for (let count = 0; count < 60; count += 1) phone.book({ translator_id: 201, status_id: 2 });
  phone.store.dispatch(socketio.actions.init());
  await render(<MyBooking />, phone.store);
  const rows = () => phone.store.getState().bookings.myBookings.normal.length;
  await act(() => until(() => rows() === 50));
  await act(() => void phone.store.dispatch(bookings.actions.getMyBooking({ page: 2 })));
  await act(() => until(() => rows() > 50));
  const all = rows();
  phone.agency.data.bookings.at(-1)!.status_id = 4;
  await act(() => comeBack());
  await act(() => until(() => rows() !== all));
  expect(rows()).toBe(all - 1);
});

test('without a connection the list stands as the device has kept it, and says so', async () => {
  const kept = { ...phone.book(), is_immediate: false, customer_type: { id: 1 } };
  new BookingCache().setMyBooking({
    id: 201,
    data: JSON.stringify({ emergency: [], normal: [kept] }),
  });
  phone.agency.fail('/core/bookings?', 0);
  await render(<MyBooking />, phone.store);
  await shown(String(kept.id));
  await shown(/problem with your connection/);
  screen.getByRole('button', { name: /^Standard Bookings, 1$/ });
});

test.each([
  ['PLANNED_BOOKINGS', PlannedBookings, '/planned-bookings'],
  ['BOOKING_TO_REPORT_ON', BookingToReportOn, '/historic'],
])('the list %s says that it did not come anew', async (_, List, path) => {
  await render(<List />, phone.store);
  const asked = (times: number) => act(() => until(() => phone.requests(path).length === times));
  await asked(1);
  phone.agency.fail(path, 500);
  await pull();
  await asked(2);
  await shown(/problem with your connection/);
});

test('past bookings that failed to come are asked for again, while others are still on their way', async () => {
  phone.agency.fail('/historic', 500, {}, 1);
  phone.agency.hold(/core\/bookings\?/);
  phone.store.dispatch(bookings.actions.getMyBooking());
  phone.store.dispatch(bookings.actions.getHistory());
  await phone.store.hears('LOAD_FAILED');
  await render(<HistoricBooking />, phone.store);
  await shown('5036');
});

test('the filter of one list never hides jobs in the other', async () => {
  const filter = { bookingNumber: '5036' };
  const history = await render(<HistoricBooking />, phone.store);
  await shown('5036');
  await act(() =>
    phone.store.dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: filter }),
  );
  await act(() => until(() => phone.requests('filter[id]=5036').length));

  await history.unmount();
  expect(user().bookingViewPreference).toBeNull();
  await until(() => phone.requests('/core/bookings?').length);
});

test('the filter opens as it is, and loads the list when it is done', async () => {
  await render(<HistoricBooking />, phone.store);
  await shown('5036');
  await fireEvent.press(screen.getByRole('button', { name: 'Filter' }));
  const { key, params } = app.scenes.at(-1)!;
  expect([key, params]).toEqual([
    'bookingFilter',
    { hideCustomerField: true, initialFilter: null, onFinish: expect.any(Function) },
  ]);
  const before = phone.requests('/historic').length;
  await act(() => params!.onFinish());
  expect(app.scenes).toEqual([]);
  await act(() => until(() => phone.requests('/historic').length > before));
});
