import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { render, dispatchedTypes } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { fontSizes } from '@/core/theme';
import * as mail from '@/platform/mail';
import { store } from '@/store';
import { CustomDrawer } from './CustomDrawer';

const dispatch = store.dispatch;

const pressAsCustomer = async (name: string, bookingViewPreference: object | null = null) => {
  await act(() => {
    dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' });
    dispatch({ type: 'USER_SET_CUSTOMER', userType: 2 });
    dispatch({ type: 'USER_SET_BOOKING_USER_VIEW_PREFERENCE', payload: bookingViewPreference });
  });
  const { calls } = mockNavigator('dashboard');
  const actions = jest.spyOn(store, 'dispatch').mockImplementation((action) => action);
  actions.mockClear();
  await render(<CustomDrawer />);
  await fireEvent.press(screen.getByRole('button', { name }));
  return { navigation: calls, types: dispatchedTypes(actions) };
};
afterEach(() => jest.restoreAllMocks());

test('opens a list of bookings from the menu unfiltered, and reloads it only if a filter was set', async () => {
  const plain = await pressAsCustomer('Past Bookings');
  expect(plain.navigation).toEqual(['closeDrawer', 'open historicbooking']);
  expect(plain.types).toEqual(['ROUTE_CHANGE']);

  const filtered = await pressAsCustomer('Past Bookings', { language: 3 });
  expect(filtered.types).toEqual([
    'ROUTE_CHANGE',
    'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
    'BOOKING_GET_BOOKING_HISTORY',
  ]);
});

test("shows the menu as a list when large labels don't fit into three columns", async () => {
  const sizeOf = (label: string) =>
    StyleSheet.flatten(screen.getByText(label).props.style).fontSize;
  const setText = (payload: number) =>
    act(() => void dispatch({ type: 'APP_SET_FONT_CLASS', payload }));
  await act(() => void dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'ger' }));
  await setText(5);
  await render(<CustomDrawer />);
  await fireEvent(screen.getByRole('heading'), 'layout', {
    nativeEvent: { layout: { width: 320 } },
  });
  expect(sizeOf('Nachrichtendienst')).toBe(fontSizes().h4);
  await setText(3);
});

test('removes the bookings from the device calendar when the user signs out', async () => {
  const { navigation, types } = await pressAsCustomer('Log out');
  expect(types).toEqual([
    'AUTH_ON_LOGOUT',
    'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
    'ROUTE_CHANGE',
  ]);
  expect(navigation).toEqual([]);
});

test('shows the support address if the device has no mail account', async () => {
  jest.spyOn(mail, 'composeMail').mockRejectedValue(new Error('No mail account'));
  expect((await pressAsCustomer('Technical support')).navigation).toEqual([
    'open notificationModal',
  ]);
});
