import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();

/** The id of Karin's phone booking for tomorrow, for which she has requested Samira. */
const ID = 5010;

/** Screens behind the current one are still in the page: only look for visible text. */
const waitForText = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).first().waitFor();
const tab = (page: Page, name: RegExp) => page.getByRole('tab', { name }).click();
const openCard = (page: Page) =>
  page
    .getByRole('button', { name: new RegExp(`^${[...String(ID)].join(' ')}`) })
    .last()
    .click();

async function openFromMenu(page: Page, entry: string) {
  await button(page, 'Menu').click();
  await button(page, entry).click();
}

test('updates the details for both sides when a booking is accepted, started and ended', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondUser();
  await Promise.all([signIn(karin, 'karin@example.com'), signIn(samira, 'samira@example.com')]);
  // Wait until both apps have joined the realtime channel.
  for (const id of [101, 201]) await until(() => server.emit(id, 'ping'));

  await tab(karin, /My bookings/);
  await openCard(karin);
  await waitForText(karin, 'Pending');
  assert.equal(await karin.getByText('Samira Haddad').count(), 0);

  await tab(samira, /Potential bookings/);
  // The click is just above the button: small buttons also react to taps around them.
  await button(samira, 'OK').click({ position: { x: 20, y: -6 } });
  await openCard(samira);
  await button(samira, 'Ignore').waitFor();
  assert.equal(await samira.getByText('Karin Ekström').count(), 0, 'no name before it is accepted');
  await button(samira, /^Accept booking/).click();
  await button(samira, 'Accept').click();
  await waitForText(samira, 'Booking accepted');
  await button(samira, 'OK').click();
  await waitForText(karin, 'Assigned');

  await openCard(samira);
  await waitForText(samira, 'Karin Ekström');
  server.advance(ID, 'started');
  await waitForText(samira, 'Started');
  await button(samira, /^End interpretation/).click();
  await button(samira, /^End interpretation/).click();
  await samira.getByRole('heading', { name: 'How was your booking experience?' }).waitFor();

  await button(karin, 'Back').click();
  await openFromMenu(karin, 'Past Bookings');
  await openCard(karin);
  await waitForText(karin, 'Completed');
  await waitForText(karin, 'Samira Haddad');
  await button(karin, /^Feedback/).waitFor();
});
