import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { ARABIC } from '../dev-server/seed/languages.ts';
import { setUpDevice } from './device.ts';
import { button, chooseDayOfNextMonth, chooseFile, openFromMenu, signIn } from './steps.ts';

const device = await setUpDevice();

const letter = { name: 'letter.png', mimeType: 'image/png', buffer: Buffer.from('a picture') };
const message = 'Your visit on Monday is moved to Tuesday at ten. Bring your papers.';

/** Selects a language without a click into the search field, which must already have the focus. */
async function typeLanguage(page: Page, letters: string, name: string) {
  await button(page, /^Select language/).click();
  await page.getByRole('radio').nth(10).waitFor();
  await page.keyboard.type(letters);
  await page.getByRole('radio', { name, exact: true }).click();
  await button(page, `Select language, ${name}`).waitFor();
}

test('orders a message to be passed on, and keeps its file and texts when the language is changed', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  await openFromMenu(page, 'Conveying Service');

  await typeLanguage(page, 'somal', 'Somaliska');
  await page.getByRole('textbox', { name: 'Message (To be conveyed)' }).fill(message);
  await page.getByRole('textbox', { name: 'Patient Phone Number' }).fill('0701740607');
  await button(page, /^Click on the icon to upload document/).click();
  await chooseFile(page, 'Gallery', letter);
  await button(page, /^When the message must be conveyed/).click();
  await chooseDayOfNextMonth(page, 12);
  await button(page, /^Time/).click();
  await button(page, 'OK').click();
  await button(page, 'Book').click();
  // The note is kept when the customer goes back to the form and opens the confirmation again.
  const note = page.getByRole('textbox', { name: 'Message for interpreter' }).last();
  await note.fill('Ring twice');
  await page.goBack();
  await button(page, 'Book').click();
  assert.equal(await note.inputValue(), 'Ring twice');
  await button(page, 'Create booking').click();
  await button(page, 'OK').click();

  const ordered = server.data.bookings.at(-1)!;
  assert.equal(ordered.type, 'convey');
  assert.equal(ordered.convey!.message, message);
  assert.equal(ordered.convey!.files.length, 1);

  const original = structuredClone(ordered);
  await button(page, 'Edit').click();
  await typeLanguage(page, 'arab', 'Arabiska');
  await button(page, 'Save').click();
  await page.getByText('Success').waitFor();
  const changed = server.data.bookings.find(({ id }) => id === original.id)!;
  assert.equal(changed.from_language_id, ARABIC);
  // The form for changes sends '' for the empty text `additional_info`, which was null before.
  assert.deepEqual(changed.convey, { ...original.convey, additional_info: '' });
  assert.deepEqual(changed.notification_types, original.notification_types);
  assert.equal(changed.due, original.due);
});
