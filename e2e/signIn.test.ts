import { test } from 'node:test';
import { setUpDevice } from './device.ts';
import { signIn, waitForDashboard } from './steps.ts';

const device = await setUpDevice();

// `npm test` runs this first, and skips the other browser tests if it fails.
test('signs in and shows the dashboard', async () => {
  await signIn(device.page, 'samira@example.com');
  await waitForDashboard(device.page);
});
