/*
 * Tests the signals that the app sends out: events to its own handlers, the push registration, and
 * crash reports with the user and the scene. For push and crash reports the device is a mock, so
 * the tests act through the services and then compare what the mock recorded. Tests that log
 * scenes empty the recorded lines first.
 */
import { mockDevice } from '@/platform/testing/mockDevice';
import { Config } from './config';
import { CrashReporter } from './crashReporter';
import { EventBus } from './eventBus';
import { PushService } from './pushService';
import { plugInNavigator, Router } from './router';
import { app, navigator } from './testing/app';

test('events reach their handlers at once and in order, until those are removed', () => {
  const heard: unknown[] = [];
  const first = (value: unknown) => {
    heard.push(['first', value]);
    // Removes itself while 1 is being sent. `second` must still get 1, so the removal can't make
    // the bus skip a handler.
    EventBus.removeListener('turnOffCounter', first);
  };
  const second = (value: unknown) => heard.push(['second', value]);
  // Removing a handler that was never added, and sending without handlers, must do nothing.
  EventBus.removeListener('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 0);
  EventBus.on('turnOffCounter', first);
  EventBus.on('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 1);
  EventBus.emit('turnOffCounter', 2);
  expect(heard).toEqual([
    ['first', 1],
    ['second', 1],
    ['second', 2],
  ]);
});

test('push is switched on for one user, and off', () => {
  PushService.enabledPush('7', 'Anna@Example.com');
  expect(mockDevice.push).toMatchObject({
    userId: '7',
    enabled: true,
    tags: { email: 'anna@example.com' },
  });
  mockDevice.push.shown = ['You have a new message'];
  PushService.disabledPush();
  expect(mockDevice.push).toMatchObject({ userId: '7', enabled: false, tags: {}, shown: [] });
  // Without an address, the `email` tag must still exist.
  PushService.enabledPush('7');
  expect(mockDevice.push.tags).toHaveProperty('email');
});

test('crash reports name the user’s role and the scene', async () => {
  mockDevice.crash.lines = [];
  // A string, while the user's type is a number: the role must match all the same.
  Config.CUSTOMER_ROLE_ID = '2';
  await CrashReporter.signIn({ id: 7, type: 2, email: 'a@example.com', name: 'Anna' });
  expect(mockDevice.crash).toMatchObject({ userId: '7', attributes: { UserType: 'Customer' } });
  await CrashReporter.signIn({ id: 8, type: '3' });
  expect(mockDevice.crash.attributes).toMatchObject({ userType: 'Translator', email: '' });
  Router.open('login');
  CrashReporter.logScreen();
  CrashReporter.logScreenWithAction('Accept Booking - Booking#: 5');
  expect(mockDevice.crash.lines).toEqual([
    'login_screen',
    'login_screen: Accept Booking - Booking#: 5',
  ]);
  const failure = new Error('Not fatal');
  CrashReporter.recordError(failure);
  expect(mockDevice.crash.errors).toEqual([failure]);
});

test('the first screen, drawn before the scenes can be asked, is still named', () => {
  mockDevice.crash.lines = [];
  // Without a navigator the scene is unknown, so the log has to wait. Plugging one in afterwards
  // must write it, once.
  plugInNavigator(undefined);
  CrashReporter.logScreen();
  app.scenes.push({ key: 'login' });
  plugInNavigator(navigator);
  expect(mockDevice.crash.lines).toEqual(['login_screen']);
});
