import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { closeLoadingScreen, openLoadingScreen, Router } from '@/core/router';
import { get } from '@/i18n';
import { store } from '@/store';
import type { Booking, Expense } from '@/store/bookings/records';
import type { Ticket } from '@/store/user/records';
import { AppScenes } from './AppScenes';
import { navigationRef } from './openScenes';

describe('Router', () => {
  const booking = { id: 42 } as Booking;
  const threadParams = (id = 1) => ({ thread: { id } as Ticket });
  const go = (step: () => void) => act(async () => step());

  afterEach(async () => {
    // Run the timers that the scenes have started, or they would run during the next test.
    await go(() => jest.runOnlyPendingTimers());
    // Close all scenes, or the next test would start with them.
    await go(() => Router.reset('root'));
    jest.useRealTimers();
  });
  const renderApp = () =>
    render(
      <Provider store={store}>
        <AppScenes />
      </Provider>,
    );
  beforeEach(async () => {
    jest.useFakeTimers();
    await renderApp();
  });

  test('starts with the login screen, and returns to it when the navigation is reset', async () => {
    expect(Router.currentScene()).toBe('login');
    await go(() => Router.open('todaysDashboard'));
    expect(Router.currentScene()).toBe('dashboard');
    await go(() => Router.reset('root'));
    expect(Router.currentScene()).toBe('login');
    await go(() => {
      Router.reset('todaysDashboard');
      // `currentScene` returns the new scene even before it is rendered.
      expect(Router.currentScene()).toBe('dashboard');
    });
  });

  test('keeps the open scenes when the app is remounted, and opens new ones over them', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('bookingDetailsModal', { booking }));
    await screen.unmount();
    Router.open('notificationModal');
    await renderApp();
    expect(Router.currentScene()).toBe('notificationModal');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('bookingDetailsModal');
    expect(Router.params()).toEqual({ booking });
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('dashboard');
  });

  test('opens a scene in the current stack if several stacks contain it', async () => {
    for (const [tab, first] of [
      ['plannedBookings', 'subPlannedBookings'],
      ['customerMyBooking', 'subCustomerMyBooking'],
    ] as const) {
      await go(() => Router.open(tab));
      await go(() => Router.open('bookingDetails', { booking }));
      expect(Router.currentScene()).toBe('subBookingDetails');
      expect(Router.params()).toEqual({ booking });
      await go(() => Router.pop());
      expect(Router.currentScene()).toBe(first);
    }
    // After a message has opened, the details must still open in the current stack.
    await go(() => Router.open('notificationModal'));
    await go(() => Router.open('bookingDetails', { booking }));
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('subCustomerMyBooking');
  });

  test.each(['profile', 'subProfile'] as const)(
    'returns to the open profile when `%s` is opened again',
    async (key) => {
      await go(() => Router.open('todaysDashboard'));
      await go(() => Router.open('profile'));
      await go(() => Router.open('statistics'));
      await go(() => Router.open(key));
      expect(Router.currentScene()).toBe('subProfile');
      await go(() => Router.pop());
      expect(Router.currentScene()).toBe('dashboard');
    },
  );

  test('shows Back on the phrases screen when the user returns to the profile tab', async () => {
    const back = () => screen.queryByRole('button', { name: 'Back' });
    await go(() => Router.open('profile'));
    await go(() => Router.open('vtPhrase'));
    expect(back()).toBeNull();
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('profile'));
    expect(Router.currentScene()).toBe('vtPhrase');
    await fireEvent.press(back()!);
    expect(Router.currentScene()).toBe('subProfile');
  });

  test('keeps the parameters of a scene when the user goes back to it', async () => {
    await go(() => Router.open('plannedBookings'));
    await go(() => Router.open('bookingDetails', { booking }));
    await go(() => Router.open('bookingExpenses', { booking }));
    await go(() =>
      Router.open('singleExpense', { booking, expense: { id: 1, status: 'approved' } as Expense }),
    );
    await go(() => Router.popTo('subBookingDetails'));
    expect(Router.currentScene()).toBe('subBookingDetails');
    expect(Router.params()).toEqual({ booking });
  });

  test('opens an overlay without closing the scene below', async () => {
    await go(() => Router.open('_tabdictionary'));
    expect(Router.currentScene()).toBe('_tabdictionary');
    await go(() => Router.open('loadingScreen'));
    expect(Router.previousScene()).toBe('_tabdictionary');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('_tabdictionary');
  });

  test('returns from the translation form to the list that opened it', async () => {
    const text = { ...booking, text_translation: { id: 1 } };
    for (const list of ['subHistoricBooking', 'subTranslatorMyBooking', 'dashboard'] as const) {
      await go(() => Router.open(list));
      await go(() => Router.open('submitTextTranslation', { booking: text }));
      expect(Router.currentScene()).toBe('submitTextTranslation');
      await go(() => Router.pop());
      expect(Router.currentScene()).toBe(list);
    }
  });

  const answerScenes = ['replyToIssue', 'thread', 'surveys'] as const;

  test.each([
    [
      'the list of notifications',
      'tabnotification',
      ['bookingDetails', 'feedbacks', ...answerScenes],
    ],
    // These scenes must open over the form. If they replaced it, the user would lose the input.
    ['the form that it covered', 'feedback', answerScenes],
  ] as const)('returns from the scene of a notification to %s', async (_name, from, keys) => {
    for (const key of keys) {
      await go(() => Router.open(from, { booking }));
      await go(() => Router.open(key, { booking, issue: { id: 1 }, ...threadParams() } as never));
      expect(Router.currentScene()).not.toBe(from);
      await go(() => Router.pop());
      expect(Router.currentScene()).toBe(from);
    }
  });

  test.each([
    ['thread', (id: number) => ({ thread: { id } as Ticket })],
    ['feedback', (id: number) => ({ booking: { id } as Booking })],
  ] as const)(
    'opens a second "%s" scene for another record over the first one',
    async (key, paramsOf) => {
      await go(() => Router.open('subInbox'));
      for (const id of [1, 2, 2]) await go(() => Router.open(key, paramsOf(id) as never));
      expect(Router.params()).toEqual(paramsOf(2));
      await go(() => Router.pop());
      expect(Router.params()).toEqual(paramsOf(1));
      await go(() => Router.pop());
      expect(Router.currentScene()).toBe('subInbox');
    },
  );

  test('reloads a tab when the user returns to it, but not when an overlay closes', async () => {
    const dispatch = jest.spyOn(store, 'dispatch');
    const loads = () => dispatch.mock.calls.filter(([{ type }]) => type === 'USER_GET_INBOX');
    await go(() => Router.open('subInbox'));
    await go(() => Router.open('thread', threadParams()));
    await go(() => Router.pop());
    await go(() => Router.open('notificationModal'));
    await go(() => Router.pop());
    expect(loads()).toHaveLength(1);
    await go(() => Router.open('thread', threadParams()));
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('subInbox'));
    expect(loads()).toHaveLength(2);
    dispatch.mockRestore();
  });

  test('ends a video meeting when another scene opens', async () => {
    const open = () => navigationRef.getRootState()!.routes.map(({ name }) => name);
    await go(() => Router.reset('jitsi', { jitsiUrl: 'https://meet.example/room-1' }));
    expect(open()).toEqual(['jitsi']);
    await go(() => Router.open('customerMyBooking'));
    expect(open()).toEqual(['root']);
    expect(Router.currentScene()).toBe('subCustomerMyBooking');
  });

  test('keeps the tab bar hidden when an overlay covers a scene that hides it', async () => {
    await go(() => Router.open('profile'));
    expect(screen.queryAllByRole('tab')).not.toHaveLength(0);
    await go(() => Router.open('addAccount'));
    await go(() => Router.open('notificationModal', { label: 'No' }));
    expect(screen.queryAllByRole('tab', { includeHiddenElements: true })).toHaveLength(0);
  });

  test('highlights a tab as soon as it is pressed, and the previous tab after Back', async () => {
    const selected = () => screen.getByRole('tab', { selected: true });
    await go(() => Router.open('translatorMyBooking'));
    const own = selected();
    await fireEvent.press(screen.getAllByRole('tab').at(-1)!);
    expect(selected()).not.toBe(own);
    await go(() => Router.pop());
    expect(selected()).toBe(own);
  });

  test("opens the first screen of a tab, even if a booking's details were left open in it", async () => {
    await go(() => Router.open('translatorMyBooking'));
    await go(() => Router.open('bookingDetails', { booking }));
    await go(() => Router.open('profile'));
    await fireEvent.press(screen.getByRole('tab', { name: /My bookings/ }));
    expect(Router.currentScene()).toBe('subTranslatorMyBooking');
  });

  test.each([
    ['a message', 'notificationModal'],
    ['a form that hides the tab bar', 'addAccount'],
  ] as const)('ignores the second tap of a double tap that closes %s', async (_what, scene) => {
    /** Whether one of the views around the tabs captures the press, so that no tab receives it. */
    const takesPress = () => {
      let around = screen.getAllByRole('tab')[0].parent;
      while (around && !around.props.onStartShouldSetResponderCapture?.()) around = around.parent;
      return !!around;
    };
    await go(() => Router.open('profile'));
    await fireEvent.press(screen.getAllByRole('tab')[0]);
    await go(() => Router.open('profile'));
    await go(() => Router.open(scene, { label: 'Done' }));
    await go(() => jest.advanceTimersByTime(400));
    await go(() => Router.pop());
    expect(takesPress()).toBe(true);
    await go(() => jest.advanceTimersByTime(400));
    expect(takesPress()).toBe(false);
  });

  test('remounts a scene when it is refreshed with another React key', async () => {
    await go(() => Router.open('forgotpassword'));
    const field = () => screen.getByLabelText('Email');
    await fireEvent.changeText(field(), 'karin@');
    await go(() => Router.refresh({ key: 'again' }));
    expect(field().props.value).toBe('');
  });

  test('clears the passwords when the user leaves the tab, but not when a message covers them', async () => {
    const field = () => screen.getByLabelText('Current password');
    await go(() => Router.open('changePassword'));
    await fireEvent.changeText(field(), 'interpret');
    await go(() => Router.open('notificationModal'));
    await go(() => Router.pop());
    expect(field().props.value).toBe('interpret');
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('changePassword'));
    expect(field().props.value).toBe('');
  });

  test('clears a form when it is opened for another record', async () => {
    await go(() => Router.open('historicbooking'));
    await go(() => Router.open('reportExpense', { booking }));
    const amount = () => screen.getByLabelText(get('AMOUNT'));
    await fireEvent.changeText(amount(), '120');
    await go(() => Router.refresh({ booking: { ...booking, status_id: 8 } }));
    expect(amount().props.value).toBe('120');
    await go(() => Router.open('reportExpense', { booking: { id: 43 } as Booking }));
    expect(amount().props.value).toBe('');
  });

  test('closes the loading screen even if a message covers it', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(openLoadingScreen);
    await go(() => Router.open('notificationModal'));
    await go(closeLoadingScreen);
    expect(Router.currentScene()).toBe('notificationModal');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('dashboard');
  });

  test("closes a booking's details even if a confirmation dialog covers them", async () => {
    await go(() => Router.open('tabpotentialbooking'));
    await go(() => Router.open('bookingDetails', { booking }));
    await go(() => Router.open('multiBookingConfirmationModal', { booking }));
    await go(() => Router.close('bookingDetails'));
    expect(Router.currentScene()).toBe('multiBookingConfirmationModal');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('subPotentialbooking');
  });

  test.each([
    ['the details', ['bookingDetails', 'reportExpense'], 'subBookingDetails'],
    ['the list', ['reportExpense'], 'subHistoricBooking'],
  ] as const)(
    "closes a booking's expense form in another tab, and leaves %s below it open",
    async (_what, opened, left) => {
      await go(() => Router.open('historicbooking'));
      for (const key of opened) await go(() => Router.open(key, { booking }));
      await go(() => Router.open('translatorMyBooking'));
      const close = (id: number) =>
        go(() => Router.close('reportExpense', (params) => params.booking.id === id));
      await close(43);
      await go(() => Router.open('historicbooking'));
      expect(Router.currentScene()).toBe('reportExpense');
      await go(() => Router.open('translatorMyBooking'));
      await close(42);
      expect(Router.currentScene()).toBe('subTranslatorMyBooking');
      await go(() => Router.open('historicbooking'));
      expect(Router.currentScene()).toBe(left);
    },
  );

  test('closes a form although a message covers it, and keeps the message open', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('addAccount'));
    const form = Router.sceneId()!;
    await go(() => Router.open('notificationModal', { label: 'Too late' }));
    expect(Router.sceneId()).toBe(form);
    await go(() => Router.closeScene(form));
    expect(Router.currentScene()).toBe('notificationModal');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('dashboard');
  });

  test('closes a form inside a tab although a message covers it', async () => {
    await go(() => Router.open('availabletime'));
    await go(() => Router.open('addAvailabletime'));
    const form = Router.sceneId()!;
    await go(() => Router.open('notificationModal', { label: 'Too late' }));
    await go(() => Router.closeScene(form));
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('_availabletime');
  });

  test('opens a message over a question, but not the same message twice', async () => {
    const question = { label: 'Cancel it?' };
    const message = { label: 'No network', renderButtons: null };
    await go(() => Router.open('multiBookingConfirmationModal', { booking }));
    await go(() => Router.open('notificationModal', question));
    await go(() => Router.open('notificationModal', message));
    await go(() => Router.open('notificationModal', { ...message }));
    expect(Router.params()).toMatchObject(message);
    expect(Router.previousScene()).toBe('notificationModal');
    expect(Router.uncoveredScene()).toBe('login');
    await go(() => Router.pop());
    expect(Router.params()).toMatchObject(question);
    expect(Router.previousScene()).toBe('multiBookingConfirmationModal');
  });

  test('closes all overlays when a scene below them opens', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('multiBookingConfirmationModal', { booking }));
    await go(() => Router.open('notificationModal'));
    await go(() => Router.open('translatorMyBooking'));
    expect(Router.currentScene()).toBe('subTranslatorMyBooking');
    expect(navigationRef.getRootState()?.routes).toHaveLength(1);
  });

  test('returns from the statistics to the profile, even if they were opened from the dashboard', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.open('statistics'));
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('subProfile');
  });

  test('returns from an expense form to the list that opened it', async () => {
    await go(() => Router.open('historicbooking'));
    await go(() => Router.open('reportExpense', { booking }));
    expect([Router.currentScene(), Router.params()]).toMatchObject(['reportExpense', { booking }]);
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('subHistoricBooking');
  });

  test('returns from the edit form to the details from which it was opened', async () => {
    await go(() => Router.open('notifications'));
    await go(() => Router.open('bookingDetails', { booking }));
    await go(() => Router.open('editBooking', { booking }));
    expect(Router.currentScene()).toBe('editBooking');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('subBookingDetails');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('tabnotification');
  });

  test('allows the swipe from a password screen to the login only for signed-out users', async () => {
    const canSwipeBack = async () => {
      await go(() => Router.reset('root'));
      await go(() => Router.open('resetpassword', { token: 't' }));
      const swipes = screen.container.queryAll(({ props }) => 'handlerType' in props);
      return swipes.at(-1)!.props.enabled;
    };
    expect(await canSwipeBack()).toBe(true);
    await go(() => store.dispatch({ type: 'USER_SET_USER_TYPE', userType: 3 }));
    expect(await canSwipeBack()).toBe(false);
    await go(() => store.dispatch({ type: 'USER_LOGOUT' }));
  });

  test('opens the side menu only in scenes that allow it', async () => {
    const isMenuOpen = () => {
      const history = navigationRef.getRootState()?.routes[0].state?.history ?? [];
      return (history as { type: string }[]).some(({ type }) => type === 'drawer');
    };
    await go(() => Router.openDrawer());
    expect(isMenuOpen()).toBe(false);
    await go(() => Router.open('registrationSelection'));
    await go(() => Router.openDrawer());
    expect(isMenuOpen()).toBe(true);
    await go(() => Router.closeDrawer());
  });

  test('closes the tabs when the login screen opens', async () => {
    await go(() => Router.open('todaysDashboard'));
    await go(() => Router.replace('login'));
    expect(Router.currentScene()).toBe('login');
    await go(() => Router.pop());
    expect(Router.currentScene()).toBe('login');
    expect(screen.queryByRole('tab')).toBeNull();
  });
});
