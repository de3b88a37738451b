import { test } from 'node:test';
import type { Page, Route } from 'playwright-core';
import { setUpDevice } from './device.ts';
import { button, confirmMessage, openFromMenu, signIn, waitForHeading } from './steps.ts';
const device = await setUpDevice();

async function chooseGerman(page: Page) {
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await waitForHeading(page, 'Anmelden');
}

test("keeps the login working while other scripts can't load, and loads them after the outage", async () => {
  let isBlocked = true;
  await device.page
    .context()
    .route(/\/otherScreens-.*\.js$/, (route) => (isBlocked ? route.abort() : route.continue()));
  await device.restart();
  await signIn(device.page, 'samira@example.com', 'a guess');
  await confirmMessage(device.page, /Invalid credentials/);
  await button(device.page, 'Forgot password?').click();
  await device.page.getByRole('progressbar', { name: 'Loading' }).first().waitFor();
  isBlocked = false;
  await waitForHeading(device.page, 'Forgot password?');

  // All scripts are loaded now, so the app also works offline.
  await device.page.context().setOffline(true);
  await button(device.page, 'Log in').click();
  await waitForHeading(device.page, 'Log in');
});

test('retries when the first script or a font fails to load', async () => {
  const context = device.page.context();
  await context.route(/\/index-.*\.js$/, (route) => route.abort(), { times: 1 });
  await context.route(/Ionicons/, (route) => route.abort(), { times: 1 });
  await device.restart();
  const languages = device.page.getByRole('button', { name: /^Select language/ });
  await languages.locator('[style*="ionicons"]').first().waitFor();
  await device.page.waitForFunction(() =>
    [...document.fonts].some(
      ({ family, status }) => /ionicons/.test(family) && status === 'loaded',
    ),
  );
});

test('reloads after a new release and keeps the chosen language', async () => {
  const context = device.page.context();
  // Serve the page of an earlier release, whose first script has another name: the app recognises a
  // new release by this name.
  const fulfillWithOldPage = async (route: Route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace('/index-', '/index-old');
    await route.fulfill({ response, body });
  };
  await context.route(({ pathname }) => pathname === '/', fulfillWithOldPage, { times: 1 });
  await context.route(/\/index-old/, async (route) => {
    const url = route.request().url().replace('old', '');
    await route.fulfill({ response: await route.fetch({ url }) });
  });
  await device.restart();
  const { page } = device;
  await page.waitForResponse(/\/otherScreens-/);

  let isOld = true;
  page.once('load', () => (isOld = false));
  await context.route(/\/ger-.*\.js$/, (route) =>
    isOld ? route.fulfill({ status: 404 }) : route.continue(),
  );
  await chooseGerman(page);
});

test('shows the login in the chosen language before the main screens have loaded', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await openFromMenu(page, 'Log out');
  await chooseGerman(page);

  const { promise: released, resolve: release } = Promise.withResolvers<void>();
  await page.context().route(/\/mainScreens-.*\.js$/, async (route) => {
    await released;
    await route.continue();
  });
  await device.restart();
  await waitForHeading(device.page, 'Anmelden');
  await device.page.getByRole('button', { expanded: false }).click();
  await device.page.getByRole('button', { name: /^Samira Haddad/ }).click();
  await device.page.getByRole('textbox').nth(1).fill('interpret');
  await device.page.keyboard.press('Enter');
  await device.page.getByRole('progressbar').first().waitFor();
  release();
  await device.page.getByRole('tab').first().waitFor();
});

test('sets the `lang` attribute of the page when the user chooses a language', async () => {
  const { page } = device;
  await chooseGerman(page);
  await page.locator('html[lang=de]').waitFor();
});
