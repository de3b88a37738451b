import assert from 'node:assert/strict';
import { test } from 'node:test';
import { accept } from './bookings.ts';
import { button, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

const SAMIRA = 201;

const interpreterOf = (id: number) =>
  device.server.data.bookings.find((booking) => booking.id === id)!.translator_id;

test("accepts an offer from the dashboard and shows it in the interpreter's bookings", async () => {
  const { page, server } = device;
  const offer = server.data.bookings.find(({ id }) => id === 5017)!;
  await signIn(page, 'samira@example.com');
  await page.getByRole('button', { name: /^New potential bookings, \d/ }).click();
  await accept(page, offer.id);
  await page.getByText('Booking accepted').waitFor();
  await button(page, 'OK').click();
  await page.getByRole('heading', { name: 'My Bookings' }).waitFor();
  await page.getByText(String(offer.id), { exact: true }).last().scrollIntoViewIfNeeded();
  assert.equal(interpreterOf(offer.id), SAMIRA);
});

test('replaces an overlapping job by an offer only if the interpreter confirms it', async () => {
  const { page } = device;
  const [job, offer] = [5008, 5009];
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();

  await accept(page, offer);
  await page.getByText(`#${job}`).waitFor();
  await page.getByRole('radio', { name: 'Reject' }).click();
  await button(page, 'OK').click();
  await page.getByRole('heading', { name: 'Potential Bookings' }).waitFor();
  assert.deepEqual([interpreterOf(job), interpreterOf(offer)], [SAMIRA, null]);

  await accept(page, offer);
  await page.getByRole('radio', { name: /withdraw me/ }).click();
  await button(page, 'OK').click();
  await page.getByText('Booking accepted').waitFor();
  await button(page, 'OK').click();
  await page.getByText(String(offer), { exact: true }).last().waitFor();
  assert.deepEqual([interpreterOf(job), interpreterOf(offer)], [null, SAMIRA]);
  await page.getByText(String(job), { exact: true }).first().waitFor({ state: 'detached' });
});
