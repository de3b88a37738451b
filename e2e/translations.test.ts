import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { accept, card, chooseNextMonth, openTab } from './bookings.ts';
import { button, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

/** The button "Submit translation" below the card of this booking. */
const submitButton = (page: Page, id: number) =>
  card(page, id)
    .locator('xpath=following::*[@role="button" or self::button]')
    .getByText('Submit translation')
    .first();

const attach = async (page: Page, name: string, text: string) => {
  await button(page, /^Click on the icon to upload document/).click();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Document').click();
  const document = { name, mimeType: 'text/plain', buffer: Buffer.from(text) };
  await (await choosing).setFiles(document);
};

/**
 * Karin fills in the order for the translation of a letter into two languages, and opens the
 * confirmation.
 */
async function order(page: Page) {
  await signIn(page, 'karin@example.com');
  await button(page, 'Menu').click();
  await button(page, 'Text Translations').click();
  await page.getByRole('button', { name: /^Source language/ }).click();
  await page.getByRole('radio', { name: 'Arabiska', exact: true }).click();
  await page.getByRole('button', { name: /^Target language/ }).click();
  for (const name of ['Engelska', 'Svenska']) {
    await page.getByRole('textbox', { name: 'Search' }).last().fill(name.slice(0, 4));
    await page.getByRole('checkbox', { name, exact: true }).click();
  }
  await button(page, 'Done').click();
  await attach(page, 'Brev.txt', 'Hej '.repeat(120));
  await page.getByText('120 words').waitFor();
  await page.getByRole('textbox', { name: /^Type of text/ }).fill('Letter');
  await page.getByRole('textbox', { name: 'Message for interpreter' }).fill('For a child');
  await page.getByRole('button', { name: /^Date/ }).click();
  await chooseNextMonth(page, 28);
  await page.getByRole('textbox', { name: 'Telephone' }).fill('0730001122');
  await page.getByRole('checkbox', { name: /^Get a price quote/ }).click();
  await button(page, 'Book').click();
  await page.getByText('456 kr').waitFor();
  const opening = page.context().waitForEvent('page');
  await button(page, 'Download').click();
  const picture = await opening;
  await picture.locator('img').waitFor();
  await picture.close();
  await button(page, 'Accept and Proceed').click();
  await page.getByRole('heading', { name: 'Booking confirmation' }).waitFor();
}

test('orders two translations despite a network error, and submits one of them', async () => {
  const { server, page: karin } = device;
  const { bookings } = server.data;
  const initialCount = bookings.length;
  await order(karin);
  let isLost = false;
  await karin.route(/\/core\/bookings$/, (route, request) => {
    if (isLost || request.postDataJSON()?.to_language_id !== 72) return route.continue();
    isLost = true;
    return route.abort();
  });
  await button(karin, 'Create booking').click();
  await karin.getByText(/problem with your connection/).waitFor();
  await button(karin, 'OK').click();
  assert.equal(bookings.length, initialCount + 1);
  await button(karin, 'Create booking').click();
  await karin
    .getByText(`Booking ID: ${bookings[initialCount].id}, ${bookings[initialCount].id + 1}`)
    .waitFor();
  const ordered = bookings.slice(initialCount);
  assert.deepEqual(
    ordered.map(({ to_language_id, text_translation }) => [
      to_language_id,
      text_translation!.files.map(({ name }) => name),
    ]),
    [
      [15, ['Brev.txt']],
      [72, ['Brev.txt']],
    ],
  );

  // Complete all other bookings, so that none conflicts with the new one.
  for (const other of bookings.slice(0, initialCount)) other.status_id = 4;
  const page = await device.openSecondUser();
  const { id, text_translation } = ordered[0];
  const translation = text_translation!;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');
  await accept(page, id);
  await page.getByText('Booking accepted').waitFor();
  await button(page, 'OK').click();
  await openTab(page, 'My bookings');
  await submitButton(page, id).click();
  await page.getByRole('textbox', { name: 'Number of words' }).fill('2');
  await page.getByRole('textbox', { name: 'Text to translate' }).fill('See your doctor');
  await attach(page, 'Letter.txt', 'Doctor');
  await page.route(/\/storage\/[\w-]{36}$/, (route) => route.abort(), { times: 1 });
  await button(page, 'Submit').click();
  await page.getByText(/problem with your connection/).waitFor();
  await button(page, 'OK').click();
  await button(page, 'Submit').click();
  await page.getByText('Success').waitFor();
  const [, sent, ...others] = translation.files;
  assert.deepEqual([sent.name, sent.type, others.length], ['Letter.txt', 'txt', 0]);
  const stored = server.data.files.find(({ key }) => key === sent.path)!;
  assert.equal(String(stored.content), 'Doctor');
  assert.equal(translation.status_code, 'in_review');
});

test('translates a word, shows phrases, and submits a translation on the embedded web page', async () => {
  const { server, page } = device;
  const booking = server.data.bookings.find((each) => each.text_translation?.is_scribonyx)!;
  await signIn(page, 'samira@example.com');
  // Close the urgent message first: it can cover the tabs.
  await button(page, 'Close message').click();
  await openTab(page, 'Dictionary');
  await button(page, /^Select language/).click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('textbox', { name: 'Enter text' }).fill('läkare');
  await page.keyboard.press('Enter');
  await page.getByText('طبيب').waitFor();

  await button(page, 'Menu').click();
  await button(page, 'Profile').click();
  await button(page, 'Phrase App').click();
  await page.frameLocator('iframe').getByText('Where does it hurt?').waitFor();

  await openTab(page, 'My bookings');
  await submitButton(page, booking.id).click();
  const product = page.frameLocator('iframe[title=Scribonyx]');
  const saving = page.waitForEvent('download');
  await product.getByRole('button', { name: 'Download the original' }).click();
  assert.equal((await saving).suggestedFilename(), 'Kallelse.pdf');
  await product.getByRole('textbox').fill('See your doctor');
  await product.getByRole('button', { name: 'Hand in' }).click();
  await page.getByText('Thank you, the translation is handed in.').waitFor();
  await button(page, 'OK').click();
  await submitButton(page, booking.id).waitFor({ state: 'detached' });
  assert.equal(booking.text_translation!.status_code, 'in_review');
});
