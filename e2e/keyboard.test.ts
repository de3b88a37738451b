import { test } from 'node:test';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();

test('signs in, uses the side menu and signs out with the keyboard alone', async () => {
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

  // The list of accounts follows the user name in the tab order, and closes when it loses the
  // focus.
  await press('Enter');
  await button(page, 'Log out').press('Enter');
  await button(page, 'Username / Email').press('Enter');
  await press('Tab');
  await isFocused('Samira Haddad, Interpreter');
  await press('Tab', 'Tab', 'Tab');
  await isFocused('Password');
  await button(page, 'Add account').waitFor({ state: 'detached' });
});

test('focuses the heading of an opened screen, and after going back the button that opened it', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  const waitForHeading = (name: string) => page.locator('h1:focus', { hasText: name }).waitFor();
  await page.getByRole('tab', { name: 'My bookings' }).press('Enter');
  await waitForHeading('My Bookings');
  const booking = page.getByRole('button', { name: /^5 0 0 4/ });
  await booking.press('Enter');
  await waitForHeading('Booking detail');
  await button(page, 'Cancel booking').press('Enter');
  await page.getByRole('dialog', { name: 'Cancel booking' }).waitFor();
  await page.keyboard.press('Escape');
  await page.locator(':focus', { hasText: 'Cancel booking' }).waitFor();
  await button(page, 'Back').press('Enter');
  await until(() => booking.evaluate((row) => row === document.activeElement));

  // The heading also gets the focus when the same screen is opened again.
  await button(page, 'Menu').press('Enter');
  await button(page, 'Profile').press('Enter');
  for (const _time of [1, 2]) {
    await button(page, 'Change password').press('Enter');
    await waitForHeading('Change password');
    await button(page, 'Back').press('Enter');
  }
});

test('opens the menu of a booking and chooses its first entry with the Enter key', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await page.getByRole('tab', { name: 'My bookings' }).press('Enter');
  await page.locator('[aria-haspopup="menu"]').first().press('Enter');
  await page.locator('[role="menuitem"]:focus', { hasText: 'View details' }).waitFor();
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: 'Booking detail' }).waitFor();
});

test('moves the focus to the next control when the focused button disappears, and to the first missing field of a form', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).press('Enter');
  await button(page, 'OK').press('Enter');
  await page.locator(':focus', { hasText: 'Select language' }).waitFor();

  await device.reset();
  await signIn(device.page, 'karin@example.com');
  await device.page.getByRole('tab', { name: 'New booking' }).press('Enter');
  await button(device.page, 'Create booking').press('Enter');
  await device.page.keyboard.press('Tab');
  await device.page.locator(':focus[aria-label^="Select language"]').waitFor();
});
