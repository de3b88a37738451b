import { after, before, beforeEach, test } from 'node:test';
import { button, openDevice, signIn, until, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.reset());

test('the keyboard alone signs in, keeps to the menu while it is open, and signs out', async () => {
  const { page } = device;
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const isFocused = (name: string) => page.locator(`:focus[aria-label="${name}"]`).waitFor();

  await page.getByRole('textbox', { name: 'Username / Email' }).focus();
  await page.keyboard.type('samira@example.com');
  await press('Tab');
  await page.keyboard.type('a guess');
  await press('Enter');
  await page.getByText(/Invalid credentials/).waitFor();
  await press('Tab', 'Enter');
  await page.getByText(/Invalid credentials/).waitFor({ state: 'detached' });
  await isFocused('Password');
  await press('Control+A');
  await page.keyboard.type('interpret');
  await press('Enter');

  await button(page, 'Menu').focus();
  await press('Enter');
  await button(page, 'Log out').waitFor();
  await press('Tab', 'Tab');
  await isFocused('My Bookings');
  await press('Shift+Tab', 'Escape');
  await button(page, 'Log out').waitFor({ state: 'hidden' });
  await isFocused('Menu');

  // The accounts of the device come right after the name, and close when the keys go on.
  await press('Enter');
  await button(page, 'Log out').press('Enter');
  await button(page, 'Username / Email').press('Enter');
  await press('Tab');
  await isFocused('Samira Haddad, Interpreter');
  await press('Tab', 'Tab', 'Tab');
  await isFocused('Password');
  await button(page, 'Add account').waitFor({ state: 'detached' });
});

test('a screen begins at its heading, and whoever comes back goes on where they were', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  const isAt = (name: string) => page.locator('h1:focus', { hasText: name }).waitFor();
  await page.getByRole('tab', { name: 'My bookings' }).press('Enter');
  await isAt('My Bookings');
  const booking = page.getByRole('button', { name: /^5 0 0 4/ });
  await booking.press('Enter');
  await isAt('Booking detail');
  await button(page, 'Cancel booking').press('Enter');
  await page.getByRole('dialog', { name: 'Cancel booking' }).waitFor();
  await page.keyboard.press('Escape');
  await page.locator(':focus', { hasText: 'Cancel booking' }).waitFor();
  await button(page, 'Back').press('Enter');
  await until(() => booking.evaluate((row) => row === document.activeElement));

  // Whoever has left a screen begins it anew, and not at the button by which they left.
  await button(page, 'Menu').press('Enter');
  await button(page, 'Profile').press('Enter');
  for (const _time of [1, 2]) {
    await button(page, 'Change password').press('Enter');
    await isAt('Change password');
    await button(page, 'Back').press('Enter');
  }
});
