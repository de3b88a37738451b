/*
 * Checks that restoring damaged device settings neither throws nor changes the font sizes.
 */
import { fontSizes } from '@/core/sharedHelpers';
import { mockDevice } from '@/platform/testing/mockDevice';
import '@/store';
import { restoreDeviceSettings } from './storedSession';

test('a kept text size that is none leaves the first screen to be drawn', async () => {
  const usual = fontSizes();
  // This is valid JSON, but neither valueOf nor toString is a function, so converting the object
  // to a number or string throws.
  mockDevice.storage.set('@VANTOREL:APP_SETTINGS', '{"fontClass":{"valueOf":1,"toString":1}}');
  await restoreDeviceSettings();
  expect(fontSizes()).toEqual(usual);
});
