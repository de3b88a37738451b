import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { button, openDevice, signIn, until, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.reset());

/** Karin has ordered it by phone for tomorrow, and asked for Samira. */
const ID = 5010;

/** Under the screen in front others are still there. */
const says = (page: Page, text: string) =>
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

test('a booking is accepted, started and ended, and its details tell both sides how far it is', async () => {
  const { server, page: samira } = device;
  const karin = await device.openSecondUser();
  await Promise.all([signIn(karin, 'karin@example.com'), signIn(samira, 'samira@example.com')]);
  // What happens on one side is told to whoever is connected.
  for (const id of [101, 201]) await until(() => server.emit(id, 'heard'));

  await tab(karin, /My bookings/);
  await openCard(karin);
  await says(karin, 'Pending');
  assert.equal(await karin.getByText('Samira Haddad').count(), 0);

  await tab(samira, /Potential bookings/);
  // A finger that just misses a small button presses it all the same.
  await button(samira, 'OK').click({ position: { x: 20, y: -6 } });
  await openCard(samira);
  await button(samira, 'Ignore').waitFor();
  assert.equal(await samira.getByText('Karin Ekström').count(), 0, 'no name before it is accepted');
  await button(samira, /^Accept booking/).click();
  await button(samira, 'Accept').click();
  await says(samira, 'Booking accepted');
  await button(samira, 'OK').click();
  await says(karin, 'Assigned');

  await openCard(samira);
  await says(samira, 'Karin Ekström');
  server.advance(ID, 'started');
  await says(samira, 'Started');
  await button(samira, /^End interpretation/).click();
  await button(samira, /^End interpretation/).click();
  await samira.getByRole('heading', { name: 'How was your booking experience?' }).waitFor();

  await button(karin, 'Back').click();
  await openFromMenu(karin, 'Past Bookings');
  await openCard(karin);
  await says(karin, 'Completed');
  await says(karin, 'Samira Haddad');
  await button(karin, /^Feedback/).waitFor();
});
