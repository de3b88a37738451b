import { after, afterEach, beforeEach } from 'node:test';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { startDevServer, type DevServer } from '../dev-server/index.ts';
import { findOrInstallBrowser } from '../scripts/tools.mjs';
import { serve } from './serve.ts';
import { TIMEOUT_MS } from './steps.ts';

export type Device = {
  server: DevServer;
  page: Page;
  /** Closes the app and opens it again, with a link if one is given. */
  restart(link?: string): Promise<void>;
  /** Resets the server and opens the app without any stored data. */
  reset(): Promise<void>;
  /** Opens the app on another device, with the same server. The next `reset` closes it. */
  openSecondDevice(): Promise<Page>;
  stop(): Promise<void>;
};

let browser: Browser | undefined;

afterEach(async (context) => {
  const failure = 'error' in context && (context.error as Error | null);
  if (!failure) return;
  const screens = (browser?.contexts() ?? [])
    .flatMap((context) => context.pages())
    .map(async (page) => {
      const screen = page.locator('body').ariaSnapshot({ timeout: 5000 });
      return `Content of ${page.url()}:\n${(await screen.catch(String)).slice(0, 3000)}`;
    });
  const details = ['', ...(await Promise.all(screens))].join('\n\n');
  // After a timeout, `cause` is a text instead of an error.
  if (failure.cause instanceof Error) failure.cause.stack += details;
  else failure.cause = failure.cause + details;
});

async function openDevice(): Promise<Device> {
  const server = await startDevServer();
  const site = await serve('dist/web', { serverUrl: server.url });
  const chrome = await chromium.launch({
    executablePath: await findOrInstallBrowser(),
    timeout: 2 * TIMEOUT_MS,
    args: ['--use-fake-device-for-media-stream'],
  });
  browser = chrome;

  /** Like a device, a browser context has its own storage. */
  const newContext = async () => {
    const context = await chrome.newContext({
      viewport: { width: 390, height: 844 },
      locale: 'en-GB',
      // Not the agency's time zone: the app must show the agency's local time anyway.
      timezoneId: 'America/New_York',
      // Turn animations off: on a busy machine, Playwright can miss buttons that are still moving.
      reducedMotion: 'reduce',
    });
    context.setDefaultTimeout(TIMEOUT_MS);
    return context;
  };
  let ownContext: BrowserContext;

  const device = {
    server,
    async restart(link = '/') {
      await device.page?.close();
      device.page = await ownContext.newPage();
      await device.page.goto(new URL(link, site.url).href);
    },
    async reset() {
      for (const context of chrome.contexts()) await context.close();
      server.reset();
      ownContext = await newContext();
      await device.restart();
    },
    async openSecondDevice() {
      const page = await (await newContext()).newPage();
      await page.goto(site.url);
      return page;
    },
    async stop() {
      await chrome.close();
      await site.stop();
      await server.stop();
    },
  } as Device;
  return device;
}

/** Opens a device for a test file, and resets it before each test. */
export async function setUpDevice(): Promise<Device> {
  const device = await openDevice();
  after(() => device.stop());
  beforeEach(() => device.reset());
  return device;
}
