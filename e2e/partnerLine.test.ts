import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { PARTNER_EXTENSION, SIP_PASSWORD } from '../dev-server/partnerLine.ts';
import { appSettingsFor } from '../dev-server/settings.ts';
import { run } from '../scripts/tools.mjs';
import { setUpDevice } from './device.ts';
import type { partner as Partner } from './partnerPage.ts';
import { button, openTab, signIn, waitUntil } from './steps.ts';

declare const partner: typeof Partner;
declare const audioElements: HTMLAudioElement[];

const BUNDLE = 'dist/partnerPage.js';

const device = await setUpDevice();
let partnerPage: Page;
before(async () => {
  const options = ['--platform', 'web', '--out', BUNDLE];
  const { code, output } = await run('metro', ['build', 'e2e/partnerPage.ts', ...options]);
  assert.equal(code, 0, output);
});

/**
 * Switches the built app to another brand, as only some brands have the partner's line. The bundle
 * contains the settings as text: replace `ENV` in it.
 */
async function openBrand(page: Page, brand: string) {
  await page.route('**/index-*.js', async (route) => {
    const response = await route.fetch();
    const body = await response.text();
    await route.fulfill({ response, body: body.replace(/(\\"ENV\\":\\")\w+/, `$1${brand}`) });
  });
  await page.reload();
}

/**
 * Records the audio elements that calls create, to check their volume. They aren't part of the
 * page, so Playwright can't find them.
 */
const recordAudioElements = (page: Page) =>
  page.addInitScript(() => {
    const created: HTMLAudioElement[] = [];
    const RecordedAudio = class extends Audio {
      constructor() {
        super();
        created.push(this);
      }
    };
    Object.assign(globalThis, { audioElements: created, Audio: RecordedAudio });
  });

/**
 * Opens a page that acts as the phone of the partner agency. It has the icon's URL, because other
 * URLs of this server start the app.
 */
async function openPartner(): Promise<Page> {
  const page = await device.openSecondDevice();
  await page.context().grantPermissions(['microphone']);
  await page.goto(new URL('/favicon.ico', page.url()).href);
  await page.addScriptTag({ path: BUNDLE });
  const account = {
    url: appSettingsFor(device.server.url).SIP_SOCKET_PATH,
    uri: `sip:${PARTNER_EXTENSION}@sip.vantorel.example`,
    password: SIP_PASSWORD,
  };
  await page.evaluate((details) => partner.register(details), account);
  return page;
}

async function orderNow(page: Page, language: string) {
  await openTab(page, 'Emergency booking');
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByRole('radio', { name: language }).click();
  await page.getByRole('button', { name: /^How long/ }).click();
  await page.getByRole('radio', { name: '30 min' }).click();
  await button(page, 'Confirm Booking').click();
  await button(page, 'Create booking').click();
  await page.getByText('Finding Interpreter...').last().waitFor();
  // Allow the microphone first: the test skips the three minutes in which users normally do this.
  await page.evaluate(
    async () => void (await navigator.mediaDevices.getUserMedia({ audio: true })),
  );
  // The app calls the partner if no interpreter has accepted the booking within three minutes.
  await page.clock.fastForward('03:03');
}

const waitForCall = () => partnerPage.evaluate(() => partner.waitForCall());

test('calls the partner agency if no interpreter accepts', { timeout: 300_000 }, async () => {
  const { page: karin, server } = device;
  const text = (content: string) => karin.getByText(content, { exact: true }).last();
  const toggle = (name: string, checked: boolean) =>
    karin.getByRole('switch', { name, checked }).last();
  const latestBooking = () => server.data.bookings.at(-1)!;
  /** The audio energy that the partner agency receives within a second. */
  const measureAudio = async () => {
    const getTotal = () => partnerPage.evaluate(() => partner.getReceivedAudio());
    const before = await getTotal();
    await karin.waitForTimeout(1000);
    return (await getTotal()) - before;
  };

  partnerPage = await openPartner();
  await karin.context().grantPermissions(['microphone']);
  await karin.clock.install();
  await recordAudioElements(karin);
  await openBrand(karin, 'PELMARAPP');
  await signIn(karin, 'karin@example.com');

  await orderNow(karin, 'Arabic');
  assert.equal(await waitForCall(), `booking-${latestBooking().id}`);
  await text('Calling...').waitFor();
  // Stop the clock, because the message disappears after a second.
  await karin.clock.pauseAt(await karin.evaluate(() => Date.now() + 1000));
  await partnerPage.evaluate(() => partner.reject());
  await text('The line is busy').waitFor();
  await karin.clock.resume();
  await text('The line is busy').waitFor({ state: 'detached' });
  assert.equal(latestBooking().partner_interpreter, null);

  await button(karin, 'Call again').click();
  assert.equal(await waitForCall(), `booking-${latestBooking().id}`);
  await partnerPage.evaluate(() => partner.answer());
  await text('Connected').waitFor();
  await waitUntil(async () => (await measureAudio()) >= 0.01);
  await waitUntil(() => karin.evaluate(() => audioElements.at(-1)!.currentTime));

  await toggle('Mute', false).click();
  await toggle('Mute', true).waitFor();
  // While muted, the partner receives almost nothing. Not exactly 0: on a busy machine, WebRTC
  // fills gaps with noise.
  await waitUntil(async () => (await measureAudio()) <= 0.001);
  await toggle('Speaker', true).click();
  await toggle('Speaker', false).waitFor();
  assert.ok(await karin.evaluate(() => audioElements.at(-1)!.volume < 1));

  await button(karin, 'Hang up').click();
  await text(PARTNER_EXTENSION).waitFor({ state: 'detached' });
  await waitUntil(() => partnerPage.evaluate(() => partner.hasEnded()));
  assert.equal(latestBooking().partner_interpreter?.name, 'Partner');
});
