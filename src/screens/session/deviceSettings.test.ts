import { fontSizes } from '@/core/theme';
import { mockDevice } from '@/platform/testing/mockDevice';
import '@/store';
import { restoreDeviceSettings } from './deviceSettings';

test('ignores an invalid stored text size', async () => {
  const usual = fontSizes();
  mockDevice.storage.set('@VANTOREL:APP_SETTINGS', '{"fontClass":{"valueOf":1,"toString":1}}');
  await restoreDeviceSettings();
  expect(fontSizes()).toEqual(usual);
});
