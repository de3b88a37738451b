import { fontSizes } from '@/core/sharedHelpers';
import { phone } from '@/platform/testing/phone';
import '@/store';
import { recall } from './recall';

test('a kept text size that is none leaves the first screen to be drawn', async () => {
  const usual = fontSizes();
  phone.storage.set('@VANTOREL:APP_SETTINGS', '{"fontClass":{"valueOf":1,"toString":1}}');
  await recall();
  expect(fontSizes()).toEqual(usual);
});
