import { test } from 'node:test';
import { openDevice, signIn } from './device.ts';

// Runs before all others: whoever can't get in needn't try the rest.
test('somebody signs in and sees what is theirs', async () => {
  const device = await openDevice();
  try {
    await device.reset();
    await signIn(device.page, 'samira@example.com');
    await device.page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
  } finally {
    await device.stop();
  }
});
