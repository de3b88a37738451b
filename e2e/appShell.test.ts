import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Locator, Page, Route } from 'playwright-core';
import { accept, card } from './bookings.ts';
import { button, setUpDevice, signIn, until } from './device.ts';
import { overlaps } from './overlaps.ts';

const device = await setUpDevice();

test("shows the login while the scripts of other screens can't be loaded, and loads them when the connection is back", async () => {
  let isBlocked = true;
  await device.page
    .context()
    .route(/\/otherScreens-.*\.js$/, (route) => (isBlocked ? route.abort() : route.continue()));
  await device.restart();
  await signIn(device.page, 'samira@example.com', 'a guess');
  await device.page.getByText(/Invalid credentials/).waitFor();
  await button(device.page, 'OK').click();
  await button(device.page, 'Forgot password?').click();
  await device.page.getByRole('progressbar', { name: 'Loading' }).first().waitFor();
  isBlocked = false;
  await device.page.getByRole('heading', { name: 'Forgot password?' }).waitFor();

  // All scripts are loaded now, so the app also works offline.
  await device.page.context().setOffline(true);
  await button(device.page, 'Log in').click();
  await device.page.getByRole('heading', { name: 'Log in' }).waitFor();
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
  // Simulates a page that the browser loaded before the release: its first script has another name
  // than on the server.
  const readAsOld = async (route: Route) => {
    const response = await route.fetch();
    const body = (await response.text()).replace('/index-', '/index-old');
    await route.fulfill({ response, body });
  };
  await context.route(({ pathname }) => pathname === '/', readAsOld, { times: 1 });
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
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor();
});

test('shows the login in the chosen language before the main screens are loaded, and then signs in', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await button(page, 'Menu').click();
  await button(page, 'Log out').click();
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor();

  let deliver = () => {};
  const arrival = new Promise<void>((done) => (deliver = done));
  await page.context().route(/\/mainScreens-.*\.js$/, async (route) => {
    await arrival;
    await route.continue();
  });
  await device.restart();
  await device.page.getByRole('heading', { name: 'Anmelden' }).waitFor();
  await device.page.getByRole('button', { expanded: false }).click();
  await device.page.getByRole('button', { name: /^Samira Haddad/ }).click();
  await device.page.getByRole('textbox').nth(1).fill('interpret');
  await device.page.keyboard.press('Enter');
  await device.page.getByRole('progressbar').first().waitFor();
  deliver();
  await device.page.getByRole('tab').first().waitFor();
});

test('renders no overlapping texts on the tabs of interpreters and customers', async () => {
  const read = async (page: Page, tabs: string[]) => {
    const found: string[] = [];
    for (const name of tabs) {
      await page.getByRole('tab', { name }).first().click();
      found.push(...(await overlaps(page)).map((pair) => `${name}: ${pair}`));
    }
    return found;
  };
  const other = await device.openSecondUser();
  await signIn(other, 'karin@example.com');
  await signIn(device.page, 'samira@example.com');
  // Wait until the urgent message has finished moving the content down.
  await button(device.page, 'Close message').waitFor();
  const found = await Promise.all([
    read(device.page, ['Potential bookings', 'My bookings', 'Notifications']),
    read(other, ['New booking', 'My bookings', 'Emergency booking']),
  ]);
  assert.deepEqual(found.flat(), []);
});

test('hides the side menu from screen readers while it is closed, and the screen behind it while it is open', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
  const entry = page.getByRole('button', { name: 'Log out' });
  assert.equal(await entry.count(), 0);
  await button(page, 'Menu').dblclick();
  await entry.waitFor();
  await until(async () => (await page.getByRole('tab').count()) === 0);
  await page.keyboard.press('Escape');
  await entry.waitFor({ state: 'hidden' });
  await until(async () => (await page.getByRole('tab').count()) === 4);
});

test('shows the support address when the computer has no e-mail program', async () => {
  const { page } = device;
  await signIn(page, 'karin@example.com');
  await button(page, 'Menu').click();
  await button(page, 'Technical support').click();
  await page.getByText('support@vantorel.example').waitFor();
});

