import type { Page } from 'playwright-core';
import { daysFromToday, formatDate } from '../dev-server/clock.ts';
import type { DevServer } from '../dev-server/index.ts';
import { ARABIC, SWEDISH } from '../dev-server/seed/languages.ts';
import { KARIN, SAMIRA } from '../dev-server/seed/people.ts';
import { button, confirmMessage, waitUntil } from './steps.ts';

/** Orders a phone booking in four days, directly on the server. Returns its id. */
export async function placeOrder(server: DevServer, customerId: number): Promise<number> {
  server.data.tokens.set('from-the-site', customerId);
  const response = await fetch(`${server.url}api/v3/core/bookings`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: 'Bearer from-the-site' },
    body: JSON.stringify({
      type: 'phone',
      is_immediate: 0,
      from_language_id: ARABIC,
      to_language_id: SWEDISH,
      date: formatDate(daysFromToday(4)),
      time: '10:15:00',
      duration: 45,
      notification_types: [{ type: 'email', recipient: 'karin@example.com' }],
    }),
  });
  return (await response.json()).data.booking.id;
}

/** Waits until the apps of Karin and Samira receive realtime events. */
export async function waitForRealtimeConnections(server: DevServer) {
  for (const id of [SAMIRA, KARIN]) await waitUntil(() => server.emit(id, 'ping'));
}

/** The card of a booking. Its label has spaces between the digits of the id, for screen readers. */
export const bookingCard = (page: Page, id: number, status = '') =>
  page.getByRole('button', { name: `${[...String(id)].join(' ')}${status}` }).last();

export async function acceptOffer(page: Page, id: number) {
  await bookingCard(page, id)
    .locator('xpath=following::*[@role="button" or self::button]')
    .getByText('Accept booking')
    .first()
    .click();
  await button(page, 'Accept').click();
}

export async function chooseInBookingMenu(page: Page, id: number, entry: string) {
  await bookingCard(page, id).locator('xpath=following::*[@aria-haspopup="menu"][1]').click();
  await page.getByRole('menuitem', { name: entry }).click();
}

export async function cancelBooking(customer: Page, id: number) {
  await chooseInBookingMenu(customer, id, 'Cancel booking');
  await button(customer, 'No, just cancel booking').click();
  await customer.getByText('karin@example.com').waitFor();
  await button(customer, 'Confirm').click();
  await confirmMessage(customer, 'Booking cancelled');
}
