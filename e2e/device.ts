import { afterEach } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { startDevServer, type DevServer } from '../dev-server/index.ts';
import { serve } from './serve.ts';

export type Device = {
  server: DevServer;
  page: Page;
  /** Closes the app and opens it again, by a link if one is given. */
  restart(link?: string): Promise<void>;
  /** A new phone, and the back-end as it was at the start. */
  reset(): Promise<void>;
  /** Somebody else's phone, with the same back-end; it goes with the next renewal. */
  openSecondUser(): Promise<Page>;
  stop(): Promise<void>;
};

/** A busy machine takes its time; what never comes is a failure. */
const TIMEOUT_MS = 60_000;

/** Waits for what no locator can wait for. */
export async function until(isReached: () => unknown) {
  for (const end = performance.now() + TIMEOUT_MS; !(await isReached()); await sleep(50))
    if (performance.now() > end) throw new Error(`It never came to ${isReached}`);
}

let browser: Browser | undefined;

/** What the people of a failed test had before them tells more than the button that wasn't there. */
afterEach(async (context) => {
  const failure = 'error' in context && (context.error as Error | null);
  if (!failure) return;
  const screens = (browser?.contexts() ?? [])
    .flatMap((phone) => phone.pages())
    .map(async (page) => {
      const screen = page.locator('body').ariaSnapshot({ timeout: 5000 });
      return `Open at the end, ${page.url()}:\n${(await screen.catch(String)).slice(0, 3000)}`;
    });
  const shown = ['', ...(await Promise.all(screens))].join('\n\n');
  // A test that took too long has no error of its own, but a sentence.
  if (failure.cause instanceof Error) failure.cause.stack += shown;
  else failure.cause = failure.cause + shown;
});

/** The built app on a phone-sized screen, with a back-end of its own behind it. */
export async function openDevice(): Promise<Device> {
  const server = await startDevServer();
  const site = await serve('dist/web', { backEnd: server.url });
  const opened = await chromium.launch({
    executablePath: process.env.CHROMIUM,
    timeout: 2 * TIMEOUT_MS,
    // A camera and a microphone, which not every machine has.
    args: ['--use-fake-device-for-media-stream'],
  });
  browser = opened;
  let context: BrowserContext;

  const newPhone = async () => {
    const phone = await opened.newContext({
      viewport: { width: 390, height: 844 },
      locale: 'en-GB',
      // Wherever a phone is, the agency's clock counts.
      timezoneId: 'America/New_York',
      // A press that begins on a sheet still sliding in can end beside it, on a busy machine most of all.
      reducedMotion: 'reduce',
    });
    phone.setDefaultTimeout(TIMEOUT_MS);
    return phone;
  };

  const device = {
    server,
    async restart(link = '/') {
      await device.page?.close();
      device.page = await context.newPage();
      await device.page.goto(new URL(link, site.url).href);
    },
    async reset() {
      for (const phone of opened.contexts()) await phone.close();
      server.reset();
      context = await newPhone();
      await device.restart();
    },
    async openSecondUser() {
      const page = await (await newPhone()).newPage();
      await page.goto(site.url);
      return page;
    },
    async stop() {
      await opened.close();
      await site.stop();
      await server.stop();
    },
  } as Device;
  return device;
}

/** The frontmost button of that name: what lies behind an overlay may have one too. */
export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last();

export async function signIn(page: Page, email: string, password = 'interpret') {
  await page.getByRole('textbox', { name: 'Username / Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await button(page, 'Log in').click();
}

/** Turns a wheel of the picker, which hears no keys while it is still coming up. */
export async function setPickerWheel(page: Page, name: string, value: string) {
  const wheel = page.getByRole('slider', { name });
  const isThere = async () => (await wheel.getAttribute('aria-valuetext')) === value;
  await until(async () => {
    if (!(await isThere())) await wheel.pressSequentially(value);
    return isThere();
  });
}

/** Lets the next request of that address through, but not its answer, and then maybe nothing more. */
export const dropNextResponse = (page: Page, address: string | RegExp, isOffline = false) =>
  page.route(
    address,
    async (route) => {
      await route.fetch();
      await page.context().setOffline(isOffline);
      await route.abort();
    },
    { times: 1 },
  );
