import { mockDevice } from '@/platform/testing/mockDevice';
import { Config } from './config';
import { CrashReporter } from './crashReporter';
import { plugInNavigator, Router } from './router';
import { app, navigator } from './testing/app';

test("reports the user's role and the current scene to the crash service", async () => {
  mockDevice.crash.lines = [];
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

test('logs the first screen as soon as the navigation is ready', () => {
  mockDevice.crash.lines = [];
  plugInNavigator(undefined);
  CrashReporter.logScreen();
  app.scenes.push({ key: 'login' });
  plugInNavigator(navigator);
  expect(mockDevice.crash.lines).toEqual(['login_screen']);
});
