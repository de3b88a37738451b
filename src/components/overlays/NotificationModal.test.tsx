import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { BackHandler } from 'react-native';
import { modalButtons } from '@/core/modalButtons';
import { store } from '@/store';
import { Button } from '../basics/Button';
import { render } from '../testing/render';
import { mockNavigator } from '../testing/mockNavigator';
import { NotificationModal } from './NotificationModal';

beforeAll(() => act(() => store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' })));
afterEach(() => jest.useRealTimers());

test.each([
  ['closes a success message', 'success', 'dashboard', ['pop']],
  ['closes a warning', 'warning', 'dashboard', ['pop']],
  [
    'closes a warning and the question about conflicting bookings below it',
    'warning',
    'multiBookingConfirmationModal',
    ['pop', 'pop'],
  ],
  [
    'closes the question about conflicting bookings and opens the jobs after a success message',
    'success',
    'multiBookingConfirmationModal',
    ['pop', 'pop', 'open translatorMyBooking'],
  ],
] as const)('%s when the user presses OK', async (_title, notificationType, previous, expected) => {
  jest.useFakeTimers();
  const { calls } = mockNavigator('notificationModal', previous);
  await render(
    <NotificationModal notificationType={notificationType} label="Done" renderButtons={null} />,
  );
  await fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  await act(() => jest.runOnlyPendingTimers());
  expect(calls).toEqual(expected);
});

test('shows the title, the text and the buttons of a question', async () => {
  const { calls } = mockNavigator('notificationModal', 'dashboard');
  const accept = jest.fn();
  await render(
    <NotificationModal
      label="Accept 123?"
      title="Sure"
      renderHtml="<p>The terms</p>"
      renderButtons={modalButtons({ title: 'Accept', onPress: accept })}
    />,
  );
  expect(screen.getByRole('heading')).toHaveTextContent('Sure');
  expect(screen.getByLabelText('Accept 1,2,3?')).toBeTruthy();
  expect(screen.getByText('The terms')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'OK' })).toBeNull();
  await fireEvent.press(screen.getByRole('button', { name: 'Accept' }));
  expect(accept).toHaveBeenCalledTimes(1);
  expect(calls).toEqual([]);
});

test('answers a question only once on a double tap', async () => {
  let isFocused = true;
  const accept = jest.fn(() => void (isFocused = false));
  const navigation = { isFocused: () => isFocused, addListener: () => {} } as any;
  await render(
    <NavigationContext value={navigation}>
      <NotificationModal renderButtons={modalButtons({ title: 'Accept', onPress: accept })} />
    </NavigationContext>,
  );
  const button = screen.getByRole('button', { name: 'Accept' });
  for (const _tap of [1, 2]) await fireEvent.press(button);
  expect(accept).toHaveBeenCalledTimes(1);
});

test("closes a message with Android's back key, but not a question", async () => {
  const { calls } = mockNavigator('notificationModal', 'dashboard');
  const addBackListener = jest.spyOn(BackHandler, 'addEventListener');
  const pressBackKey = () => act(() => (addBackListener.mock.calls.at(-1)![1] as () => boolean)());
  await render(<NotificationModal label="Sure?" renderButtons={() => <Button title="Yes" />} />);
  expect(await pressBackKey()).toBe(true);
  expect(calls).toEqual([]);
  await screen.rerender(<NotificationModal label="Done" />);
  await pressBackKey();
  expect(calls).toEqual(['pop']);
});

test('calls `onClosed` once when a message closes or another one replaces it', async () => {
  const [first, second] = [jest.fn(), jest.fn()];
  await render(<NotificationModal label="One" onClosed={first} />);
  await screen.rerender(<NotificationModal label="Two" onClosed={second} />);
  expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
  await screen.unmount();
  expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([1, 1]);
});

test('hides a message while another scene covers it', async () => {
  jest.useFakeTimers();
  const listeners: Record<string, () => void> = {};
  const addListener = (event: string, listener: () => void) => void (listeners[event] = listener);
  await render(
    <NavigationContext value={{ isFocused: () => true, addListener } as any}>
      <NotificationModal label="Done" />
    </NavigationContext>,
  );
  await act(() => listeners.blur());
  await act(() => jest.advanceTimersByTime(500));
  expect(screen.root).toHaveStyle({ opacity: 0 });

  await act(() => listeners.focus());
  expect(screen.root).not.toHaveStyle({ opacity: 0 });
});

test.each([
  ['Done OK', {}],
  ['Booking id 4 1 Done OK', { bookingIds: [41] }],
  ['Booking id: 4 1 4 2 4 3 Done OK', { bookingIds: [41, 42, 43] }],
  ['Success Done OK', { notificationType: 'success' }],
  ['Success OK', { notificationType: 'success', label: 'Success' }],
] as const)('lets screen readers read a message as "%s"', async (accessibleText, message) => {
  const ids = 'bookingIds' in message ? [...message.bookingIds] : [];
  await render(<NotificationModal label="Done" {...message} bookingIds={ids} />);
  expect(screen.queryAllByText(/^\d+$/).map(({ props }) => props.children)).toEqual(ids);
  // `\S` matches the icon's character: the test library includes it, but screen readers skip it.
  expect(screen.root).toHaveAccessibleName(new RegExp(`^(\\S )?${accessibleText}$`));
});
