import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { openTab } from './bookings.ts';
import { button, openDevice, signIn, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.renew());

test('an interpreter looks up a word, and hands in one translation whose document breaks off, and one in the web product', async () => {
  const { agency, page } = device;
  const texts = agency.data.bookings.filter(
    ({ translator_id, text_translation }) =>
      translator_id === 201 && text_translation?.status_code === 'being_translated',
  );
  const [written, inProduct] = texts.map((booking) => booking.text_translation!);
  const before = written.files.length;

  await signIn(page, 'samira@example.com');
  await openTab(page, 'Dictionary');
  await button(page, 'Select language').click();
  await page.getByRole('radio', { name: 'Arabiska' }).click();
  await page.getByRole('textbox', { name: 'Enter text' }).fill('läkare');
  await page.keyboard.press('Enter');
  await page.getByText('طبيب').waitFor();

  await openTab(page, 'My bookings');
  await page.getByRole('button', { name: 'Submit translation' }).first().click();
  await page.getByRole('textbox', { name: 'Number of words' }).fill('2');
  await page.getByRole('textbox', { name: 'Text to translate' }).fill('See your doctor');
  await button(page, 'Click on the icon to upload document').click();
  const choosing = page.waitForEvent('filechooser');
  await button(page, 'Document').click();
  const document = { name: 'Letter.txt', mimeType: 'text/plain', buffer: Buffer.from('Doctor') };
  await (await choosing).setFiles(document);
  await page.route(/\/storage\/[\w-]{36}$/, (route) => route.abort(), { times: 1 });
  await button(page, 'Submit').click();
  await page.getByText(/problem with your connection/).waitFor();
  await button(page, 'OK').click();
  await button(page, 'Submit').click();
  await page.getByText('Success').waitFor();
  await button(page, 'OK').click();
  const [sent, ...others] = written.files.slice(before);
  assert.deepEqual([sent.name, sent.type, others.length], ['Letter.txt', 'txt', 0]);
  const stored = agency.data.files.find(({ key }) => key === sent.path)!;
  assert.equal(String(stored.content), 'Doctor');

  await page.getByRole('button', { name: 'Submit translation' }).first().click();
  const product = page.frameLocator('iframe');
  const saving = page.waitForEvent('download');
  await product.getByRole('button', { name: 'Download the original' }).click();
  assert.equal((await saving).suggestedFilename(), 'Kallelse.pdf');
  await product.getByRole('textbox').fill('See your doctor');
  await product.getByRole('button', { name: 'Hand in' }).click();
  await page.getByText('Thank you, the translation is handed in.').waitFor();
  await button(page, 'OK').click();
  await page.getByRole('button', { name: 'Submit translation' }).waitFor({ state: 'detached' });
  assert.deepEqual([written.status_code, inProduct.status_code], ['in_review', 'in_review']);
});
