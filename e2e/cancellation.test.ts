import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIN } from '../dev-server/seed/people.ts';
import {
  bookingCard,
  cancelBooking,
  chooseInBookingMenu,
  placeOrder,
  waitForRealtimeConnections,
} from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, confirmMessage, openTab, signIn } from './steps.ts';

const device = await setUpDevice();

test('shows an accepted booking to the customer and the interpreter until the customer cancels it', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondDevice();
  await signIn(samira, 'samira@example.com');
  await signIn(karin, 'karin@example.com');
  await openTab(samira, 'Potential bookings');
  await waitForRealtimeConnections(server);

  const id = await placeOrder(server, KARIN);
  await bookingCard(samira, id, 'Pending').click();
  await button(samira, /^Accept booking/).click();
  await button(samira, 'Accept').click();
  await confirmMessage(samira, 'Booking accepted');
  await bookingCard(samira, id, 'Assigned').waitFor();

  await bookingCard(karin, id, 'Assigned').click();
  await karin.getByText('Samira Haddad').waitFor();
  await button(karin, 'Back').click();

  await cancelBooking(karin, id);

  await bookingCard(karin, id).waitFor({ state: 'detached' });
  await bookingCard(samira, id).waitFor({ state: 'detached' });
  const [{ body }] = server.requests(`/${id}/cancel`);
  assert.equal((body as Record<string, string>)['emails[0]'], 'karin@example.com');
});

test('replaces a cancelled booking by a message to be passed on', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  const id = await placeOrder(server, KARIN);
  await openTab(page, 'My bookings');
  await chooseInBookingMenu(page, id, 'Cancel booking');
  await button(page, 'Yes, cancel booking and convey a message').click();
  await page.getByRole('textbox', { name: 'Message to convey' }).fill('Please come on Friday');
  await button(page, 'Convey my message').click();
  await page.getByText('Please add phone number').waitFor();
  await page.getByPlaceholder('Phone number').fill('+46 70 174 06 05');
  await button(page, 'Convey my message').click();
  // Answer the question whether to pass the message on at once.
  await button(page, 'Yes').click();
  await confirmMessage(page, 'Convey message booking created');

  const message = server.data.bookings.at(-1)!;
  assert.equal(message.type, 'convey');
  await page.getByText(String(message.id), { exact: true }).last().waitFor();
  await page.getByText(`we have also cancelled booking ${id}`).waitFor();
  await button(page, 'OK').click();
  await bookingCard(page, id).waitFor({ state: 'detached' });
  await bookingCard(page, message.id).waitFor();
});
