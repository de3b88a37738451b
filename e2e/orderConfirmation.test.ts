import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import type { Page } from 'playwright-core';
import { accept, card, chooseLanguage } from './bookings.ts';
import { button, dropNextResponse, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();
beforeEach(async () => {
  await signIn(device.page, 'karin@example.com');
  await openTab('New booking');
});

const openTab = (name: string) => device.page.getByRole('tab', { name }).first().click();
const latest = () => device.server.data.bookings.at(-1)!;
const countNew = () => {
  const before = device.server.data.bookings.length;
  return () => device.server.data.bookings.length - before;
};

/** Fills in the form and opens the confirmation. */
async function confirm() {
  const { page } = device;
  await chooseLanguage(device.page, 'Arabiska');
  await button(page, 'Create booking').click();
  await page.getByRole('heading', { name: 'Booking confirmation' }).waitFor();
}

const create = () => button(device.page, 'Create booking').click();
const fill = (name: string, text: string) =>
  device.page.getByRole('textbox', { name }).last().fill(text);
const valueOf = (name: string) => device.page.getByRole('textbox', { name }).last().inputValue();

async function acceptLatest(page: Page) {
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  await accept(page, latest().id);
}

test('finds an interpreter for an immediate booking', async () => {
  const { page, server } = device;
  // Complete Samira's other bookings, so that none conflicts with the new one.
  for (const booking of server.data.bookings)
    if (booking.translator_id === 201) booking.status_id = 4;
  const samira = await device.openSecondUser();
  await signIn(samira, 'samira@example.com');

  await openTab('Emergency booking');
  await chooseLanguage(device.page, 'Arabiska');
  await page.getByRole('button', { name: /^How long/ }).click();
  await page.getByRole('radio', { name: '30 min' }).last().click();
  await button(page, 'Confirm Booking').click();
  await page.getByRole('heading', { name: 'Booking confirmation' }).waitFor();
  await create();
  await page.getByText(/You will soon receive a notification/).waitFor();
  await button(page, 'OK').click();
  await page.getByRole('timer').waitFor();

  await acceptLatest(samira);
  await page.getByText('Interpreter: Samira Haddad').waitFor();
  assert.equal(latest().translator_id, 201);
  await button(samira, 'OK').click();
  await card(samira, latest().id, 'Assigned').waitFor();
});

test('shows why an order was rejected, and keeps what the customer has typed', async () => {
  const { page, server } = device;
  const added = countNew();
  await confirm();
  await fill('Reference', '4B');
  await fill('Message for interpreter', 'Ring på klockan');
  const data = { reference: ['This reference is not in use.'] };
  server.fail(/POST .*\/core\/bookings$/, 422, { message: 'Invalid', data }, 1);
  await create();
  await page.getByText('This reference is not in use.').waitFor();
  await button(page, 'OK').click();
  assert.equal(await valueOf('Message for interpreter'), 'Ring på klockan');
  await create();
  await page.getByText(/^Booking id/).waitFor();
  assert.deepEqual([added(), latest().reference], [1, '4B']);
});

test('keeps an unsent order while offline, and finds it on the server after a lost response', async () => {
  const { page } = device;
  const added = countNew();
  await confirm();
  await fill('Message for interpreter', 'Ring på klockan');
  await page.context().setOffline(true);
  await create();
  await page.getByText(/problem with your connection|Network error/i).waitFor();
  await button(page, 'OK').click();
  await page.context().setOffline(false);
  assert.deepEqual([added(), await valueOf('Message for interpreter')], [0, 'Ring på klockan']);

  await dropNextResponse(page, '**/core/bookings');
  await create();
  await page.getByText(/^Booking id/).waitFor();
  assert.deepEqual([added(), latest().messages!.message], [1, 'Ring på klockan']);
});

test('changes only the edited fields of a booking', async () => {
  const { page, server } = device;
  const booking = server.data.bookings.find(({ id }) => id === 5018)!;
  const before = structuredClone(booking);
  await openTab('My bookings');
  await page.getByText('5018', { exact: true }).last().click();
  await button(page, 'Edit').click();
  await fill('Message for interpreter', 'Ring på klockan');
  await button(page, 'Save').click();
  await button(page, 'Yes').click();
  await page.getByText('Success').waitFor();
  assert.equal(booking.messages!.message, 'Ring på klockan');
  const { messages, updated_at } = booking;
  assert.deepEqual({ ...booking, gender: before.gender }, { ...before, messages, updated_at });
});
