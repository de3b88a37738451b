import { chromium, type Browser, type Page } from 'playwright-core';
import { startAgency, type Agency } from '../agency/index.ts';
import { serve } from './serve.ts';

export type Device = {
  agency: Agency;
  page: Page;
  /** A fresh page on the same device: what closing and opening the app again is on a phone. */
  restart(): Promise<void>;
  stop(): Promise<void>;
};

/** The built app on a phone-sized screen, with a back-end of its own behind it. */
export async function openDevice(): Promise<Device> {
  // The bundle was built to find its back-end here.
  const agency = await startAgency({ port: Number(process.env.BACK_END_PORT) });
  const site = await serve('dist/web');
  const browser: Browser = await chromium.launch({
    executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
  });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    locale: 'en-GB',
  });
  context.setDefaultTimeout(10_000);

  const device: Device = {
    agency,
    page: await context.newPage(),
    async restart() {
      await device.page.close();
      device.page = await context.newPage();
      await device.page.goto(site.url);
    },
    async stop() {
      await browser.close();
      await site.stop();
      await agency.stop();
    },
  };
  await device.page.goto(site.url);
  return device;
}

/** The page's frontmost control of that name: what lies under an overlay has it too. */
export const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).last();

export async function signIn(page: Page, email: string, password = 'interpret') {
  await page.getByRole('textbox', { name: 'Username / Email' }).fill(email);
  await page.getByRole('textbox', { name: 'Password' }).fill(password);
  await button(page, 'Log in').click();
}
