import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIN, SAMIRA } from '../dev-server/seed/people.ts';
import {
  bookingCard,
  cancelBooking,
  chooseInBookingMenu,
  placeOrder,
  waitForRealtimeConnections,
} from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, confirmMessage, openTab, signIn, waitUntil } from './steps.ts';

const device = await setUpDevice();

test('notifies an interpreter when a booking is changed and when it is cancelled', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondDevice();
  await signIn(samira, 'samira@example.com');
  await signIn(karin, 'karin@example.com');
  await openTab(samira, 'Notifications');
  await waitForRealtimeConnections(server);
  const id = await placeOrder(server, KARIN);

  await openTab(karin, 'My bookings');
  await chooseInBookingMenu(karin, id, 'Edit');
  await karin.getByRole('radio', { name: "Vantorel's videosolution" }).click();
  await button(karin, 'Save').click();
  await button(karin, 'Yes').click();
  await confirmMessage(karin, 'Success');
  await button(karin, 'Back').click();

  assert.equal(server.openPush(SAMIRA), 1);
  await samira.getByText('From: Telephone').waitFor();
  await samira.getByText("To: Vantorel's videosolution").waitFor();
  await button(samira, 'Yes').click();
  await confirmMessage(samira, 'Booking accepted');
  await bookingCard(karin, id, 'Assigned').waitFor();

  await openTab(samira, 'Notifications');
  await cancelBooking(karin, id);
  const notification = samira.getByRole('button', {
    name: `Booking #${[...String(id)].join(',')} has been cancelled`,
  });
  await notification.click();
  await samira.getByText(/ · Cancel/).waitFor();
  await button(samira, 'Back').click();
  await notification.waitFor();
  const [latest] = server.data.notifications.filter(({ user_id }) => user_id === SAMIRA);
  await waitUntil(() => latest.read_at);
});
