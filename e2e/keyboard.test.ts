import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIN } from '../dev-server/seed/people.ts';
import { bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, openFromMenu, openTab, signIn, waitForHeading, waitUntil } from './steps.ts';

const device = await setUpDevice();

test('signs in, uses the side menu and signs out with the keyboard alone', async () => {
  const { page } = device;
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  const waitForFocus = (name: string) => page.locator(`:focus[aria-label="${name}"]`).waitFor();

  await page.getByRole('textbox', { name: 'Username / Email' }).focus();
  await page.keyboard.type('samira@example.com');
  await press('Tab');
  await page.keyboard.type('a guess');
  await press('Enter');
  await page.getByText(/Invalid credentials/).waitFor();
  await press('Tab', 'Enter');
  await page.getByText(/Invalid credentials/).waitFor({ state: 'detached' });
  await waitForFocus('Password');
  await press('Control+A');
  await page.keyboard.type('interpret');
  await press('Enter');

  await button(page, 'Menu').focus();
  await press('Enter');
  await button(page, 'Log out').waitFor();
  await press('Tab', 'Tab');
  await waitForFocus('My Bookings');
  await press('Shift+Tab', 'Escape');
  await button(page, 'Log out').waitFor({ state: 'hidden' });
  await waitForFocus('Menu');

  // The list of accounts is next in the tab order. It closes when it loses the focus.
  await press('Enter');
  await button(page, 'Log out').press('Enter');
  await button(page, 'Switch user').press('Enter');
  await press('Tab');
  await waitForFocus('Samira Haddad, Interpreter');
  await press('Tab', 'Tab', 'Tab');
  await waitForFocus('Password');
  await button(page, 'Add account').waitFor({ state: 'detached' });
});

test('moves the focus to the heading of a new screen, and back when the screen closes', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  const waitForFocusedHeading = (name: string) =>
    page.locator('h1:focus', { hasText: name }).waitFor();
  await page.getByRole('tab', { name: 'My bookings' }).press('Enter');
  await waitForFocusedHeading('My Bookings');
  const booking = bookingCard(page, 5004);
  await booking.press('Enter');
  await waitForFocusedHeading('Booking detail');
  await button(page, 'Cancel booking').press('Enter');
  const sheet = page.getByRole('dialog', { name: 'Cancel booking' });
  await waitUntil(() => sheet.evaluate((element) => element.contains(document.activeElement)));
  await page.keyboard.press('Escape');
  await sheet.waitFor({ state: 'detached' });
  await page.locator(':focus', { hasText: 'Cancel booking' }).waitFor();
  await button(page, 'Back').press('Enter');
  await waitUntil(() => booking.evaluate((row) => row === document.activeElement));

  await button(page, 'Menu').press('Enter');
  await button(page, 'Profile').press('Enter');
  for (const _time of [1, 2]) {
    await button(page, 'Change password').press('Enter');
    await waitForFocusedHeading('Change password');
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
  await waitForHeading(page, 'Booking detail');
});

test('moves the focus to the next control when the focused button disappears', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).press('Enter');
  await button(page, 'OK').press('Enter');
  await page.locator(':focus', { hasText: 'Select language' }).waitFor();
});

test('moves the focus to the first missing field after an incomplete form is submitted', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await page.getByRole('tab', { name: 'New booking' }).press('Enter');
  await button(page, 'Create booking').press('Enter');
  await page.keyboard.press('Tab');
  await page.locator(':focus[aria-label^="Select language"]').waitFor();
});

test('keeps the focus on a section that is opened, and in the search field of a long list', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await openTab(page, 'My bookings');
  for (const name of [/^Emergency Booking, /, /^Standard Bookings, /]) {
    await button(page, name).press('Enter');
    await page.locator('[aria-expanded=true]:focus').and(button(page, name)).waitFor();
  }

  await openTab(page, 'New booking');
  await button(page, /^Select language/).click();
  const search = page.getByRole('textbox', { name: 'Search' }).last();
  await search.focus();
  await page.getByRole('radio', { name: 'Afar' }).hover();
  await page.mouse.wheel(0, 500);
  await page.getByRole('radio', { name: 'Bambara' }).waitFor();
  await page.keyboard.type('arab');
  assert.equal(await search.inputValue(), 'arab');
});

test('renders all rows of a short list, so that the search of the browser finds them', async () => {
  const { page } = device;
  const LAST_OFFER = 5032;
  await page.setViewportSize({ width: 844, height: 390 });
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');
  await bookingCard(page, LAST_OFFER).waitFor();
});

test('closes the keyboard of a phone when a finger scrolls the list of languages', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await openTab(page, 'New booking');
  await button(page, /^Select language/).click();
  const search = page.getByRole('textbox', { name: 'Search' }).last();
  await search.focus();
  const language = page.getByRole('radio', { name: 'Afar' });
  // Wait until the list reacts: a screen ignores presses while it opens.
  await language.hover();
  const { x, y } = (await language.boundingBox())!;
  const developerTools = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: object[]) =>
    developerTools.send('Input.dispatchTouchEvent', { type, touchPoints: touchPoints as never });
  await touch('touchStart', { x, y });
  for (const distance of [20, 40, 60]) await touch('touchMove', { x, y: y - distance });
  await touch('touchEnd');
  await waitUntil(() => search.evaluate((field) => field !== document.activeElement));
});

test('keeps the selected hour when it is pressed just after the wheel has moved', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await openTab(page, 'New booking');
  const startTime = button(page, /^Start time/);
  const shown = await startTime.getAttribute('aria-label');
  await startTime.click();
  const wheel = page.getByRole('slider', { name: 'hr' });
  const hour = (await wheel.getAttribute('aria-valuetext'))!;
  // Move and press in one task, so that the scroll event arrives after the press.
  await wheel.getByText(hour, { exact: true }).evaluate((row: HTMLElement) => {
    let scroller = row.parentElement!;
    while (scroller.scrollHeight <= scroller.clientHeight) scroller = scroller.parentElement!;
    scroller.scrollTop += 100;
    row.click();
  });
  await button(page, 'OK').click();
  await startTime.waitFor();
  assert.equal(await startTime.getAttribute('aria-label'), shown);
});

test('returns the focus to an urgent message after it was read', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await button(page, /^Halt väglag/).press('Enter');
  await button(page, 'Back').press('Enter');
  await page.locator('button:focus', { hasText: 'Halt väglag' }).waitFor();
});

test('keeps a message open that appears while the user is typing', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  await openFromMenu(page, 'Contact');
  await page.getByRole('textbox', { name: 'Message' }).pressSequentially('My train');
  await waitUntil(() => server.emit(KARIN, 'booking.expired', { booking: { id: 5001 } }));
  const message = page.getByRole('alertdialog');
  await message.waitFor();
  await page.keyboard.type(' is late ', { delay: 100 });
  assert.ok(await message.isVisible());
});
