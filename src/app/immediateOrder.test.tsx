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
const loadBookings = async () => {
  session.store.dispatch({ type: 'BOOKING_GET_MY_BOOKING' });
  await act(() => until(() => session.store.getState().bookings.myBookings.meta));
};
const isShown = (name: string) => screen.queryAllByRole('button', { name }).length > 0;

test.each([
  ['empties the order form when its booking was found after a lost response', '', true],
  ['finds the booking of a lost response if the list of bookings had not loaded', '', false],
  ['keeps the order form if its booking lacks a message typed later', 'Ring the bell', true],
  ['shows the wait for an interpreter over the edited confirmation', 'Ring the bell', true, false],
])('%s', async (_outcome, message, hasList, goesBack = true) => {
  if (hasList) await loadBookings();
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
  if (goesBack) await act(() => Router.pop());

  // The app asks whether to order another interpreter for the same time.
  await press(goesBack ? 'Confirm Booking' : get('CREATE_NEW_BOOKING'));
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
  if (!goesBack) await act(() => Router.pop());
  expect(isShown('Select language, Arabiska')).toBe(!!message);
});
