import assert from 'node:assert/strict';
import { beforeEach, describe, test } from 'node:test';
import { ENGLISH, POLISH } from '../dev-server/seed/languages.ts';
import { KARIN, MIKKEL } from '../dev-server/seed/people.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseDayOfNextMonth,
  chooseLanguage,
  openTab,
  signIn,
  tryOffline,
  waitForDashboard,
  waitForHeading,
  waitUntil,
} from './steps.ts';

const device = await setUpDevice();
beforeEach(async () => {
  await signIn(device.page, 'karin@example.com');
  await waitForDashboard(device.page);
});

async function openConfirmation() {
  await button(device.page, 'Create booking').click();
  await waitForHeading(device.page, 'Booking confirmation');
}

async function submitOrder() {
  await openConfirmation();
  await button(device.page, 'Create booking').click();
  await button(device.page, 'OK').click();
}

test('lists the missing fields of an order, and clears the form after the order', async () => {
  const { page } = device;
  await openTab(page, 'New booking');
  // Click the disabled button, which lists the missing fields. Repeat the click: buttons ignore
  // clicks right after their screen has opened.
  await waitUntil(async () => {
    await button(page, 'Create booking').click({ force: true });
    return page.getByText('Still to be filled in').isVisible();
  });
  await chooseLanguage(page, 'Arabiska');
  await submitOrder();
  await waitForHeading(page, 'Booking detail');
  await page.goBack();
  await button(page, 'Select language, required').waitFor();
});

test('keeps an unsent order while offline, and when other screens or tabs open', async () => {
  const { server, page } = device;
  const onSite = page.getByRole('radio', { name: 'On-site', exact: true });
  await openTab(page, 'New booking');
  await chooseLanguage(page, 'Arabiska');
  await onSite.click();
  await tryOffline(page, () => button(page, 'Create booking').click());

  const push = server.pushDataFor(KARIN, 'booking-accepted');
  await waitUntil(() => server.push(KARIN, push));
  await waitForHeading(page, 'Booking detail');
  await page.goBack();
  await openTab(page, 'My bookings');
  await openTab(page, 'New booking');
  await button(page, 'Select language, Arabiska').waitFor();
  assert.equal(await onSite.isChecked(), true);
  await openConfirmation();
});

test('selects no text when the customer double-clicks "Create booking"', async () => {
  const { page, server } = device;
  await openTab(page, 'New booking');
  await chooseLanguage(page, 'Arabiska');
  // Keep the spinner until both clicks have arrived.
  const respond = server.hold('/validate');
  await button(page, 'Create booking').dblclick();
  assert.equal(await page.evaluate(() => String(getSelection())), '');
  respond();
  await waitForHeading(page, 'Booking confirmation');
});

describe('advanced bookings', () => {
  async function choose(field: RegExp, name: string) {
    const { page } = device;
    await page.getByRole('button', { name: field }).click();
    await page.getByRole('radio', { name, exact: true }).last().click();
    await page.getByRole('heading', { name: 'New Booking' }).last().waitFor();
  }

  async function openAdvancedForm(type: string) {
    await openTab(device.page, 'New booking');
    await openTab(device.page, 'Advanced Booking');
    await choose(/^Select Booking Types/, type);
  }

  test('places an order for a colleague', async () => {
    await openAdvancedForm('Book for a Colleague');
    await choose(/^Customer/, 'Mikkel Sørensen');
    await chooseLanguage(device.page, 'Arabiska');
    await submitOrder();
    assert.equal(device.server.data.bookings.at(-1)!.customer_id, MIKKEL);
  });

  test('orders a series of bookings', async () => {
    const { page, server } = device;
    const countBefore = server.data.bookings.length;
    await openAdvancedForm('Recurring Booking');
    await button(page, /^Start on Date/).click();
    await chooseDayOfNextMonth(page, 12);
    await button(page, /^End on Date/).click();
    await chooseDayOfNextMonth(page, 13);
    await chooseLanguage(page, 'Arabiska');
    await submitOrder();
    assert.equal(server.data.bookings.length, countBefore + 2);
  });

  test('orders several bookings at once', async () => {
    const { page, server } = device;
    await openAdvancedForm('Multiple Bookings');
    await chooseLanguage(page, 'Polska');
    await page.getByRole('switch', { name: /^Add preferences/ }).scrollIntoViewIfNeeded();
    await button(page, 'Add another booking').click();
    await waitForHeading(page, 'Booking confirmation');
    await button(page, 'Add').click();
    const added = page.getByRole('button', { name: /^Remove, Polska/ });
    // Wait until the form has scrolled to the added booking.
    await waitUntil(async () => (await added.boundingBox())!.y > 0);
    await chooseLanguage(page, 'Engelska');
    await submitOrder();
    const languages = server.data.bookings.slice(-2).map((each) => each.from_language_id);
    assert.deepEqual(languages, [POLISH, ENGLISH]);
  });
});
