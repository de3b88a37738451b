/*
 * Tests the system screens through what the user sees and through the calls they make to the
 * router, the store and the updater. Fake timers stand in for the waits, so each test moves time
 * forward itself and can check what happens just before and after a delay. Several tests also
 * unmount the screen, to show which work must stop with it and which must go on.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { AppState } from 'react-native';
import { render } from '@/components/testing/render';
import { mockNavigator } from '@/components/testing/mockNavigator';
import { AppStore } from '@/core/appStore';
import { EventBus } from '@/core/eventBus';
import { get } from '@/i18n';
import * as updates from '@/platform/updates';
import { Birthday } from './Birthday';
import { Browser } from './basicScreens';
import { CodePushProgress } from './CodePushProgress';
import { UnderMaintenance } from './UnderMaintenance';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('restarts the app after an update, even if the update screen was closed', async () => {
  const { calls } = mockNavigator('codePushProgress');
  const restart = jest.spyOn(updates, 'restartApp').mockResolvedValue();
  const { unmount } = await render(<CodePushProgress />);
  // The fraction 0.456 is 45.6 percent, which the ring rounds to 46%.
  await act(async () => EventBus.emit('codePushProgress', 0.456));
  expect(screen.getByText(get('INSTALLING_UPDATES'))).toBeTruthy();
  expect(screen.getByText('46%')).toBeTruthy();

  await act(async () => EventBus.emit('didCodePushUpdteInstalled', true));
  expect(screen.getByText(get('INSTALLED_UPDATES'))).toBeTruthy();
  // The first second only closes the screen. The mock navigator records that call, so the test
  // unmounts the component itself, before the second timer has run out.
  jest.advanceTimersByTime(1000);
  expect(calls).toEqual(['close codePushProgress']);
  await unmount();
  // This second event must find no listener. Five seconds are enough for the pending restart and
  // for another full round of two seconds, so a listener left behind would show up as a second
  // restart.
  EventBus.emit('didCodePushUpdteInstalled', true);
  jest.advanceTimersByTime(5000);
  expect(restart).toHaveBeenCalledTimes(1);
});

test('shows a spinner while a web page is loading, and hides it after an error', async () => {
  // The spaces around the address are part of the test: the web view must receive it trimmed.
  await render(<Browser url=" https://agency.example/news " />);
  const page = screen.getByTestId('webview');
  expect(page.props.source).toEqual({ uri: 'https://agency.example/news' });
  const isCovered = () => screen.queryByLabelText(get('LOADING')) !== null;
  const load = async (event: string, nativeEvent: object = {}) => {
    await fireEvent(page, event, { nativeEvent });
    return isCovered();
  };
  expect(isCovered()).toBe(false);
  expect(await load('loadProgress', { progress: 0.1 })).toBe(true);
  expect(await load('loadProgress', { progress: 1 })).toBe(false);
  expect(await load('loadProgress', { progress: 0.5 })).toBe(true);
  expect(await load('loadEnd')).toBe(false);
  // Loading starts again here, so that the spinner is visible before the error and its
  // disappearance proves something.
  expect(await load('loadProgress', { progress: 0.5 })).toBe(true);
  expect(await load('error', { description: 'No connection' })).toBe(false);
});

test('shows the birthday greeting without a signed-in user', async () => {
  const { calls } = mockNavigator('birthday');
  await render(<Birthday />);
  expect(screen.getByText('Grattis på födelsedagen')).toBeTruthy();
  await fireEvent.press(screen.getByLabelText(get('CLOSE')));
  expect(calls).toEqual(['pop']);
});

test('checks the server every minute during maintenance, and when the app returns to the foreground', async () => {
  const dispatch = jest.spyOn(AppStore, 'dispatch').mockImplementation();
  const changes = jest.spyOn(AppState, 'addEventListener');
  const { unmount } = await render(<UnderMaintenance />);
  const countChecks = () =>
    dispatch.mock.calls.filter(([{ type }]) => type === 'APP_CHECK_UNDER_MAINTENANCE').length;
  // Takes the handler from the latest registration, so the test can report app states to the
  // screen directly.
  const change = changes.mock.lastCall![1] as (state: string) => void;
  // Opening the screen sends no check. Of the two states that follow, only 'active' does.
  expect(countChecks()).toBe(0);
  change('background');
  change('active');
  expect(countChecks()).toBe(1);
  jest.advanceTimersByTime(60_000);
  expect(countChecks()).toBe(2);
  // After unmounting, another minute must leave the count at 2, which shows that the interval was
  // cleared.
  await unmount();
  jest.advanceTimersByTime(60_000);
  expect(countChecks()).toBe(2);
});
