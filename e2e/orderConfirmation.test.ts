import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { acceptOffer, bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseLanguage,
  confirmMessage,
  dropNextResponse,
  openTab,
  signIn,
  tryOffline,
  waitForHeading,
} from './steps.ts';

const device = await setUpDevice();
beforeEach(async () => {
  await signIn(device.page, 'karin@example.com');
  await openTab(device.page, 'New booking');
});

const latestBooking = () => device.server.data.bookings.at(-1)!;

/** Returns a function that counts the bookings added after this call. */
function countNewBookings() {
  const { bookings } = device.server.data;
  const countBefore = bookings.length;
  return () => bookings.length - countBefore;
}

const create = () => button(device.page, 'Create booking').click();
const textField = (name: string) => device.page.getByRole('textbox', { name }).last();
const message = () => textField('Message for interpreter');

async function openConfirmation() {
  await chooseLanguage(device.page, 'Arabiska');
  await create();
  await waitForHeading(device.page, 'Booking confirmation');
}

test('deletes only one recipient when its button is double-tapped', async () => {
  const { page } = device;
  await openConfirmation();
  for (const name of ['anna', 'bert']) {
    await textField('Email').fill(`${name}@x.example`);
    await textField('Email').press('Enter');
  }
  const first = button(page, 'anna@x.example, Delete');
  await first.hover();
  // Both taps are made in the page: on a busy machine, the second one could otherwise be too late.
  await first.evaluate(async (element: HTMLElement) => {
    const { x, y } = element.getBoundingClientRect();
    element.click();
    await new Promise((resolve) => setTimeout(resolve, 100));
    (document.elementFromPoint(x + 5, y + 5) as HTMLElement).click();
  });
  await first.waitFor({ state: 'detached' });
  await button(page, 'bert@x.example, Delete').hover();
});

test('finds an interpreter for an immediate booking', async () => {
  const { page, server } = device;
  // Complete Samira's other bookings, so that none conflicts with the new one.
  for (const booking of server.data.bookings) {
    if (booking.translator_id === SAMIRA) booking.status_id = Status.completed;
  }
  const samira = await device.openSecondDevice();
  await signIn(samira, 'samira@example.com');

  await openTab(page, 'Emergency booking');
  await chooseLanguage(page, 'Arabiska');
  await page.getByRole('button', { name: /^How long/ }).click();
  await page.getByRole('radio', { name: '30 min' }).last().click();
  await button(page, 'Confirm Booking').click();
  await waitForHeading(page, 'Booking confirmation');
  await create();
  await confirmMessage(page, /You will soon receive a notification/);
  await page.getByRole('timer').waitFor();

  const { id } = latestBooking();
  await openTab(samira, 'Potential bookings');
  await acceptOffer(samira, id);
  await page.getByText('Interpreter: Samira Haddad').waitFor();
  assert.equal(latestBooking().translator_id, SAMIRA);
  await button(samira, 'OK').click();
  await bookingCard(samira, id, 'Assigned').waitFor();
});

test('shows why an order was rejected, and keeps what the customer has typed', async () => {
  const { page, server } = device;
  const countNew = countNewBookings();
  await openConfirmation();
  await textField('Reference').fill('4B');
  await message().fill('Ring på klockan');
  const data = { reference: ['This reference is not in use.'] };
  server.fail(/POST .*\/core\/bookings$/, 422, { message: 'Invalid', data }, 1);
  await create();
  await confirmMessage(page, 'This reference is not in use.');
  assert.equal(await message().inputValue(), 'Ring på klockan');
  await create();
  await page.getByText(/^Booking id/).waitFor();
  assert.deepEqual([countNew(), latestBooking().reference], [1, '4B']);
});

test('places an order once after it failed offline and its next response was lost', async () => {
  const { page } = device;
  const countNew = countNewBookings();
  await openConfirmation();
  await message().fill('Ring på klockan');
  await tryOffline(page, create);
  assert.deepEqual([countNew(), await message().inputValue()], [0, 'Ring på klockan']);

  await dropNextResponse(page, '**/core/bookings');
  await create();
  await page.getByText(/^Booking id/).waitFor();
  assert.deepEqual([countNew(), latestBooking().messages!.message], [1, 'Ring på klockan']);
});

test('changes only the edited fields of a booking', async () => {
  const { page, server } = device;
  const booking = server.data.bookings.find(({ id }) => id === 5018)!;
  const original = structuredClone(booking);
  await openTab(page, 'My bookings');
  await page.getByText(String(booking.id), { exact: true }).last().click();
  await button(page, 'Edit').click();
  await message().fill('Ring på klockan');
  await button(page, 'Save').click();
  await button(page, 'Yes').click();
  await page.getByText('Success').waitFor();
  assert.equal(booking.messages!.message, 'Ring på klockan');
  const { messages, updated_at } = booking;
  // Ignore the gender: the form saves "" instead of `null`. Both mean any gender.
  const { gender } = original;
  assert.deepEqual({ ...booking, gender }, { ...original, messages, updated_at });
});
