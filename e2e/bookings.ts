import type { Page } from 'playwright-core';
import { daysFromToday, formatDateTime } from '../dev-server/clock.ts';
import type { DevServer } from '../dev-server/index.ts';
import { button, until } from './device.ts';

/** Orders a phone booking in four days, directly on the server. Returns its id. */
export async function order(server: DevServer, customer: number): Promise<number> {
  server.data.tokens.set('from-the-site', customer);
  const response = await fetch(`${server.url}api/v3/core/bookings`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: 'Bearer from-the-site' },
    body: JSON.stringify({
      type: 'phone',
      is_immediate: 0,
      from_language_id: 3,
      to_language_id: 72,
      date: formatDateTime(daysFromToday(4, '00:00')).slice(0, 10),
      time: '10:15:00',
      duration: 45,
      notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
    }),
  });
  return (await response.json()).data.booking.id;
}

/** Waits until the apps of Karin and Samira receive realtime events. */
export async function waitForRealtime(server: DevServer, karin: Page) {
  await karin.getByRole('tab').first().waitFor();
  for (const id of [201, 101]) await until(() => server.emit(id, 'ping'));
}

/** The card of a booking. Its label has spaces between the digits of the id, for screen readers. */
export const card = (page: Page, id: number, status = '') =>
  page.getByRole('button', { name: `${[...String(id)].join(' ')}${status}` }).last();

/** Accepts an offer with the button below its card, and confirms this. */
export async function accept(page: Page, id: number) {
  await card(page, id)
    .locator('xpath=following::*[@role="button" or self::button]')
    .getByText('Accept booking')
    .first()
    .click();
  await button(page, 'Accept').click();
}

export const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

export async function chooseInMenu(page: Page, id: number, entry: string) {
  await card(page, id).locator('xpath=following::*[@aria-haspopup="menu"][1]').click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export async function cancel(customer: Page, id: number) {
  await chooseInMenu(customer, id, 'Cancel booking');
  await button(customer, 'No, just cancel booking').click();
  await customer.getByText('karin@example.com').waitFor();
  await button(customer, 'Confirm').click();
  await customer.getByText('Booking cancelled').waitFor();
  await button(customer, 'OK').click();
}

/** Searches for a language in the open form and selects it. */
export async function chooseLanguage(page: Page, name: string) {
  await page
    .getByRole('button', { name: /^Select language/ })
    .last()
    .click();
  await page.getByRole('textbox', { name: 'Search' }).last().fill(name.slice(0, 4).toLowerCase());
  await page.getByRole('radio', { name }).last().click();
  await page.getByRole('button', { name: `Select language, ${name}` }).waitFor();
}

/** Selects a day of the next month in an open calendar. */
export async function chooseNextMonth(page: Page, day: number) {
  const date = new Date();
  date.setMonth(date.getMonth() + 1, day);
  const month = date.toLocaleDateString('en-GB', { month: 'long', year: 'numeric' });
  const dayButton = page.getByRole('button', { name: new RegExp(` ${day} ${month}`) }).last();
  const monthButton = button(page, month);
  await dayButton.or(monthButton).first().waitFor();
  // On the last day of a month, the calendar may already show the next month: only switch if it
  // doesn't.
  if (!(await dayButton.count())) await monthButton.click();
  await dayButton.click();
}
