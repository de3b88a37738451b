import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { order } from './bookings.ts';
import { button, openDevice, signIn, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.renew());

test('a customer whom an interpreter disappointed says so once, and never gets them again', async () => {
  const { agency, page } = device;
  const { bookings, feedback, people } = agency.data;
  const [karin, samira] = [101, 201].map((id) => people.find((each) => each.id === id)!);
  // The latest is still to be rated.
  const met = bookings.findLast(
    ({ id, customer_id, translator_id, status_id }) =>
      status_id === 4 &&
      customer_id === karin.id &&
      translator_id === samira.id &&
      !feedback.some(({ booking_id }) => booking_id === id),
  )!;
  const isAsked = async () => {
    const id = await order(agency, karin.id);
    return agency.data.pushes.some(
      ({ user_id, additionalData }) =>
        user_id === samira.id && (additionalData.payload as { id: number }).id === id,
    );
  };
  assert.equal(await isAsked(), true);

  await signIn(page, 'karin@example.com');
  await page.getByRole('button', { name: /^Give your feedback/ }).click();
  await button(page, 'Feedback').click();
  await page.getByRole('heading', { name: samira.name }).waitFor();
  await page.getByRole('radio', { name: '2/5' }).click();
  await page.getByRole('checkbox', { name: 'Interpreter arrived late' }).click();
  await page.getByRole('checkbox', { name: 'Yes, block' }).click();

  // The feedback arrives, the block doesn't.
  agency.fail('POST /api/v3/core/blacklisted-users', 500, { message: 'Not now' }, 1);
  await button(page, 'Send').click();
  await page.getByText('Not now').waitFor();
  await button(page, 'OK').click();
  await page.getByText('Feedback Successfully sent').waitFor();
  assert.equal(await page.getByRole('checkbox', { name: 'Yes, block' }).isChecked(), true);
  await button(page, 'Send').click();
  await page.getByRole('heading', { name: samira.name }).waitFor({ state: 'detached' });

  assert.deepEqual(
    feedback
      .filter(({ booking_id }) => booking_id === met.id)
      .map(({ rating, comment }) => [rating, comment]),
    [[2, 'Interpreter arrived late']],
  );
  assert.equal(karin.blacklisted_users.length, 1);
  assert.equal(await isAsked(), false);
});
