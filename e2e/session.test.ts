import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { button, openDevice, signIn, until, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.reset());

const atHome = () => device.page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
/** Tells the interpreter's app from the customer's. */
const tab = (name: RegExp) => device.page.getByRole('tab', { name }).waitFor();
/** Whose lists the device keeps. */
const owners = () =>
  device.page.evaluate(() =>
    Object.values(localStorage).flatMap((text) => /^{"id":(\d+),"data":/.exec(text)?.[1] ?? []),
  );

async function signOut() {
  await button(device.page, 'Menu').click();
  await button(device.page, 'Log out').click();
  await device.page.getByRole('heading', { name: 'Log in' }).waitFor();
}

async function chooseAccount(name: RegExp) {
  await button(device.page, 'Menu').click();
  await button(device.page, 'Profile').click();
  await button(device.page, 'Switch user').click();
  await device.page.getByRole('button', { name }).click();
}

test('two people share a device: sign in, restart, switch, sign out', async () => {
  await signIn(device.page, 'samira@example.com');
  await atHome();
  await tab(/Potential bookings/);

  await device.restart();
  await atHome();
  await tab(/Potential bookings/);
  await until(async () => (await owners()).includes('201'));

  // The second person signs in beside the first, who stays on the device.
  await signOut();
  await button(device.page, 'Username / Email').click();
  await button(device.page, 'Add account').click();
  await signIn(device.page, 'karin@example.com');
  await atHome();
  await tab(/Emergency booking/);
  assert.ok(!(await owners()).includes('201'), 'lists of the account before are gone');

  // Samira had signed out and gives her password again; Karin hadn't, and is back with one tap.
  await chooseAccount(/Samira Haddad/);
  await device.page.getByRole('textbox', { name: 'Password' }).last().fill('interpret');
  await button(device.page, 'Log in').click();
  await atHome();
  await tab(/Potential bookings/);
  await chooseAccount(/Karin Ekström/);
  await atHome();
  await tab(/Emergency booking/);
});

test('a second tab follows when another person signs in beside it', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await atHome();
  const second = await page.context().newPage();
  await second.goto(page.url());
  await second.getByRole('tab', { name: /Potential bookings/ }).waitFor();

  await signOut();
  await second.getByRole('heading', { name: 'Log in' }).waitFor();
  await signIn(page, 'karin@example.com');
  await second.getByRole('tab', { name: /Emergency booking/ }).waitFor();
});

test('who belongs to two tenants chooses one, and finds it again after a restart', async () => {
  // Slides that he hasn't seen would open over the dashboard.
  device.server.data.people.find(({ id }) => id === 102)!.slider = [];
  await signIn(device.page, 'mikkel@example.com');
  await button(device.page, 'Vantorel Denmark').click();
  await atHome();
  await device.restart();
  await atHome();
  // Only who has chosen a tenant may choose again.
  await button(device.page, 'Menu').click();
  await button(device.page, 'Tenants').click();
  await button(device.page, 'Vantorel Denmark').waitFor();
});

test('every failed sign-in keeps what was typed and says what the trouble is', async () => {
  const { page, server } = device;
  const failsWith = async (text: RegExp) => {
    const message = page.getByText(text);
    await message.waitFor();
    await button(page, 'OK').click();
    await message.waitFor({ state: 'detached' });
    assert.equal(
      await page.getByRole('textbox', { name: 'Username / Email' }).inputValue(),
      'samira@example.com',
    );
  };
  await signIn(page, 'samira@example.com', 'a guess');
  await failsWith(/Invalid credentials/);

  server.fail('POST /auth', 500, undefined, 1);
  await signIn(page, 'samira@example.com');
  await failsWith(/Something went wrong/i);

  await page.context().setOffline(true);
  await signIn(page, 'samira@example.com');
  await failsWith(/problem with your connection/);
  await page.context().setOffline(false);

  await signIn(page, 'samira@example.com');
  await atHome();
});

test('a forgotten password is set anew by the mailed link', async () => {
  const { server } = device;
  let { page } = device;
  await button(page, 'Forgot password?').click();
  await page.getByRole('textbox', { name: 'Email', exact: true }).last().fill('karin@example.com');
  await button(page, 'Send password reset email').click();
  await page.getByRole('heading', { name: 'Log in' }).waitFor();
  const [link] = /\/password\/reset\/\S+/.exec(server.data.mails[0].text)!;

  await device.restart(link);
  page = device.page;
  await page.getByRole('textbox', { name: 'Email', exact: true }).last().fill('karin@example.com');
  await page.getByRole('textbox', { name: 'Password', exact: true }).last().fill('new-secret');
  await page.getByRole('textbox', { name: 'Confirm password' }).fill('new-secret');
  await button(page, 'Reset password').click();
  await signIn(page, 'karin@example.com', 'new-secret');
  await atHome();
});

test('who is signed in finds the way back from a forgotten password, and from a link in the address', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await atHome();
  await signOut();
  await button(page, 'Username / Email').click();
  await button(page, 'Add account').click();
  await signIn(page, 'karin@example.com');
  await atHome();
  await chooseAccount(/Samira Haddad/);
  await button(page, 'Forgot password?').click();
  await button(page, 'Log in').click();
  await button(page, 'Cancel').click();
  await button(page, 'Switch user').waitFor();

  await page.evaluate(() => void (location.hash = '/password/reset/abc'));
  await page.getByRole('heading', { name: 'Reset password' }).waitFor();
  await page.goBack();
  await button(page, 'Switch user').waitFor();
});

test('a link of the admin app signs in as the person that it was made for', async () => {
  const { server } = device;
  server.data.tokens.set('from-the-admin-app', 101);
  await device.restart('/login-as/from-the-admin-app');
  await button(device.page, 'Yes').click();
  await atHome();
  await tab(/Emergency booking/);
  assert.ok(!device.page.url().includes('from-the-admin-app'));
});

test('an opened notification leads to what it is about', async () => {
  const { page, server } = device;
  await signIn(page, 'samira@example.com');
  await atHome();
  const booking = server.data.bookings.find(({ status_id }) => status_id === 8)!;
  await until(() => server.push(201, { type: 'potential-booking', payload: { id: booking.id } }));
  await page
    .getByText(/expired/i)
    .first()
    .waitFor();
});
