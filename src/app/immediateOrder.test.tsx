import { act, fireEvent, screen } from '@testing-library/react-native';
import { Platform } from 'react-native';
import { render } from '@/components/testing/render';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import '@/store/testing/fastTimers';
import { setUpSession, until } from '@/store/testing/session';
import { AppScenes } from './router/AppScenes';

const session = setUpSession({ user: 101 });

beforeEach(async () => {
  // Test as Android: on iOS, the gesture for going back can't be rendered in tests.
  jest.replaceProperty(Platform, 'OS', 'android');
  await render(<AppScenes />, session.store);
  // Only with the list of bookings can the app recognize a new immediate booking later.
  session.store.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  await act(() => until(() => session.store.getState().bookings.myBookings.meta));
  await act(() => Router.reset('subEmergencyBooking'));
});
afterEach(() => {
  Router.reset('root');
  jest.restoreAllMocks();
});

const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const untilOpen = (key: string) => act(() => until(() => Router.currentScene() === key));
/** Opens the picker of a row, and selects this choice. */
const choose = async (row: RegExp, choice: object) => {
  await press(row);
  const isDuration = Router.currentScene() === 'selectDuration';
  const { pageParam, ...params } = Router.params()!;
  const { selectionsHandler } = pageParam ?? params;
  await act(() => {
    Router.pop();
    selectionsHandler(isDuration ? choice : [choice]);
  });
};
const isShown = (name: string) => screen.queryAllByRole('button', { name }).length > 0;

test.each([
  ['empties the order form when the customer continues with a booking that lost its response', ''],
  ['keeps the order form when its booking lacks a message that was typed later', 'Ring the bell'],
])('%s', async (_outcome, message) => {
  await choose(/^Select language/, { id: 3, language: 'Arabiska' });
  await choose(/^How long/, { id: 45, value: 45, label: '45 min' });
  await press('Confirm Booking');
  await untilOpen('bookingConfirmation');

  session.server.dropResponses('POST /api/v3/core/bookings', 1);
  session.server.fail(/GET .*\/core\/bookings\?sort=due&filter/, 0, '', 1);
  await press(get('CREATE_NEW_BOOKING'));
  await untilOpen('notificationModal');
  await act(() => Router.pop());
  await fireEvent.changeText(screen.getByLabelText(get('MESSAGE_FOR_INTERPRETER')), message);
  await act(() => Router.pop());

  // The server asks whether to order another interpreter for the same time.
  await press('Confirm Booking');
  await untilOpen('notificationModal');
  await press(get('NO'));
  if (message) {
    await untilOpen('notificationModal');
    const bookingId = session.server.data.bookings.at(-1)!.id;
    expect(Router.params()!.label).toBe(get('ORDERED_WITHOUT_CHANGES', { bookingId }));
    await act(() => Router.pop());
  }
  await untilOpen('bookingCounter');
  await act(() => Router.pop());
  expect(isShown('Select language, Arabiska')).toBe(!!message);
});
