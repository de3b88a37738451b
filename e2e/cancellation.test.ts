import assert from 'node:assert/strict';
import { test } from 'node:test';
import { waitForRealtime, cancel, card, chooseInMenu, openTab, order } from './bookings.ts';
import { button, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

test('shows an accepted booking to the customer and the interpreter until the customer cancels it', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondUser();
  await signIn(samira, 'samira@example.com');
  await signIn(karin, 'karin@example.com');
  await openTab(samira, 'Potential bookings');
  await waitForRealtime(server, karin);

  const id = await order(server, 101);
  await card(samira, id, 'Pending').click();
  await button(samira, /^Accept booking/).click();
  await button(samira, 'Accept').click();
  await samira.getByText('Booking accepted').waitFor();
  await button(samira, 'OK').click();
  await card(samira, id, 'Assigned').waitFor();

  // The customer's list shows the accepted booking without a reload.
  await card(karin, id, 'Assigned').click();
  await karin.getByText('Samira Haddad').waitFor();
  await button(karin, 'Back').click();

  await cancel(karin, id);

  for (const page of [karin, samira]) await card(page, id).waitFor({ state: 'detached' });
  const [{ body }] = server.requests(`/${id}/cancel`);
  assert.equal((body as Record<string, string>)['emails[0]'], 'karin@example.com');
});

test('replaces a cancelled booking by a message to be passed on', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  const id = await order(server, 101);
  await openTab(page, 'My bookings');
  await chooseInMenu(page, id, 'Cancel booking');
  await button(page, 'Yes, cancel booking and convey a message').click();
  await page.getByRole('textbox', { name: 'Message to convey' }).fill('Please come on Friday');
  await button(page, 'Convey my message').click();
  await page.getByText('Please add phone number').waitFor();
  await page.getByPlaceholder('Phone number').fill('+46 70 123 45 67');
  await button(page, 'Convey my message').click();
  // Confirm that the message is to be passed on at once.
  await button(page, 'Yes').click();
  await page.getByText('Convey message booking created').waitFor();
  await button(page, 'OK').click();

  const message = server.data.bookings.at(-1)!;
  assert.equal(message.type, 'convey');
  await page.getByText(String(message.id), { exact: true }).last().waitFor();
  await page.getByText(`we have also cancelled booking ${id}`).waitFor();
  await button(page, 'OK').click();
  await card(page, id).waitFor({ state: 'detached' });
  await card(page, message.id).waitFor();
});
