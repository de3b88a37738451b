import { Config } from '@/core/config';
import { mockDevice } from '@/platform/testing/mockDevice';
import { reportCrashes } from './reportCrashes';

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
