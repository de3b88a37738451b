import { act, fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { render, dispatchedTypes } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { fontSizes } from '@/core/theme';
import * as mail from '@/platform/mail';
import { store } from '@/store';
import { CustomDrawer } from './CustomDrawer';

const dispatch = store.dispatch;

/** Taps a row as a customer; gives what it asked of the scenes and of the store. */
const tap = async (name: string, bookingViewPreference: object | null = null) => {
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
  return { asked: calls, types: dispatchedTypes(actions) };
};
afterEach(() => jest.restoreAllMocks());

test('a list opens unfiltered, and is loaded anew only when there was a filter', async () => {
  const plain = await tap('Past Bookings');
  expect(plain.asked).toEqual(['closeDrawer', 'open historicbooking']);
  expect(plain.types).toEqual(['ROUTE_CHANGE']);

  const filtered = await tap('Past Bookings', { language: 3 });
  expect(filtered.types).toEqual([
    'ROUTE_CHANGE',
    'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
    'BOOKING_GET_BOOKING_HISTORY',
  ]);
});

test('with the largest letters no label is drawn smaller: the entries stand one under the other', async () => {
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

test('signing out also takes the bookings out of the device calendar', async () => {
  const { asked, types } = await tap('Log out');
  expect(types).toEqual([
    'AUTH_ON_LOGOUT',
    'CALENDAR_REMOVE_ALL_BOOKINGS_IN_NATIVE_CALENDAR',
    'ROUTE_CHANGE',
  ]);
  expect(asked).toEqual([]);
});

test('without a mail account, whoever wants support reads where to write', async () => {
  jest.spyOn(mail, 'composeMail').mockRejectedValue(new Error('No mail account'));
  expect((await tap('Technical support')).asked).toEqual(['open notificationModal']);
});
