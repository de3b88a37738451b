import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { chooseLanguage, chooseNextMonth } from './bookings.ts';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();
beforeEach(async () => {
  await signIn(device.page, 'karin@example.com');
  await device.page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
});

const openTab = (name: string) => device.page.getByRole('tab', { name }).first().click();

const confirmation = () =>
  device.page.getByRole('heading', { name: 'Booking confirmation' }).waitFor();

/** Submits the filled-in form and its confirmation. */
async function finish() {
  const { page } = device;
  await button(page, 'Create booking').click();
  await confirmation();
  await button(page, 'Create booking').click();
  await button(page, 'OK').click();
}

test('names the missing fields, and resets the form after an order', async () => {
  const { page } = device;
  await openTab('New booking');
  // A tap on the disabled button lists the missing fields. Retry, because it ignores taps at first.
  await until(async () => {
    await button(page, 'Create booking').click({ force: true });
    return page.getByText('Still to be filled in').isVisible();
  });
  await chooseLanguage(page, 'Arabiska');
  await finish();
  await page.getByRole('heading', { name: 'Booking detail' }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Select language, required' }).waitFor();
});

test('keeps the entered values while offline, behind a notification and in another tab', async () => {
  const { server, page } = device;
  await openTab('New booking');
  await chooseLanguage(page, 'Arabiska');
  await page.getByRole('radio', { name: 'On-site', exact: true }).click();
  await page.context().setOffline(true);
  await button(page, 'Create booking').click();
  await page.getByText(/Network error/).waitFor();
  await button(page, 'OK').click();
  await page.context().setOffline(false);

  // A push notification opens its booking over the form.
  const push = server.pushDataFor(101, 'booking-accepted', 5004);
  await until(() => server.push(101, push));
  await page.getByRole('heading', { name: 'Booking detail' }).waitFor();
  await page.goBack();
  await openTab('My bookings');
  await openTab('New booking');
  await page.getByRole('button', { name: 'Select language, Arabiska' }).waitFor();
  assert.equal(await page.getByRole('radio', { name: 'On-site', exact: true }).isChecked(), true);
  await button(page, 'Create booking').click();
  await confirmation();
});

const choose = async (field: RegExp, name: string) => {
  const { page } = device;
  await page.getByRole('button', { name: field }).click();
  await page.getByRole('radio', { name, exact: true }).last().click();
  await page.getByRole('heading', { name: 'New Booking' }).last().waitFor();
};

const openAdvanced = async (kind: string) => {
  await openTab('New booking');
  await openTab('Advanced Booking');
  await choose(/^Select Booking Types/, kind);
};

test('orders for a colleague, as a series, and several bookings at once', async () => {
  const { server, page } = device;
  const { bookings } = server.data;
  const before = bookings.length;

  await openAdvanced('Book for a Colleague');
  await choose(/^Customer/, 'Mikkel Sørensen');
  await chooseLanguage(page, 'Arabiska');
  await finish();
  assert.equal(bookings.at(-1)!.customer_id, 102);

  await openAdvanced('Recurring Booking');
  await page.getByRole('button', { name: /^Start on Date/ }).click();
  await chooseNextMonth(page, 12);
  await page.getByRole('button', { name: /^End on Date/ }).click();
  await chooseNextMonth(page, 13);
  await chooseLanguage(page, 'Arabiska');
  await finish();
  assert.equal(bookings.length, before + 3);

  await openAdvanced('Multiple Bookings');
  await chooseLanguage(page, 'Polska');
  await page.getByRole('switch', { name: /^Add preferences/ }).scrollIntoViewIfNeeded();
  await button(page, 'Add another booking').click();
  await confirmation();
  await button(page, 'Add').click();
  const added = page.getByRole('button', { name: /^Remove, Polska/ });
  // Wait until the form has scrolled to the added booking.
  await until(async () => (await added.boundingBox())!.y > 0);
  await chooseLanguage(page, 'Engelska');
  await finish();
  assert.deepEqual(
    bookings.slice(-2).map(({ from_language_id }) => from_language_id),
    [51, 15],
  );
});
