import { chromium, type BrowserContext, type Page } from 'playwright-core';
import { startAgency, type Agency } from '../agency/index.ts';
import { serve } from './serve.ts';

export type Device = {
  agency: Agency;
  page: Page;
  /** Closes the app and opens it again, by a link if one is given. */
  restart(link?: string): Promise<void>;
  /** A new phone, and the back-end as it was at the start. */
  renew(): Promise<void>;
  /** Somebody else's phone, with the same back-end; it goes with the next renewal. */
  another(): Promise<Page>;
  stop(): Promise<void>;
};

/** The built app on a phone-sized screen, with a back-end of its own behind it. */
export async function openDevice(): Promise<Device> {
  // The bundle was built to find its back-end here.
  const agency = await startAgency({ port: Number(process.env.BACK_END_PORT) });
  const site = await serve('dist/web');
  const browser = await chromium.launch({
    executablePath: process.env.CHROMIUM,
    // A camera and a microphone, which not every machine has.
    args: ['--use-fake-device-for-media-stream'],
  });
  let context: BrowserContext;

  const newPhone = async () => {
    const phone = await browser.newContext({
      viewport: { width: 390, height: 844 },
      locale: 'en-GB',
      // A press that begins on a sheet still sliding in can end beside it, on a busy machine most of all.
      reducedMotion: 'reduce',
    });
    phone.setDefaultTimeout(30_000);
    return phone;
  };

  const device = {
    agency,
    async restart(link = '/') {
      await device.page?.close();
      device.page = await context.newPage();
      await device.page.goto(new URL(link, site.url).href);
    },
    async renew() {
      for (const phone of browser.contexts()) await phone.close();
      agency.reset();
      context = await newPhone();
      await device.restart();
    },
    async another() {
      const page = await (await newPhone()).newPage();
      await page.goto(site.url);
      return page;
    },
    async stop() {
      await browser.close();
      await site.stop();
      await agency.stop();
    },
  } as Device;
  return device;
}

/** The frontmost button of that name: what lies behind an overlay may have one too. */
export const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last();

export async function signIn(page: Page, email: string, password = 'interpret') {
  await page.getByRole('textbox', { name: 'Username / Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await button(page, 'Log in').click();
}

/** Turns a wheel of the picker, which hears no keys while it is still coming up. */
export async function turn(page: Page, name: string, value: string) {
  const wheel = page.getByRole('slider', { name });
  while ((await wheel.getAttribute('aria-valuetext')) !== value)
    await wheel.pressSequentially(value);
}

/** Lets the next request of that address through, but not its answer, and then maybe nothing more. */
export const loseAnswer = (page: Page, address: string | RegExp, isOffline = false) =>
  page.route(
    address,
    async (route) => {
      await route.fetch();
      await page.context().setOffline(isOffline);
      await route.abort();
    },
    { times: 1 },
  );
