import { test } from 'node:test';
import { setUpDevice } from './device.ts';
import { TIMEOUT_MS } from './steps.ts';

const device = await setUpDevice();

// Uses no helpers and no waits: each step must work as soon as the page shows its control.
test('lets a customer at a desk order an interpreter and open the video room', async () => {
  // A new page has the browser's default window, 1280 × 720.
  const page = await device.page.context().browser()!.newPage();
  page.setDefaultTimeout(TIMEOUT_MS);
  await page.goto(device.page.url());
  await page.getByRole('textbox', { name: 'Username / Email' }).fill('karin@example.com');
  await page.getByRole('textbox', { name: 'Password' }).fill('interpret');
  await page.getByRole('button', { name: 'Log in' }).click();

  await page.getByRole('tab', { name: 'New booking' }).click();
  await page.getByRole('button', { name: 'Select language' }).click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('radio', { name: "Vantorel's videosolution" }).click();
  // While the order is checked, the script must not find this button instead of the next one.
  device.server.delay(500, 'POST /core/bookings/validate');
  await page.getByRole('button', { name: 'Create booking' }).click();
  await page.getByRole('button', { name: 'Create booking' }).click();
  await page.getByRole('button', { name: 'OK', exact: true }).click();

  await page.getByRole('button', { name: 'Open video room' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: 'Hang up' }).click();
  await page.getByRole('heading', { name: 'My Bookings' }).waitFor();
});
