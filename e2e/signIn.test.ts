import { test } from 'node:test';
import { setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

// `npm test` runs this first, and skips the other browser tests if it fails.
test('signs in and shows the dashboard', async () => {
  await signIn(device.page, 'samira@example.com');
  await device.page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
});
