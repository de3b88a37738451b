import { app } from '@/core/testing/app';
import { phone } from '@/platform/testing/phone';
import * as updates from '@/platform/updates';
import { prepareServices, startApp } from './startUp';

beforeEach(() => {
  app.reset();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test('an opened notification is followed after a second, when the app has its first screen', () => {
  prepareServices();
  phone.push.open({ additionalData: { type: 'birthday-card' } });
  jest.advanceTimersByTime(990);
  expect(app.actions).toEqual([]);
  jest.advanceTimersByTime(10);
  expect(app.actions).toEqual(['APP_ON_OPEN_NOTIFICATION']);
});

test('an update that fails closes its own screen, and no other', () => {
  const watch = jest.spyOn(updates, 'watchUpdates').mockReturnValue(() => {});
  startApp();
  const { onStatus } = watch.mock.calls[0][0];
  app.scenes.push({ key: 'dashboard' });
  onStatus('failed');
  onStatus('checking');
  expect(app.scenes).toEqual([{ key: 'dashboard' }]);
  onStatus('downloading');
  expect(app.scenes.map(({ key }) => key)).toEqual(['dashboard', 'codePushProgress']);
  // A message that came meanwhile stays.
  app.scenes.push({ key: 'notificationModal' });
  onStatus('failed');
  onStatus('failed');
  expect(app.scenes).toEqual([{ key: 'dashboard' }, { key: 'notificationModal' }]);
});
