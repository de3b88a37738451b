import { act, fireEvent, screen, within } from '@testing-library/react-native';
import { Profiler } from 'react';
import { render, dispatchedTypes } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import type { ActionType } from '@/core/actionTypes';
import { Config } from '@/core/config';
import { CustomDrawer } from '@/screens/menu/CustomDrawer';
import { store } from '@/store';
import { TabBar } from './TabBar';

const dispatch = (type: ActionType, fields: object) =>
  act(() => store.dispatch({ type, ...fields }));

const renderBar = async (role: 'CUSTOMER' | 'TRANSLATOR') => {
  await dispatch('USER_SET_PREFERRED_LANGUAGE', { payload: 'en' });
  await dispatch(`USER_SET_${role}`, { userType: 2 });
  const { calls } = mockNavigator('dashboard');
  const actions = jest.spyOn(store, 'dispatch').mockImplementation((action) => action);
  actions.mockClear();
  await render(<TabBar />);
  return { asked: calls, types: () => dispatchedTypes(actions) };
};
afterEach(() => jest.restoreAllMocks());
// Stop the sagas: Jest doesn't exit while they retry failed requests.
afterAll(() => void store.dispatch({ type: 'ACCOUNT_LEFT' }));

test.each([
  ['QMAPP', 'CUSTOMER', 'Emergency booking, New booking, My bookings, Notifications'],
  ['QMAPP', 'TRANSLATOR', 'Potential bookings, My bookings, Notifications'],
  ['ZEBAPP', 'CUSTOMER', 'New booking, Emergency booking, My bookings'],
  ['ZEBAPP', 'TRANSLATOR', 'My bookings, Potential bookings'],
] as const)(
  'shows the tabs of the brand %s for the role %s: %s',
  async (edition, role, expected) => {
    jest.replaceProperty(Config, 'ENV', edition);
    // Switch the dictionary off: it would add another tab.
    jest.replaceProperty(Config, 'DICTIONARY', 'false');
    await renderBar(role);
    const titles = screen.getAllByRole('tab').map((tab) => within(tab).getByText(/[a-z]{4}/));
    expect(titles.map(({ props }) => props.children).join(', ')).toBe(expected);
  },
);

test('shows the sum of unread notifications and messages in the tab bar', async () => {
  const payload = { total_unread_notifications: 2, total_unread_inbox_notifications: 3 };
  await dispatch('SET_NOTIFICATIONS', { payload });
  await renderBar('CUSTOMER');
  expect(screen.getByText('5')).toBeTruthy();
});

test('removes the filter of "My bookings" and reloads the list when its tab is pressed', async () => {
  const press = () => fireEvent.press(screen.getByRole('tab', { name: /My bookings/ }));
  const plain = await renderBar('CUSTOMER');
  await press();
  expect(plain.types()).toEqual(['GET_NOTIFICATIONS', 'ROUTE_CHANGE']);
  expect(plain.asked).toEqual(['open customerMyBooking']);

  jest.restoreAllMocks();
  await dispatch('USER_SET_BOOKING_USER_VIEW_PREFERENCE', { payload: { language: 3 } });
  const filtered = await renderBar('CUSTOMER');
  await press();
  expect(filtered.types().slice(1)).toEqual([
    'USER_SET_BOOKING_USER_VIEW_PREFERENCE',
    'BOOKING_GET_MY_BOOKING',
    'ROUTE_CHANGE',
  ]);
});

test('hides the tab bar while an immediate phone booking fills the screen, until it is minimized', async () => {
  await renderBar('CUSTOMER');
  jest.restoreAllMocks();
  await dispatch('LANGUAGE_LINE_SET_OPEN', { payload: true });
  expect(screen.queryAllByRole('tab')).toHaveLength(0);
  await dispatch('LANGUAGE_LINE_SET_MINIMIZED', { payload: true });
  expect(screen.queryAllByRole('tab')).toHaveLength(4);
  await dispatch('LANGUAGE_LINE_RESET_STATES', {});
});

test.each([
  ['tab bar', TabBar],
  ['side menu', CustomDrawer],
])(
  're-renders the %s when the language changes, but not for unrelated changes of the store',
  async (_, Frame) => {
    await dispatch('USER_SET_CUSTOMER', { userType: 2 });
    await dispatch('USER_SET_PREFERRED_LANGUAGE', { payload: 'en' });
    const onRender = jest.fn();
    await render(
      <Profiler id="frame" onRender={onRender}>
        <Frame />
      </Profiler>,
    );
    onRender.mockClear();
    await dispatch('USER_SET_LOADING', { payload: true });
    await dispatch('BOOKING_SET_LOADING', { payload: true });
    expect(onRender).not.toHaveBeenCalled();
    await dispatch('USER_SET_PREFERRED_LANGUAGE', { payload: 'sv' });
    screen.getByText('Mina bokningar');
  },
);
