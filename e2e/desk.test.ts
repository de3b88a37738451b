import { test } from 'node:test';
import { setUpDevice } from './device.ts';
import { TIMEOUT_MS } from './steps.ts';

const device = await setUpDevice();

// The tests use no waits: each step must work as soon as the page shows its control.

async function openOrderForm() {
  // A new page has the browser's default window, 1280 × 720.
  const page = await device.page.context().browser()!.newPage();
  page.setDefaultTimeout(TIMEOUT_MS);
  await page.goto(device.page.url());
  await page.getByRole('textbox', { name: 'Username / Email' }).fill('karin@example.com');
  await page.getByRole('textbox', { name: 'Password' }).fill('interpret');
  await page.getByRole('button', { name: 'Log in' }).click();
  await page.getByRole('tab', { name: 'New booking' }).click();
  // While an order is checked, the script must not find a button of the form instead of the next
  // one.
  device.server.delay(500, '/core/bookings/validate');
  return page;
}

test('lets a customer at a desk order an interpreter and open the video room', async () => {
  const page = await openOrderForm();
  await page.getByRole('button', { name: 'Select language' }).click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('radio', { name: "Vantorel's videosolution" }).click();
  await page.getByRole('button', { name: 'Create booking' }).click();
  await page.getByRole('button', { name: 'Create booking' }).click();
  await page.getByRole('button', { name: 'OK', exact: true }).click();

  await page.getByRole('button', { name: 'Open video room' }).click();
  await page.frameLocator('iframe').getByRole('button', { name: 'Hang up' }).click();
  await page.getByRole('heading', { name: 'My Bookings' }).waitFor();
});

test('lets a customer at a desk collect several bookings', async () => {
  const page = await openOrderForm();
  await page.getByRole('tab', { name: 'Advanced Booking' }).click();
  await page.getByRole('button', { name: 'Select Booking Types' }).click();
  await page.getByRole('radio', { name: 'Multiple Bookings' }).click();
  await page.getByRole('button', { name: 'Select language' }).click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('button', { name: 'Add another booking' }).click();
  await page.getByRole('button', { name: 'Add' }).click();
  await page.getByRole('heading', { name: 'New Booking' }).waitFor();
});
