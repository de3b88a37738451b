import { EventBus } from '@/core/eventBus';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as links from '@/platform/links';
import { mockDevice } from '@/platform/testing/mockDevice';
import * as updates from '@/platform/updates';
import { prepareServices, startApp } from './startUp';

beforeEach(() => {
  app.reset();
  mockDevice.push.handlers = [];
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('opens a tapped notification after one second, so that the first screen is ready', () => {
  prepareServices();
  mockDevice.push.open({ additionalData: { type: 'birthday-card' } });
  jest.advanceTimersByTime(990);
  expect(app.actions).toEqual([]);
  jest.advanceTimersByTime(10);
  expect(app.actions).toEqual(['APP_ON_OPEN_NOTIFICATION']);
});

test('follows the link that started the app, and links that arrive later', async () => {
  jest.spyOn(links, 'launchLink').mockResolvedValue('vtapp://login-as/first');
  const listen = jest.spyOn(links, 'onLink').mockReturnValue(() => {});
  // Store a session, which is restored after the start.
  await AccountStore.setUserDetails({ id: 201 });
  startApp();
  await jest.advanceTimersByTimeAsync(500);
  expect(app.actions).toEqual(['APP_CHECK_UPDATES']);
  app.state.user.isSignedIn = true;
  await jest.advanceTimersByTimeAsync(100);
  expect(app.actions).toEqual(['APP_CHECK_UPDATES', 'AUTH_LOGIN_FROM_ADMIN']);
  listen.mock.calls[0][0]('vtapp://login-as/second');
  expect(app.actions.slice(2)).toEqual(['AUTH_LOGIN_FROM_ADMIN']);
});

test('reports the progress of an app update on the event bus', () => {
  const watch = jest.spyOn(updates, 'watchUpdates').mockReturnValue(() => {});
  const events: unknown[] = [];
  EventBus.on('codePushProgress', (share) => events.push(share));
  EventBus.on('didCodePushUpdteInstalled', (isInstalled) => events.push(isInstalled));
  startApp();
  const { onStatus, onProgress } = watch.mock.calls[0][0];
  onProgress(0.5);
  onStatus('installed');
  expect(events).toEqual([0.5, true]);
});

test('installs an update only after the search for an interpreter', () => {
  const watch = jest.spyOn(updates, 'watchUpdates').mockReturnValue(() => {});
  startApp();
  const { canRestart } = watch.mock.calls[0][0];
  expect(canRestart()).toBe(true);
  app.scenes.push({ key: 'bookingCounter' });
  expect(canRestart()).toBe(false);
  app.scenes.pop();
  app.state.languageLine = { isOpenModal: true };
  expect(canRestart()).toBe(false);
  delete app.state.languageLine;
});

test('closes the progress screen, but no other screen, when an app update fails', () => {
  const watch = jest.spyOn(updates, 'watchUpdates').mockReturnValue(() => {});
  startApp();
  const { onStatus } = watch.mock.calls[0][0];
  app.scenes.push({ key: 'dashboard' });
  onStatus('failed');
  onStatus('checking');
  expect(app.scenes).toEqual([{ key: 'dashboard' }]);
  onStatus('downloading');
  expect(app.scenes.map(({ key }) => key)).toEqual(['dashboard', 'codePushProgress']);
  // A failed update closes the progress screen, but not a message that has opened meanwhile.
  app.scenes.push({ key: 'notificationModal' });
  onStatus('failed');
  onStatus('failed');
  expect(app.scenes).toEqual([{ key: 'dashboard' }, { key: 'notificationModal' }]);
});
