/*
 * Follows the state of the mocked device while push notifications are turned on, off and on again.
 * Turning them off also clears the messages on display.
 */
import { mockDevice } from '@/platform/testing/mockDevice';
import { PushService } from './pushService';

test('enables and disables push notifications for a user', () => {
  PushService.enabledPush('7', 'Anna@Example.com');
  expect(mockDevice.push).toMatchObject({
    userId: '7',
    enabled: true,
    tags: { email: 'anna@example.com' },
  });
  mockDevice.push.shown = ['You have a new message'];
  PushService.disabledPush();
  expect(mockDevice.push).toMatchObject({ userId: '7', enabled: false, tags: {}, shown: [] });
  // Without an address, the tag is still set, but its value is undefined.
  PushService.enabledPush('7');
  expect(mockDevice.push.tags).toHaveProperty('email');
});
