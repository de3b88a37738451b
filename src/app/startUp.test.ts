import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as links from '@/platform/links';
import { mockDevice } from '@/platform/testing/mockDevice';
import * as updates from '@/platform/updates';
import { reportCrashes } from './reportCrashes';
import { restartOnAccountSwitch, prepareServices, startApp } from './startUp';

beforeEach(() => {
  app.reset();
  mockDevice.push.handlers = [];
  jest.useFakeTimers();
});
afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test('follows a tapped notification after one second, when the first screen is there', () => {
  prepareServices();
  mockDevice.push.open({ additionalData: { type: 'birthday-card' } });
  jest.advanceTimersByTime(990);
  expect(app.actions).toEqual([]);
  jest.advanceTimersByTime(10);
  expect(app.actions).toEqual(['APP_ON_OPEN_NOTIFICATION']);
});

test.each([
  ['reports', 'production'],
  ['reports', 'staging'],
  ["doesn't report", 'development'],
])('%s crashes in a %s build', (outcome, environment) => {
  Object.assign(Config, { NODE_ENV: environment, GLITCHTIP_DSN: 'https://crashes.example/1' });
  mockDevice.crash.started = false;
  reportCrashes();
  expect(mockDevice.crash.started).toBe(outcome === 'reports');
});

test('follows the link that started the app, and later ones', async () => {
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
  const heard: unknown[] = [];
  EventBus.on('codePushProgress', (share) => heard.push(share));
  EventBus.on('didCodePushUpdteInstalled', (isInstalled) => heard.push(isInstalled));
  startApp();
  const { onStatus, onProgress } = watch.mock.calls[0][0];
  onProgress(0.5);
  onStatus('installed');
  expect(heard).toEqual([0.5, true]);
});

test('closes only the progress screen when an update fails', () => {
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

test.each([
  ['restarts the app after a sign-in by another user', 201, 101, 'dashboard', true],
  ['restarts the app after a sign-out', 201, undefined, 'thread', true],
  ['restarts the login screen after a sign-in', undefined, 101, 'login', true],
  ['does not restart after a sign-in by the same user', 201, 201, 'thread', false],
  // A registration continues, as it doesn't depend on the account.
  ['keeps a registration open after a sign-in', undefined, 101, 'customerRegistration', false],
])('%s in another browser tab', async (_, own, id, key, isRestarted) => {
  jest.useFakeTimers();
  const restart = jest.spyOn(updates, 'restartApp').mockResolvedValue();
  const watch = jest.spyOn(AccountStore, 'onChangedInOtherTab').mockReturnValue(() => {});
  app.reset();
  app.scenes.push({ key });
  // For a signed-out user, the store still contains the last profile. It must not count as the
  // current account.
  app.state.user = { isSignedIn: !!own, userDetails: { id: own ?? 101 } };
  await AccountStore.clearUser();
  if (id) await AccountStore.setUserDetails({ id });

  restartOnAccountSwitch();
  watch.mock.lastCall![0]();
  await jest.runAllTimersAsync();
  expect(restart).toHaveBeenCalledTimes(isRestarted ? 1 : 0);
  jest.restoreAllMocks();
  jest.useRealTimers();
});