test('ignores the second tap of a double tap in dialogs', async () => {
  const { server, page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  const accept = page.getByRole('button', { name: 'Accept booking' }).first();
  const dialog = page.getByRole('alertdialog');
  await accept.click();
  // The dialog's button ignores taps just after it has opened: `hover` waits until it reacts.
  await dialog.getByRole('button', { name: 'Accept' }).hover();
  const place = (await dialog.getByRole('button', { name: 'Accept' }).boundingBox())!;
  await page.keyboard.press('Escape');

  await accept.evaluate((element: HTMLElement) => element.click());
  await page.mouse.click(place.x + 5, place.y + 5);
  await dialog.getByRole('button', { name: 'Accept' }).hover();
  assert.equal(server.requests('/accept').length, 0);
  await dialog.getByRole('button', { name: 'Cancel' }).dblclick();
  await accept.hover();
  assert.equal(await dialog.count(), 0);
});

test("goes back inside the app with the browser's back button", async () => {
  const { page } = device;
  const heading = (name: string) => page.getByRole('heading', { name }).waitFor();
  await signIn(page, 'karin@example.com');
  await heading('Manage your tasks');
  await button(page, 'Menu').click();
  await button(page, 'Surveys').click();
  await heading('Surveys');
  await button(page, 'Menu').click();
  await button(page, 'Log out').waitFor();

  await page.goBack();
  await button(page, 'Log out').waitFor({ state: 'hidden' });
  await heading('Surveys');
  await page.goBack();
  await heading('Manage your tasks');
});

test('asks before a reload only if unsent input would be lost', async () => {
  const { page } = device;
  const dialogs: string[] = [];
  page.on('dialog', (dialog) => {
    dialogs.push(dialog.type());
    void dialog.accept();
  });
  await signIn(page, 'samira@example.com');
  const openContactForm = async () => {
    await button(page, 'Menu').click();
    await button(page, 'Contact').click();
    await page.getByRole('textbox', { name: 'Message' }).click();
  };
  await openContactForm();
  await page.reload();
  assert.deepEqual(dialogs, []);

  await openContactForm();
  await page.keyboard.type('My train is late');
  // "Technical support" opens a `mailto:` link. The page stays open, so the browser mustn't warn
  // about unsent input.
  await button(page, 'Menu').click();
  await button(page, 'Technical support').click();
  await sleep(1500);
  assert.deepEqual(dialogs, []);
  await page.reload();
  assert.deepEqual(dialogs, ['beforeunload']);
});

test('sets the language of the page to the chosen one', async () => {
  const { page } = device;
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor();
  await page.locator('html[lang=de]').waitFor();
});

test("shows the app in a phone-sized frame in a wide window, and removes a link's path from the URL", async () => {
  const { page, server } = device;
  server.data.tokens.set('from-the-admin-app', 101);
  await page.setViewportSize({ width: 1300, height: 900 });
  await page.goto(new URL('/login-as/from-the-admin-app', page.url()).href, {
    waitUntil: 'commit',
  });
  const phone = page.frameLocator('#phone');
  await phone.getByRole('button', { name: 'Yes' }).click();
  await phone.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
  assert.equal(new URL(page.url()).pathname, '/');
});

test('keeps buttons above the safe area at the bottom of the screen', async () => {
  const { page } = device;
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 48 } });
  const isAboveInset = (control: Locator) =>
    until(async () => {
      const { y, height } = (await control.boundingBox())!;
      return y + height <= 844 - 48;
    });
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  // Check a sheet and a menu, which cover the tab bar, and then a screen without a tab bar.
  await accept(page, 5018);
  await isAboveInset(button(page, 'Accept'));
  await button(page, 'Close').click();
  const menu = button(page, 'View');
  await menu.evaluate((control) => control.scrollIntoView({ block: 'end' }));
  await menu.click();
  await isAboveInset(page.getByRole('menuitem').last());
  await page.keyboard.press('Escape');
  await card(page, 5018).click();
  await isAboveInset(button(page, 'Show time slots'));
});

test('closes a system dialog with the back button, but not the screen behind it', async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  const ok = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
  await until(() => server.emit(101, 'booking.expired', { booking: { id: 5001 } }));
  await ok.waitFor();
  await page.goBack();
  await ok.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'My Bookings' }).waitFor();
});

test('shows a new message over the previous one, and closes them one at a time', async () => {
  const { server, page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
  const push = (type: string, booking?: number) =>
    until(() => server.push(201, server.pushDataFor(201, type, booking)));
  const taken = page.getByText(/already been accepted/);
  const expired = page.getByText(/has expired/);
  await push('booking-already-accepted', 5009);
  await taken.waitFor();
  server.advance(5009, 'expired');
  await push('potential-booking', 5009);
  await expired.waitFor();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expired.waitFor({ state: 'detached' });
  await taken.waitFor();
  await page.goBack();
  await taken.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
});
