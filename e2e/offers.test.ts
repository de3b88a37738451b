import assert from 'node:assert/strict';
import { test } from 'node:test';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { acceptOffer } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, confirmMessage, openTab, signIn, waitForHeading } from './steps.ts';

const device = await setUpDevice();

const interpreterOf = (id: number) =>
  device.server.data.bookings.find((booking) => booking.id === id)!.translator_id;

test("accepts an offer from the dashboard and shows it in the interpreter's bookings", async () => {
  const { page } = device;
  const OFFER = 5017;
  await signIn(page, 'samira@example.com');
  await page.getByRole('button', { name: /^New potential bookings, \d/ }).click();
  await acceptOffer(page, OFFER);
  await confirmMessage(page, 'Booking accepted');
  await waitForHeading(page, 'My Bookings');
  await page.getByText(String(OFFER), { exact: true }).last().scrollIntoViewIfNeeded();
  assert.equal(interpreterOf(OFFER), SAMIRA);
});

test('replaces an overlapping job by an offer only if the interpreter confirms it', async () => {
  const { page } = device;
  // The phone call (5009) begins during the booking on site (5008).
  const [job, offer] = [5008, 5009];
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');

  await acceptOffer(page, offer);
  await page.getByText(`#${job}`).waitFor();
  await page.getByRole('radio', { name: 'Reject' }).click();
  await button(page, 'OK').click();
  await waitForHeading(page, 'Potential Bookings');
  assert.deepEqual([interpreterOf(job), interpreterOf(offer)], [SAMIRA, null]);

  await acceptOffer(page, offer);
  await page.getByRole('radio', { name: /withdraw me/ }).click();
  await button(page, 'OK').click();
  await confirmMessage(page, 'Booking accepted');
  await page.getByText(String(offer), { exact: true }).last().waitFor();
  assert.deepEqual([interpreterOf(job), interpreterOf(offer)], [null, SAMIRA]);
  await page.getByText(String(job), { exact: true }).first().waitFor({ state: 'detached' });
});
