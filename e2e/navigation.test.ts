import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIN, SAMIRA } from '../dev-server/seed/people.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  openFromMenu,
  openTab,
  signIn,
  waitForDashboard,
  waitForHeading,
  waitUntil,
} from './steps.ts';

const device = await setUpDevice();

test('hides the side menu from screen readers while it is closed, and the screen behind it while it is open', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await waitForDashboard(page);
  const entry = page.getByRole('button', { name: 'Log out' });
  assert.equal(await entry.count(), 0);
  await button(page, 'Menu').dblclick();
  await entry.waitFor();
  await waitUntil(async () => (await page.getByRole('tab').count()) === 0);
  await page.keyboard.press('Escape');
  await entry.waitFor({ state: 'hidden' });
  await waitUntil(async () => (await page.getByRole('tab').count()) === 4);
});

test("goes back inside the app with the browser's back button", async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await waitForDashboard(page);
  await openFromMenu(page, 'Surveys');
  await waitForHeading(page, 'Surveys');
  await button(page, 'Menu').click();
  await button(page, 'Log out').waitFor();

  await page.goBack();
  await button(page, 'Log out').waitFor({ state: 'hidden' });
  await waitForHeading(page, 'Surveys');
  await page.goBack();
  await waitForDashboard(page);
});

test('closes a system dialog with the back button, but not the screen behind it', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  const ok = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
  await waitUntil(() => server.emit(KARIN, 'booking.expired', { booking: { id: 5001 } }));
  await ok.waitFor();
  await page.goBack();
  await ok.waitFor({ state: 'detached' });
  await waitForHeading(page, 'My Bookings');
});

test('shows a new message over the previous one, and closes them one at a time', async () => {
  const { server, page } = device;
  const OFFER = 5009;
  await signIn(page, 'samira@example.com');
  await waitForDashboard(page);
  const push = (type: string) =>
    waitUntil(() => server.push(SAMIRA, server.pushDataFor(SAMIRA, type, OFFER)));
  const taken = page.getByText(/already been accepted/);
  const expired = page.getByText(/has expired/);
  await push('booking-already-accepted');
  await taken.waitFor();
  server.advance(OFFER, 'expired');
  await push('potential-booking');
  await expired.waitFor();
  await button(page, 'OK').click();
  await expired.waitFor({ state: 'detached' });
  await taken.waitFor();
  await page.goBack();
  await taken.waitFor({ state: 'detached' });
  await waitForDashboard(page);
});

test('ignores the second tap of a double tap in dialogs', async () => {
  const { server, page } = device;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');
  const openDialog = page.getByRole('button', { name: 'Accept booking' }).first();
  const dialog = page.getByRole('alertdialog');
  const confirm = dialog.getByRole('button', { name: 'Accept' });
  await openDialog.click();
  // The dialog's button ignores taps just after it has opened: `hover` waits until it reacts.
  await confirm.hover();
  const position = (await confirm.boundingBox())!;
  await page.keyboard.press('Escape');

  await openDialog.evaluate((element: HTMLElement) => element.click());
  await page.mouse.click(position.x + 5, position.y + 5);
  await confirm.hover();
  assert.equal(server.requests('/accept').length, 0);
  await dialog.getByRole('button', { name: 'Cancel' }).dblclick();
  await openDialog.hover();
  assert.equal(await dialog.count(), 0);
});

test('ignores the second tap of a double tap in sheets', async () => {
  const { page } = device;
  // The sheet then opens without an animation, so that the second tap hits it.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await signIn(page, 'karin@example.com');
  await openTab(page, 'New booking');
  const dateRow = button(page, /^Date/);
  const shown = await dateRow.getAttribute('aria-label');
  const day = page.getByRole('dialog').getByRole('button', { name: / 28 / }).last();
  await dateRow.click();
  await day.hover();
  const position = (await day.boundingBox())!;
  await page.keyboard.press('Escape');
  await day.waitFor({ state: 'detached' });

  await dateRow.evaluate((element: HTMLElement) => element.click());
  await page.mouse.click(position.x + 5, position.y + 5);
  await day.hover();
  await page.keyboard.press('Escape');
  assert.equal(await dateRow.getAttribute('aria-label'), shown);
});

test('asks before a reload only if unsent input would be lost', async () => {
  const { page } = device;
  const dialogs: string[] = [];
  page.on('dialog', (dialog) => {
    dialogs.push(dialog.type());
    void dialog.accept();
  });
  await signIn(page, 'samira@example.com');
  const openContactForm = async () => {
    await openFromMenu(page, 'Contact');
    await page.getByRole('textbox', { name: 'Message' }).click();
  };
  await openContactForm();
  await page.reload();
  assert.deepEqual(dialogs, []);

  await openContactForm();
  await page.keyboard.type('My train is late');
  // "Technical support" opens a `mailto:` link. The page stays open, so the browser mustn't warn
  // about unsent input.
  await page.clock.install();
  await openFromMenu(page, 'Technical support');
  // The browser warns again one second later.
  await page.clock.fastForward(1000);
  assert.deepEqual(dialogs, []);
  await page.reload();
  assert.deepEqual(dialogs, ['beforeunload']);
});

test('shows the support address when the computer has no e-mail program', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await openFromMenu(page, 'Technical support');
  await page.getByText('support@vantorel.example').waitFor();
});
