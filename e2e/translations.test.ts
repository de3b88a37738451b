import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { Status } from '../dev-server/seed/booking.ts';
import { ENGLISH, SWEDISH } from '../dev-server/seed/languages.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseDayOfNextMonth,
  chooseFile,
  confirmMessage,
  openFromMenu,
  openTab,
  signIn,
  waitForHeading,
} from './steps.ts';

const device = await setUpDevice();

const submitButton = (page: Page, id: number) =>
  bookingCard(page, id)
    .locator('xpath=following::*[@role="button" or self::button]')
    .getByText('Submit translation')
    .first();

const attachDocument = async (page: Page, name: string, text: string) => {
  await button(page, /^Click on the icon to upload document/).click();
  const buffer = Buffer.from(text);
  await chooseFile(page, 'Document', { name, mimeType: 'text/plain', buffer });
};

async function fillInOrder(page: Page) {
  await openFromMenu(page, 'Text Translations');
  await page.getByRole('button', { name: /^Source language/ }).click();
  await page.getByRole('radio', { name: 'Arabiska', exact: true }).click();
  await page.getByRole('button', { name: /^Target language/ }).click();
  for (const name of ['Engelska', 'Svenska']) {
    await page.getByRole('textbox', { name: 'Search' }).last().fill(name.slice(0, 4));
    await page.getByRole('checkbox', { name, exact: true }).click();
  }
  await button(page, 'Done').click();
  await attachDocument(page, 'Brev.txt', 'Hej '.repeat(120));
  await page.getByText('120 words').waitFor();
  await page.getByRole('textbox', { name: /^Type of text/ }).fill('Letter');
  await page.getByRole('textbox', { name: 'Message for interpreter' }).fill('For a child');
  await page.getByRole('button', { name: /^Date/ }).click();
  await chooseDayOfNextMonth(page, 28);
  await page.getByRole('textbox', { name: 'Telephone' }).fill('0701740607');
  await page.getByRole('checkbox', { name: /^Get a price quote/ }).click();
  await button(page, 'Book').click();
  await page.getByText('456 kr').waitFor();
  const newTab = page.context().waitForEvent('page');
  await button(page, 'Download').click();
  const picture = await newTab;
  await picture.locator('img').waitFor();
  await picture.close();
  await button(page, 'Accept and Proceed').click();
  await waitForHeading(page, 'Booking confirmation');
}

test('orders translations into two languages, although one request fails at first', async () => {
  const { server, page } = device;
  const { bookings } = server.data;
  const countBefore = bookings.length;
  await signIn(page, 'karin@example.com');
  await fillInOrder(page);
  let hasFailed = false;
  await page.route(/\/core\/bookings$/, (route, request) => {
    if (hasFailed || request.postDataJSON()?.to_language_id !== SWEDISH) return route.continue();
    hasFailed = true;
    return route.abort();
  });
  await button(page, 'Create booking').click();
  await confirmMessage(page, /problem with your connection/);
  assert.equal(bookings.length, countBefore + 1);
  await button(page, 'Create booking').click();
  const firstId = bookings[countBefore].id;
  await page.getByText(`Booking ID: ${firstId}, ${firstId + 1}`).waitFor();
  assert.deepEqual(
    bookings
      .slice(countBefore)
      .map(({ to_language_id, text_translation }) => [
        to_language_id,
        text_translation!.files.map(({ name }) => name),
      ]),
    [
      [ENGLISH, ['Brev.txt']],
      [SWEDISH, ['Brev.txt']],
    ],
  );
});

test('submits a translation after the upload has failed once', async () => {
  const { server, page } = device;
  const booking = server.data.bookings.find(
    ({ text_translation, translator_id, status_id }) =>
      text_translation && translator_id === SAMIRA && status_id === Status.assigned,
  )!;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await submitButton(page, booking.id).click();
  await page.getByRole('textbox', { name: 'Number of words' }).fill('2');
  await page.getByRole('textbox', { name: 'Text to translate' }).fill('See your doctor');
  await attachDocument(page, 'Letter.txt', 'Doctor');
  await page.route(/\/storage\/[\w-]{36}$/, (route) => route.abort(), { times: 1 });
  await button(page, 'Submit').click();
  await confirmMessage(page, /problem with your connection/);
  await button(page, 'Submit').click();
  await page.getByText('Success').waitFor();
  const { files, status_code } = booking.text_translation!;
  assert.equal(status_code, 'in_review');
  const [, submitted, ...others] = files;
  assert.deepEqual([submitted.name, submitted.type, others.length], ['Letter.txt', 'txt', 0]);
  const { content } = server.data.files.find(({ key }) => key === submitted.path)!;
  assert.equal(String(content), 'Doctor');
});

test('lets an interpreter translate a word and open the Phrase App', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Dictionary');
  await button(page, /^Select language/).click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('textbox', { name: 'Enter text' }).fill('läkare');
  await page.keyboard.press('Enter');
  await page.getByText('طبيب').waitFor();

  await openFromMenu(page, 'Profile');
  await button(page, 'Phrase App').click();
  await page.frameLocator('iframe').getByText('Where does it hurt?').waitFor();
});

test('submits a translation on the embedded web page', async () => {
  const { server, page } = device;
  const booking = server.data.bookings.find((each) => each.text_translation?.is_scribonyx)!;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await submitButton(page, booking.id).click();
  const frame = page.frameLocator('iframe[title=Scribonyx]');
  const download = page.waitForEvent('download');
  await frame.getByRole('button', { name: 'Download the original' }).click();
  assert.equal((await download).suggestedFilename(), 'Kallelse.pdf');
  await frame.getByRole('textbox').fill('See your doctor');
  await frame.getByRole('button', { name: 'Hand in' }).click();
  await confirmMessage(page, 'Thank you, the translation is handed in.');
  await submitButton(page, booking.id).waitFor({ state: 'detached' });
  assert.equal(booking.text_translation!.status_code, 'in_review');
});

test('offers to reload the embedded web page when it could not be loaded', async () => {
  const { server, page } = device;
  const booking = server.data.bookings.find((each) => each.text_translation?.is_scribonyx)!;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await submitButton(page, booking.id).waitFor();
  await page.route(/\/scribonyx\//, (route) => route.abort());
  await submitButton(page, booking.id).click();
  await page.getByText(/problem with your connection/).waitFor();
  await page.unrouteAll();
  await button(page, 'Refresh').click();
  await page
    .frameLocator('iframe[title=Scribonyx]')
    .getByRole('button', { name: 'Hand in' })
    .waitFor();
});
