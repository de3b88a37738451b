import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Page } from 'playwright-core';
import { EXTENSION, SECRET } from '../dev-server/partnerLine.ts';
import { appSettingsFor } from '../dev-server/settings.ts';
import { run } from '../scripts/tools.mjs';
import { button, openDevice, signIn, until, type Device } from './device.ts';
import type { partner as Partner } from './partnerPage.ts';

declare const partner: typeof Partner;
declare const loudspeakers: HTMLAudioElement[];

const END = 'dist/partnerPage.js';

let device: Device;
let partnerEnd: Page;
before(async () => {
  const bundled = ['build', 'e2e/partnerPage.ts', '--platform', 'web', '--out', END];
  const { code, output } = await run('metro', bundled);
  assert.equal(code, 0, output);
  device = await openDevice();
  await device.reset();
  partnerEnd = await openPartner();
});
after(() => device?.stop());

/** Only this edition calls the partner; the settings lie in the bundle as text. */
async function openEdition(page: Page, edition: string) {
  await page.route('**/index-*.js', async (route) => {
    const response = await route.fetch();
    const body = await response.text();
    await route.fulfill({ response, body: body.replace(/(\\"ENV\\":\\")\w+/, `$1${edition}`) });
  });
  await page.reload();
}

/** What plays the other side of a call stands nowhere in the page. */
const keepLoudspeakers = (page: Page) =>
  page.addInitScript(() => {
    const kept: HTMLAudioElement[] = [];
    const Kept = class extends Audio {
      constructor() {
        super();
        kept.push(this);
      }
    };
    Object.assign(globalThis, { loudspeakers: kept, Audio: Kept });
  });

/** Somebody sits at the partner's, beside an empty page. */
async function openPartner(): Promise<Page> {
  const page = await device.openSecondUser();
  await page.context().grantPermissions(['microphone']);
  await page.goto(new URL('/favicon.ico', page.url()).href);
  await page.addScriptTag({ path: END });
  const line = appSettingsFor(device.server.url).SIP_SOCKET_PATH;
  const account = `sip:${EXTENSION}@sip.vantorel.example`;
  await page.evaluate((details) => partner.register(...details), [line, account, SECRET] as const);
  return page;
}

async function orderNow(page: Page, language: string) {
  await page.getByRole('tab', { name: 'Emergency booking' }).click();
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByRole('radio', { name: language }).click();
  await page.getByRole('button', { name: /^How long/ }).click();
  await page.getByRole('radio', { name: '30 min' }).click();
  await button(page, 'Confirm Booking').click();
  await button(page, 'Create booking').click();
  await page.getByText('Finding Interpreter...').last().waitFor();
  // Three minutes are enough to allow the microphone, but they pass at once here: it is the app's turn first.
  await page.evaluate(
    async () => void (await navigator.mediaDevices.getUserMedia({ audio: true })),
  );
  // Nobody takes it in time.
  await page.clock.fastForward('03:03');
}

const rings = () => partnerEnd.evaluate(() => partner.rings());

test(
  'who finds no interpreter is called through to the partner, and both hear each other',
  { timeout: 300_000 },
  async () => {
    const { page: karin, server } = device;
    const shown = (text: string) => karin.getByText(text, { exact: true }).last();
    const control = (name: string, checked: boolean) =>
      karin.getByRole('switch', { name, checked }).last();
    const ordered = () => server.data.bookings.at(-1)!;
    /** How much the partner hears within a second. */
    const heard = async () => {
      const before = await partnerEnd.evaluate(() => partner.heard());
      await karin.waitForTimeout(1000);
      return (await partnerEnd.evaluate(() => partner.heard())) - before;
    };

    await karin.context().grantPermissions(['microphone']);
    await karin.clock.install();
    await keepLoudspeakers(karin);
    await openEdition(karin, 'PELMARAPP');
    await signIn(karin, 'karin@example.com');

    await orderNow(karin, 'Arabic');
    assert.equal(await rings(), `booking-${ordered().id}`);
    await shown('Calling...').waitFor();
    // It is said for a second, which a busy machine may miss.
    await karin.clock.pauseAt(await karin.evaluate(() => Date.now() + 1000));
    await partnerEnd.evaluate(() => partner.refuse());
    await shown('The line is busy').waitFor();
    await karin.clock.resume();
    await shown('The line is busy').waitFor({ state: 'detached' });
    assert.equal(ordered().partner_interpreter, null);

    await button(karin, 'Call again').click();
    assert.equal(await rings(), `booking-${ordered().id}`);
    await partnerEnd.evaluate(() => partner.answer());
    await shown('Connected').waitFor();
    await until(async () => (await heard()) >= 0.01);
    await until(() => karin.evaluate(() => loudspeakers.at(-1)!.currentTime));

    await control('Mute', false).click();
    await control('Mute', true).waitFor();
    // A busy machine fills gaps in the sound with a murmur.
    await until(async () => (await heard()) <= 0.001);
    await control('Speaker', true).click();
    await control('Speaker', false).waitFor();
    assert.ok(await karin.evaluate(() => loudspeakers.at(-1)!.volume < 1));

    await button(karin, 'Hang up').click();
    await shown(EXTENSION).waitFor({ state: 'detached' });
    assert.ok(await partnerEnd.evaluate(() => partner.isOver()));
    assert.equal(ordered().partner_interpreter?.name, 'Partner');
  },
);
