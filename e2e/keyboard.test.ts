import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { button, openDevice, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.renew());

test('the keyboard alone signs in, keeps to the menu while it is open, and signs out', async () => {
  const { page } = device;
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const focused = () => page.locator(':focus').getAttribute('aria-label');

  await page.getByRole('textbox', { name: 'Username / Email' }).focus();
  await page.keyboard.type('samira@example.com');
  await press('Tab');
  await page.keyboard.type('a guess');
  await press('Enter');
  await page.getByText(/Invalid credentials/).waitFor();
  await press('Tab', 'Enter');
  await page.getByText(/Invalid credentials/).waitFor({ state: 'detached' });
  await press('Control+A');
  await page.keyboard.type('interpret');
  await press('Enter');

  await button(page, 'Menu').focus();
  await press('Enter');
  await button(page, 'Log out').waitFor();
  await press('Tab', 'Tab');
  assert.equal(await focused(), 'My Bookings');
  await press('Shift+Tab', 'Escape');
  await button(page, 'Log out').waitFor({ state: 'hidden' });
  assert.equal(await focused(), 'Menu');

  // The accounts of the device come right after the name, and close when the keys go on.
  await press('Enter');
  await button(page, 'Log out').press('Enter');
  await button(page, 'Username / Email').press('Enter');
  await press('Tab');
  assert.equal(await focused(), 'Samira Haddad, Interpreter');
  await press('Tab', 'Tab', 'Tab');
  assert.equal(await focused(), 'Password');
  assert.equal(await button(page, 'Add account').count(), 0);
});
