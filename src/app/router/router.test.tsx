import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { Config } from '@/core/config';
import { closeLoadingScreen, openLoadingScreen, Router as Scenes } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { store } from '@/store';
import type { Booking, Expense } from '@/store/bookings/records';
import type { Ticket } from '@/store/user/records';
import * as rest from '../otherScreens';
import { buildScenes } from '../scenes';
import { Router } from '.';
import { navigationRef } from './connectRouter';
import { pathTo, type Container, type Scene } from './tree';

const all = (scene: Scene): Scene[] =>
  scene.kind === 'screen' ? [scene] : [scene, ...scene.children.flatMap(all)];

const tree = (isTablet = false) => buildScenes({ isTablet });
const find = (scenes: Container, key: SceneKey) => pathTo(scenes, key)?.at(-1);

test('hides the dictionary if its setting is off, and the tab bar on the emergency form of tablets', () => {
  expect(find(tree(), '_tabdictionary')).toBeDefined();
  jest.replaceProperty(Config, 'DICTIONARY', 'false');
  expect(find(tree(), '_tabdictionary')).toBeUndefined();
  jest.restoreAllMocks();
  expect(find(tree(false), 'emergencyBooking')?.hideTabBar).toBe(false);
  expect(find(tree(true), 'emergencyBooking')?.hideTabBar).toBe(true);
});

test('has a scene for every screen', () => {
  const keys = all(tree()).map(({ key }) => key);
  // Exports that begin with a capital letter are other components, not screens.
  const screenNames = Object.keys(rest).filter((name) => !/^[A-Z]/.test(name));
  expect(screenNames.filter((name) => !keys.includes(name))).toEqual([]);
});

test('has the booking details in twelve stacks, the form to copy a booking in two, and no scene twice in a stack', () => {
  const scenes = all(tree());
  const copies = (key: SceneKey) => scenes.filter((scene) => scene.key === key).length;
  expect(copies('bookingDetails')).toBe(12);
  expect(copies('bookingClone')).toBe(2);
  for (const scene of scenes) {
    if (scene.kind === 'screen') continue;
    const keys = scene.children.map(({ key }) => key);
    expect(keys).toEqual([...new Set(keys)]);
  }
});

