import { setTimeout as sleep } from 'node:timers/promises';
import type { Page } from 'playwright-core';

/**
 * The timeout is this long because all checks of `npm test` run at the same time and slow the app
 * down.
 */
export const TIMEOUT_MS = 60_000;

/** Waits for a condition that no Playwright locator can express. */
export async function waitUntil(isReached: () => unknown) {
  const end = performance.now() + TIMEOUT_MS;
  while (!(await isReached())) {
    if (performance.now() > end) throw new Error(`Timed out waiting for ${isReached}`);
    await sleep(50);
  }
}

/**
 * Finds the last button with this name in the page: an overlay comes after the screen that it
 * covers.
 */
export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last();

export async function signIn(page: Page, email: string, password = 'interpret') {
  await page.getByRole('textbox', { name: 'Username / Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await button(page, 'Log in').click();
}

/**
 * Types the value. Types it again if nothing happens: the picker ignores keys while it is opening.
 */
export async function setPickerWheel(page: Page, name: string, value: string) {
  const wheel = page.getByRole('slider', { name });
  const isSet = async () => (await wheel.getAttribute('aria-valuetext')) === value;
  await waitUntil(async () => {
    if (!(await isSet())) await wheel.pressSequentially(value);
    return isSet();
  });
}

export const waitForHeading = (page: Page, name: string) =>
  page.getByRole('heading', { name }).waitFor();

export const waitForDashboard = (page: Page) => waitForHeading(page, 'Manage your tasks');

/**
 * Presses a tab of the tab bar: the first match, because a screen can have its own tab of the same
 * name.
 */
export const openTab = (page: Page, name: string) =>
  page.getByRole('tab', { name }).first().click();

export async function openFromMenu(page: Page, name: string) {
  await button(page, 'Menu').click();
  await button(page, name).click();
}

export async function confirmMessage(page: Page, text: string | RegExp) {
  await page.getByText(text).last().waitFor();
  const okButton = button(page, 'OK');
  await okButton.click();
  await okButton.waitFor({ state: 'detached' });
}

/** Runs a step without a connection, and closes the error message. */
export async function tryOffline(page: Page, step: () => Promise<void>) {
  await page.context().setOffline(true);
  await step();
  await confirmMessage(page, /problem with your connection/);
  await page.context().setOffline(false);
}

export async function chooseFile(
  page: Page,
  source: 'Gallery' | 'Document',
  file: string | { name: string; mimeType: string; buffer: Buffer },
) {
  const fileChooser = page.waitForEvent('filechooser');
  await button(page, source).click();
  await (await fileChooser).setFiles(file);
}

export async function chooseLanguage(page: Page, name: string) {
  await button(page, /^Select language/).click();
  await page.getByRole('textbox', { name: 'Search' }).last().fill(name.slice(0, 4).toLowerCase());
  await page.getByRole('radio', { name }).last().click();
  await button(page, `Select language, ${name}`).waitFor();
}

export async function chooseDayOfNextMonth(page: Page, day: number) {
  const date = new Date();
  date.setMonth(date.getMonth() + 1, day);
  const month = date.toLocaleDateString('en-GB', { month: 'long', year: 'numeric' });
  const dayButton = page.getByRole('button', { name: new RegExp(` ${day} ${month}`) }).last();
  const monthButton = button(page, month);
  await dayButton.or(monthButton).first().waitFor();
  // Open the next month, unless the calendar already shows it, as for the end of a series that
  // starts in that month.
  if (!(await dayButton.count())) await monthButton.click();
  await dayButton.click();
}

/**
 * Sends the next matching request to the server, but drops the response. With `isOffline`, all
 * later requests fail as well.
 */
export const dropNextResponse = (page: Page, url: string | RegExp, isOffline = false) =>
  page.route(
    url,
    async (route) => {
      await route.fetch();
      await page.context().setOffline(isOffline);
      await route.abort();
    },
    { times: 1 },
  );
