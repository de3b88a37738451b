import { act, fireEvent, screen } from '@testing-library/react-native';
import { hasUnsentInput } from '@/components/forms/drafts';
import { render } from '@/components/testing/render';
import { Router as Scenes } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { setUpSession } from '@/store/testing/session';
import { Router } from './router';

const session = setUpSession();
const [SAMIRA, YUSUF] = [201, 202];
let booking: Booking;

const go = (step: () => unknown) => act(async () => void (await step()));
const renderApp = () => render(<Router />, session.store);
beforeEach(async () => {
  booking = await BookingApi.getBookingById(5036);
  await renderApp();
  await go(() => Scenes.reset('translatorMyBooking'));
});
afterEach(() => go(() => Scenes.reset('root')));

/** Signs in as this user, who then sees the dashboard. */
const signIn = async (id: number) => {
  await session.signIn(id);
  Scenes.reset('todaysDashboard');
};
const expireSession = async () => {
  session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
  await session.store.waitForAction('USER_LOGOUT');
};
const openForm = (key: SceneKey = 'reportExpense') =>
  go(() => Scenes.currentScene() !== key && Scenes.open(key, { booking }));
const write = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const isShown = (text: string) => screen.queryAllByDisplayValue(text).length === 1;

describe('an unsent form', () => {
  beforeEach(async () => {
    await openForm();
    await write(get('AMOUNT'), '45');
  });

  test.each([
    ['another scene opens', () => Scenes.open('translatorMyBooking')],
    [
      'the user taps the tab that they are in',
      () => fireEvent.press(screen.getAllByRole('tab')[1]),
    ],
    [
      'the user joins a video meeting',
      () => {
        Scenes.reset('jitsi', { jitsiUrl: 'https://meet.example/1' });
        Scenes.reset('translatorMyBooking');
      },
    ],
    [
      'the session expires, and the same user signs in again',
      async () => {
        await expireSession();
        await signIn(SAMIRA);
      },
    ],
    [
      'Android recreates the window of the app',
      async () => {
        await screen.unmount();
        await renderApp();
      },
    ],
  ])('is kept when %s', async (_accident, happen) => {
    await go(happen);
    await openForm();
    expect(isShown('45')).toBe(true);
  });

  test('is discarded when the user goes back', async () => {
    expect(hasUnsentInput()).toBe(true);
    await go(() => Scenes.pop());
    expect(hasUnsentInput()).toBe(false);
    await openForm();
    expect(isShown('45')).toBe(false);
  });

  test('is never shown to another user', async () => {
    await go(expireSession);
    await go(() => signIn(YUSUF));
    await openForm();
    expect(isShown('45')).toBe(false);
  });

  test('is discarded when it was sent, even if it was closed meanwhile', async () => {
    await go(() => Scenes.open('translatorMyBooking'));
    await go(() => Scenes.close('reportExpense', (params) => params.booking.id === booking.id));
    await openForm();
    expect(isShown('45')).toBe(false);
  });
});