describe('Router', () => {
  const booking = { id: 42 } as Booking;
  const threadParams = (id = 1) => ({ thread: { id } as Ticket });
  const go = (step: () => void) => act(async () => step());

  afterEach(async () => {
    // Run the timers that the scenes have started, or they would run during the next test.
    await go(() => jest.runOnlyPendingTimers());
    // Close all scenes, or the next test would start with them.
    await go(() => Scenes.reset('root'));
    jest.useRealTimers();
  });
  const renderApp = () =>
    render(
      <Provider store={store}>
        <Router />
      </Provider>,
    );
  beforeEach(async () => {
    jest.useFakeTimers();
    await renderApp();
  });

  test('starts with the login screen, and returns there after a reset', async () => {
    expect(Scenes.currentScene()).toBe('login');
    await go(() => Scenes.open('todaysDashboard'));
    expect(Scenes.currentScene()).toBe('dashboard');
    await go(() => Scenes.reset('root'));
    expect(Scenes.currentScene()).toBe('login');
    await go(() => {
      Scenes.reset('todaysDashboard');
      // `currentScene` returns the new scene even before it is rendered.
      expect(Scenes.currentScene()).toBe('dashboard');
    });
  });

  test('keeps the open scenes when the app is remounted, and opens new ones over them', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('bookingDetailsModal', { booking }));
    await screen.unmount();
    Scenes.open('notificationModal');
    await renderApp();
    expect(Scenes.currentScene()).toBe('notificationModal');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('bookingDetailsModal');
    expect(Scenes.params()).toEqual({ booking });
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('dashboard');
  });

  test('opens a scene in the current stack if several stacks contain it', async () => {
    for (const [tab, first] of [
      ['plannedBookings', 'subPlannedBookings'],
      ['customerMyBooking', 'subCustomerMyBooking'],
    ] as const) {
      await go(() => Scenes.open(tab));
      await go(() => Scenes.open('bookingDetails', { booking }));
      expect(Scenes.currentScene()).toBe('subBookingDetails');
      expect(Scenes.params()).toEqual({ booking });
      await go(() => Scenes.pop());
      expect(Scenes.currentScene()).toBe(first);
    }
    // After a message has opened, the details must still open in the current stack.
    await go(() => Scenes.open('notificationModal'));
    await go(() => Scenes.open('bookingDetails', { booking }));
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('subCustomerMyBooking');
  });

  test.each(['profile', 'subProfile'] as const)(
    'goes back to the first scene of the current stack when %s is opened',
    async (key) => {
      await go(() => Scenes.open('todaysDashboard'));
      await go(() => Scenes.open('profile'));
      await go(() => Scenes.open('statistics'));
      await go(() => Scenes.open(key));
      expect(Scenes.currentScene()).toBe('subProfile');
      await go(() => Scenes.pop());
      expect(Scenes.currentScene()).toBe('dashboard');
    },
  );

  test('shows a back button on the phrases if they were left open in the profile tab', async () => {
    const back = () => screen.queryByRole('button', { name: 'Back' });
    await go(() => Scenes.open('profile'));
    await go(() => Scenes.open('vtPhrase'));
    expect(back()).toBeNull();
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('profile'));
    expect(Scenes.currentScene()).toBe('vtPhrase');
    await fireEvent.press(back()!);
    expect(Scenes.currentScene()).toBe('subProfile');
  });

  test('keeps the parameters of a scene when the user goes back to it', async () => {
    await go(() => Scenes.open('plannedBookings'));
    await go(() => Scenes.open('bookingDetails', { booking }));
    await go(() => Scenes.open('bookingExpenses', { booking }));
    await go(() =>
      Scenes.open('singleExpense', { booking, expense: { id: 1, status: 'approved' } as Expense }),
    );
    await go(() => Scenes.popTo('subBookingDetails'));
    expect(Scenes.currentScene()).toBe('subBookingDetails');
    expect(Scenes.params()).toEqual({ booking });
  });

  test('opens an overlay without closing the scene below', async () => {
    await go(() => Scenes.open('_tabdictionary'));
    expect(Scenes.currentScene()).toBe('_tabdictionary');
    await go(() => Scenes.open('loadingScreen'));
    expect(Scenes.previousScene()).toBe('_tabdictionary');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('_tabdictionary');
  });

  test('returns from the translation form to the list that opened it', async () => {
    const text = { ...booking, text_translation: { id: 1 } };
    for (const list of ['subHistoricBooking', 'subTranslatorMyBooking', 'dashboard'] as const) {
      await go(() => Scenes.open(list));
      await go(() => Scenes.open('submitTextTranslation', { booking: text }));
      expect(Scenes.currentScene()).toBe('submitTextTranslation');
      await go(() => Scenes.pop());
      expect(Scenes.currentScene()).toBe(list);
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
    ['a form over the app', 'feedback', answerScenes],
  ] as const)('returns from the scene of a notification to %s', async (_name, from, keys) => {
    for (const key of keys) {
      await go(() => Scenes.open(from, { booking }));
      await go(() => Scenes.open(key, { booking, issue: { id: 1 }, ...threadParams() } as never));
      expect(Scenes.currentScene()).not.toBe(from);
      await go(() => Scenes.pop());
      expect(Scenes.currentScene()).toBe(from);
    }
  });

  test.each([
    ['thread', (id: number) => ({ thread: { id } as Ticket })],
    ['feedback', (id: number) => ({ booking: { id } as Booking })],
  ] as const)(
    'opens the scene %s for another record over the current one',
    async (key, paramsOf) => {
      await go(() => Scenes.open('subInbox'));
      for (const id of [1, 2, 2]) await go(() => Scenes.open(key, paramsOf(id) as never));
      expect(Scenes.params()).toEqual(paramsOf(2));
      await go(() => Scenes.pop());
      expect(Scenes.params()).toEqual(paramsOf(1));
      await go(() => Scenes.pop());
      expect(Scenes.currentScene()).toBe('subInbox');
    },
  );

  test('reloads a tab when the user returns to it, but not when an overlay closes', async () => {
    const dispatch = jest.spyOn(store, 'dispatch');
    const loads = () => dispatch.mock.calls.filter(([{ type }]) => type === 'USER_GET_INBOX');
    await go(() => Scenes.open('subInbox'));
    await go(() => Scenes.open('thread', threadParams()));
    await go(() => Scenes.pop());
    await go(() => Scenes.open('notificationModal'));
    await go(() => Scenes.pop());
    expect(loads()).toHaveLength(1);
    await go(() => Scenes.open('thread', threadParams()));
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('subInbox'));
    expect(loads()).toHaveLength(2);
    dispatch.mockRestore();
  });

  test('ends a video meeting when another scene opens', async () => {
    const open = () => navigationRef.getRootState()!.routes.map(({ name }) => name);
    await go(() => Scenes.reset('jitsi', { jitsiUrl: 'https://meet.example/room-1' }));
    expect(open()).toEqual(['jitsi']);
    await go(() => Scenes.open('customerMyBooking'));
    expect(open()).toEqual(['root']);
    expect(Scenes.currentScene()).toBe('subCustomerMyBooking');
  });

  test('keeps the tab bar hidden when an overlay covers a scene that hides it', async () => {
    await go(() => Scenes.open('profile'));
    expect(screen.queryAllByRole('tab')).not.toHaveLength(0);
    await go(() => Scenes.open('addAccount'));
    await go(() => Scenes.open('notificationModal', { label: 'No' }));
    expect(screen.queryAllByRole('tab', { includeHiddenElements: true })).toHaveLength(0);
  });

  test('marks the pressed tab until another scene opens', async () => {
    const selected = () => screen.getByRole('tab', { selected: true });
    await go(() => Scenes.open('translatorMyBooking'));
    const own = selected();
    await fireEvent.press(screen.getAllByRole('tab').at(-1)!);
    expect(selected()).not.toBe(own);
    await go(() => Scenes.pop());
    expect(selected()).toBe(own);
  });

  test("opens the first screen of a tab, even if a booking's details were left open in it", async () => {
    await go(() => Scenes.open('translatorMyBooking'));
    await go(() => Scenes.open('bookingDetails', { booking }));
    await go(() => Scenes.open('profile'));
    await fireEvent.press(screen.getByRole('tab', { name: /My bookings/ }));
    expect(Scenes.currentScene()).toBe('subTranslatorMyBooking');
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
    await go(() => Scenes.open('profile'));
    await fireEvent.press(screen.getAllByRole('tab')[0]);
    await go(() => Scenes.open('profile'));
    await go(() => Scenes.open(scene, { label: 'Done' }));
    await go(() => jest.advanceTimersByTime(400));
    await go(() => Scenes.pop());
    expect(takesPress()).toBe(true);
    await go(() => jest.advanceTimersByTime(400));
    expect(takesPress()).toBe(false);
  });

  test('remounts a scene when it is refreshed with another React key', async () => {
    await go(() => Scenes.open('forgotpassword'));
    const field = () => screen.getByLabelText('Email');
    await fireEvent.changeText(field(), 'karin@');
    await go(() => Scenes.refresh({ key: 'again' }));
    expect(field().props.value).toBe('');
  });

  test('clears the passwords when the user leaves the tab, but not when a message covers them', async () => {
    const field = () => screen.getByLabelText('Current password');
    await go(() => Scenes.open('changePassword'));
    await fireEvent.changeText(field(), 'interpret');
    await go(() => Scenes.open('notificationModal'));
    await go(() => Scenes.pop());
    expect(field().props.value).toBe('interpret');
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('changePassword'));
    expect(field().props.value).toBe('');
  });

  test('starts a screen again when it is opened for another record', async () => {
    await go(() => Scenes.open('historicbooking'));
    await go(() => Scenes.open('reportExpense', { booking }));
    const amount = () => screen.getByLabelText(get('AMOUNT'));
    await fireEvent.changeText(amount(), '120');
    await go(() => Scenes.refresh({ booking: { ...booking, status_id: 8 } }));
    expect(amount().props.value).toBe('120');
    await go(() => Scenes.open('reportExpense', { booking: { id: 43 } as Booking }));
    expect(amount().props.value).toBe('');
  });

  test('closes the loading screen even if a message covers it', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(openLoadingScreen);
    await go(() => Scenes.open('notificationModal'));
    await go(closeLoadingScreen);
    expect(Scenes.currentScene()).toBe('notificationModal');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('dashboard');
  });

  test("closes a booking's details even if a question covers them", async () => {
    await go(() => Scenes.open('tabpotentialbooking'));
    await go(() => Scenes.open('bookingDetails', { booking }));
    await go(() => Scenes.open('multiBookingConfirmationModal', { booking }));
    await go(() => Scenes.close('bookingDetails'));
    expect(Scenes.currentScene()).toBe('multiBookingConfirmationModal');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('subPotentialbooking');
  });

  test.each([
    ['the details', ['bookingDetails', 'reportExpense'], 'subBookingDetails'],
    ['the list', ['reportExpense'], 'subHistoricBooking'],
  ] as const)(
    'closes only the expense form for the given booking in another tab, and leaves %s open',
    async (_what, opened, left) => {
      await go(() => Scenes.open('historicbooking'));
      for (const key of opened) await go(() => Scenes.open(key, { booking }));
      await go(() => Scenes.open('translatorMyBooking'));
      const close = (id: number) =>
        go(() => Scenes.close('reportExpense', (params) => params.booking.id === id));
      await close(43);
      await go(() => Scenes.open('historicbooking'));
      expect(Scenes.currentScene()).toBe('reportExpense');
      await go(() => Scenes.open('translatorMyBooking'));
      await close(42);
      expect(Scenes.currentScene()).toBe('subTranslatorMyBooking');
      await go(() => Scenes.open('historicbooking'));
      expect(Scenes.currentScene()).toBe(left);
    },
  );

  test('closes a form, but not the message that covers it', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('addAccount'));
    const form = Scenes.sceneId()!;
    await go(() => Scenes.open('notificationModal', { label: 'Too late' }));
    expect(Scenes.sceneId()).toBe(form);
    await go(() => Scenes.closeScene(form));
    expect(Scenes.currentScene()).toBe('notificationModal');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('dashboard');
  });

  test('closes a form in a tab, but not the message that covers it', async () => {
    await go(() => Scenes.open('availabletime'));
    await go(() => Scenes.open('addAvailabletime'));
    const form = Scenes.sceneId()!;
    await go(() => Scenes.open('notificationModal', { label: 'Too late' }));
    await go(() => Scenes.closeScene(form));
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('_availabletime');
  });

  test('opens a message over a question, but not the same message twice', async () => {
    const question = { label: 'Cancel it?' };
    const message = { label: 'No network', renderButtons: null };
    await go(() => Scenes.open('multiBookingConfirmationModal', { booking }));
    await go(() => Scenes.open('notificationModal', question));
    await go(() => Scenes.open('notificationModal', message));
    await go(() => Scenes.open('notificationModal', { ...message }));
    expect(Scenes.params()).toMatchObject(message);
    expect(Scenes.previousScene()).toBe('notificationModal');
    expect(Scenes.uncoveredScene()).toBe('login');
    await go(() => Scenes.pop());
    expect(Scenes.params()).toMatchObject(question);
    expect(Scenes.previousScene()).toBe('multiBookingConfirmationModal');
  });

  test('closes all overlays when a scene below them opens', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('multiBookingConfirmationModal', { booking }));
    await go(() => Scenes.open('notificationModal'));
    await go(() => Scenes.open('translatorMyBooking'));
    expect(Scenes.currentScene()).toBe('subTranslatorMyBooking');
    expect(navigationRef.getRootState()?.routes).toHaveLength(1);
  });

  test('returns from a scene in another stack to the first scene of that stack', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.open('statistics'));
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('subProfile');
  });

  test('returns from an expense form to the list that opened it', async () => {
    await go(() => Scenes.open('historicbooking'));
    await go(() => Scenes.open('reportExpense', { booking }));
    expect([Scenes.currentScene(), Scenes.params()]).toMatchObject(['reportExpense', { booking }]);
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('subHistoricBooking');
  });

  test('returns from the edit form to the details from which it was opened', async () => {
    await go(() => Scenes.open('notifications'));
    await go(() => Scenes.open('bookingDetails', { booking }));
    await go(() => Scenes.open('editBooking', { booking }));
    expect(Scenes.currentScene()).toBe('editBooking');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('subBookingDetails');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('tabnotification');
  });

  test('allows the swipe from a password screen to the login only for signed-out users', async () => {
    const canSwipeBack = async () => {
      await go(() => Scenes.reset('root'));
      await go(() => Scenes.open('resetpassword', { token: 't' }));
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
    await go(() => Scenes.openDrawer());
    expect(isMenuOpen()).toBe(false);
    await go(() => Scenes.open('registrationSelection'));
    await go(() => Scenes.openDrawer());
    expect(isMenuOpen()).toBe(true);
    await go(() => Scenes.closeDrawer());
  });

  test('closes the tabs when the login screen opens', async () => {
    await go(() => Scenes.open('todaysDashboard'));
    await go(() => Scenes.replace('login'));
    expect(Scenes.currentScene()).toBe('login');
    await go(() => Scenes.pop());
    expect(Scenes.currentScene()).toBe('login');
    expect(screen.queryByRole('tab')).toBeNull();
  });
});
