import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { bookingCard, waitForRealtimeConnections } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, confirmMessage, openFromMenu, openTab, signIn, waitForHeading } from './steps.ts';

const device = await setUpDevice();

/** Only looks for visible text: screens behind the current one are still in the page. */
const waitForText = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first().waitFor();

test('updates a booking for customer and interpreter when it is accepted, started and ended', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondDevice();
  await Promise.all([signIn(karin, 'karin@example.com'), signIn(samira, 'samira@example.com')]);
  await waitForRealtimeConnections(server);
  // Karin's phone booking for tomorrow, for which she has requested Samira.
  const BOOKING = 5010;

  await openTab(karin, 'My bookings');
  await bookingCard(karin, BOOKING).click();
  await waitForText(karin, 'Pending');
  assert.equal(await karin.getByText('Samira Haddad').count(), 0);

  await openTab(samira, 'Potential bookings');
  // Click just above the button: small buttons also react to taps around them.
  await button(samira, 'OK').click({ position: { x: 20, y: -6 } });
  await bookingCard(samira, BOOKING).click();
  await button(samira, 'Ignore').waitFor();
  assert.equal(await samira.getByText('Karin Ekström').count(), 0, 'no name before it is accepted');
  await button(samira, /^Accept booking/).click();
  await button(samira, 'Accept').click();
  await confirmMessage(samira, 'Booking accepted');
  await waitForText(karin, 'Assigned');

  await bookingCard(samira, BOOKING).click();
  await waitForText(samira, 'Karin Ekström');
  server.advance(BOOKING, 'started');
  await waitForText(samira, 'Started');
  await button(samira, /^End interpretation/).click();
  await button(samira, /^End interpretation/).click();
  await waitForHeading(samira, 'How was your booking experience?');

  await button(karin, 'Back').click();
  await openFromMenu(karin, 'Past Bookings');
  await bookingCard(karin, BOOKING).click();
  await waitForText(karin, 'Completed');
  await waitForText(karin, 'Samira Haddad');
  await button(karin, /^Feedback/).waitFor();
});
