import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { daysFromToday, stamp } from '../agency/clock.ts';
import { button, openDevice, signIn, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.renew());

/** A customer orders by the agency's site: a phone call in four days. */
async function order(customer: number): Promise<number> {
  const { agency } = device;
  agency.data.tokens.set('from-the-site', customer);
  const answer = await fetch(`${agency.url}api/v3/core/bookings`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: 'Bearer from-the-site' },
    body: JSON.stringify({
      type: 'phone',
      is_immediate: 0,
      from_language_id: 3,
      to_language_id: 72,
      date: stamp(daysFromToday(4, '00:00')).slice(0, 10),
      time: '10:15:00',
      duration: 45,
      notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
    }),
  });
  return (await answer.json()).data.booking.id;
}

/** Screen readers spell its number, and say its status. */
const card = (page: Page, id: number, status = '') =>
  page.getByRole('button', { name: `${[...String(id)].join(' ')}${status}` }).last();

const cancel = async (page: Page, id: number) => {
  await card(page, id).locator('xpath=following::*[@aria-haspopup="menu"][1]').click();
  await page.getByRole('menuitem', { name: 'Cancel booking' }).click();
};

const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

test('a booking reaches the interpreter, who accepts it; the customer sees who comes, and cancels', async () => {
  const { agency, page: samira } = device;
  const karin = await device.another();
  await signIn(samira, 'samira@example.com');
  await signIn(karin, 'karin@example.com');
  await openTab(samira, 'Potential bookings');
  await karin.getByRole('tab').first().waitFor();
  // Nothing but the channel tells them of what happens from here on.
  while (!agency.emit(201, 'ping') || !agency.emit(101, 'ping')) await samira.waitForTimeout(100);

  const id = await order(101);
  await card(samira, id, 'Pending').click();
  await button(samira, 'Accept booking').click();
  await button(samira, 'Accept').click();
  await samira.getByText('Booking accepted').waitFor();
  await button(samira, 'OK').click();
  await card(samira, id, 'Assigned').waitFor();

  // Her list has opened by itself.
  await card(karin, id, 'Assigned').click();
  await karin.getByText('Samira Haddad').waitFor();
  await button(karin, 'Back').click();

  await cancel(karin, id);
  await button(karin, 'No, just cancel booking').click();
  await karin.getByText('karin@example.com').waitFor();
  await button(karin, 'Confirm').click();
  await karin.getByText('Booking cancelled').waitFor();
  await button(karin, 'OK').click();

  for (const page of [karin, samira]) await card(page, id).waitFor({ state: 'detached' });
  const [{ body }] = agency.asked(`/${id}/cancel`);
  assert.equal((body as Record<string, string>)['emails[0]'], 'karin@example.com');
});

test('a customer has a message conveyed in place of a booking', async () => {
  const { agency, page } = device;
  await signIn(page, 'karin@example.com');
  const id = await order(101);
  await openTab(page, 'My bookings');
  await cancel(page, id);
  await button(page, 'Yes, cancel booking and convey a message').click();
  await page.getByRole('textbox', { name: 'Message to convey' }).fill('Please come on Friday');
  await button(page, 'Convey my message').click();
  await page.getByText('Please add phone number').waitFor();
  await page.getByPlaceholder('Phone number').fill('+46 70 123 45 67');
  await button(page, 'Convey my message').click();
  // It is due at once.
  await button(page, 'Yes').click();
  await page.getByText('Convey message booking created').waitFor();
  await button(page, 'OK').click();

  const made = agency.data.bookings.at(-1)!;
  assert.equal(made.type, 'convey');
  await page.getByText(String(made.id), { exact: true }).last().waitFor();
  await page.getByText(`we have also cancelled booking ${id}`).waitFor();
  await button(page, 'OK').click();
  await card(page, id).waitFor({ state: 'detached' });
  await card(page, made.id).waitFor();
});
