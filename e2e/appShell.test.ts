import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import type { Locator, Page, Route } from 'playwright-core';
import { accept, card } from './bookings.ts';
import { button, openDevice, signIn, until, type Device } from './device.ts';
import { overlaps } from './overlaps.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.reset());

test('the first screen stands without the rest of the app, which comes when the connection does', async () => {
  let isCut = true;
  await device.page
    .context()
    .route(/\/otherScreens-.*\.js$/, (route) => (isCut ? route.abort() : route.continue()));
  await device.restart();
  await signIn(device.page, 'samira@example.com', 'a guess');
  await device.page.getByText(/Invalid credentials/).waitFor();
  await button(device.page, 'OK').click();
  await button(device.page, 'Forgot password?').click();
  await device.page.getByRole('progressbar', { name: 'Loading' }).first().waitFor();
  isCut = false;
  await device.page.getByRole('heading', { name: 'Forgot password?' }).waitFor();

  // From then on no screen needs the server that the page came from.
  await device.page.context().setOffline(true);
  await button(device.page, 'Log in').click();
  await device.page.getByRole('heading', { name: 'Log in' }).waitFor();
});

test('a page that loses its first script or a font on the way gets them all the same', async () => {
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

test('a page whose language went with a new release starts anew from that, and speaks it', async () => {
  const context = device.page.context();
  // The page that is open names another first script than the server does by now.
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

test('before the workers have come, the form speaks the chosen language and knows who was here, and a sign-in waits for it', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await button(page, 'Menu').click();
  await button(page, 'Log out').click();
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor();

  let arrive = () => {};
  const arrival = new Promise<void>((done) => (arrive = done));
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
  arrive();
  await device.page.getByRole('tab').first().waitFor();
});

test('no text lies over another where an interpreter and a customer read', async () => {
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
  // An urgent message lies for a moment over what was there before it.
  await button(device.page, 'Close message').waitFor();
  const found = await Promise.all([
    read(device.page, ['Potential bookings', 'My bookings', 'Notifications']),
    read(other, ['New booking', 'My bookings', 'Emergency booking']),
  ]);
  assert.deepEqual(found.flat(), []);
});

test('the menu is found only while it is open, and nothing else is then', async () => {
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

test('the second tap of a double one answers no question, and presses nothing under it', async () => {
  const { server, page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  const accept = page.getByRole('button', { name: 'Accept booking' }).first();
  const dialog = page.getByRole('alertdialog');
  await accept.click();
  // Waits until the question takes an answer.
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

test("the browser's back button leads back inside the app", async () => {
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

test('the page speaks the language that was chosen', async () => {
  const { page } = device;
  await page.getByRole('button', { name: /^Select language/ }).click();
  await page.getByText('Deutsche').click();
  await button(page, 'Done').click();
  await page.getByRole('heading', { name: 'Anmelden' }).waitFor();
  await page.locator('html[lang=de]').waitFor();
});

test('a wide window shows a phone, and keeps no link in its address', async () => {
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

test("what is pressed at the bottom stands over the phone's own buttons", async () => {
  const { page } = device;
  const phone = await page.context().newCDPSession(page);
  await phone.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 48 } });
  const standsFree = (control: Locator) =>
    until(async () => {
      const { y, height } = (await control.boundingBox())!;
      return y + height <= 844 - 48;
    });
  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  // A sheet and a menu over the tab bar, and a scene without one.
  await accept(page, 5018);
  await standsFree(button(page, 'Accept'));
  await button(page, 'Close').click();
  const menu = button(page, 'View');
  await menu.evaluate((control) => control.scrollIntoView({ block: 'end' }));
  await menu.click();
  await standsFree(page.getByRole('menuitem').last());
  await page.keyboard.press('Escape');
  await card(page, 5018).click();
  await standsFree(button(page, 'Show time slots'));
});

test("the system's dialog is what the back button closes, and not the screen under it", async () => {
  const { server, page } = device;
  await signIn(page, 'karin@example.com');
  const ok = page.getByRole('alertdialog').getByRole('button', { name: 'OK' });
  await until(() => server.emit(101, 'booking.expired', { booking: { id: 5001 } }));
  await ok.waitFor();
  await page.goBack();
  await ok.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'My Bookings' }).waitFor();
});

test('messages wait under each other, and the back button closes one at a time', async () => {
  const { server, page } = device;
  await signIn(page, 'samira@example.com');
  await page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
  const tell = (type: string, booking?: number) =>
    until(() => server.push(201, server.pushDataFor(201, type, booking)));
  const taken = page.getByText(/already been accepted/);
  const expired = page.getByText(/has expired/);
  await tell('booking-already-accepted', 5009);
  await taken.waitFor();
  server.advance(5009, 'expired');
  await tell('potential-booking', 5009);
  await expired.waitFor();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await expired.waitFor({ state: 'detached' });
  await taken.waitFor();
  await page.goBack();
  await taken.waitFor({ state: 'detached' });
  await page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
});
