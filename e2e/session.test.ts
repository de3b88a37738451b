import assert from 'node:assert/strict';
import { test } from 'node:test';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();

const waitForDashboard = () =>
  device.page.getByRole('heading', { name: 'Manage your tasks' }).waitFor();
/** Waits for a tab that only interpreters or only customers have, to check who is signed in. */
const tab = (name: RegExp) => device.page.getByRole('tab', { name }).waitFor();
/** Ids of the users whose lists are cached on the device. */
const cachedUserIds = () =>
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

test('shows each of two users on the same device only their own data', async () => {
  await signIn(device.page, 'samira@example.com');
  await waitForDashboard();
  await tab(/Potential bookings/);

  await device.restart();
  await waitForDashboard();
  await tab(/Potential bookings/);
  await until(async () => (await cachedUserIds()).includes('201'));

  // Karin signs in on the same device: Samira's cached lists must be gone.
  await signOut();
  await button(device.page, 'Username / Email').click();
  await button(device.page, 'Add account').click();
  await signIn(device.page, 'karin@example.com');
  await waitForDashboard();
  await tab(/Emergency booking/);
  assert.ok(!(await cachedUserIds()).includes('201'), 'lists of the account before are gone');

  // Samira has signed out, so she needs her password. Karin is still signed in and doesn't need
  // hers.
  await chooseAccount(/Samira Haddad/);
  await device.page.getByRole('textbox', { name: 'Password' }).last().fill('interpret');
  await button(device.page, 'Log in').click();
  await waitForDashboard();
  await tab(/Potential bookings/);
  await chooseAccount(/Karin Ekström/);
  await waitForDashboard();
  await tab(/Emergency booking/);
});

test('signs out and switches the user in all tabs of the browser', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard();
  const second = await page.context().newPage();
  await second.goto(page.url());
  await second.getByRole('tab', { name: /Potential bookings/ }).waitFor();

  await signOut();
  await second.getByRole('heading', { name: 'Log in' }).waitFor();
  await signIn(page, 'karin@example.com');
  await second.getByRole('tab', { name: /Emergency booking/ }).waitFor();
});

test('remembers the chosen tenant after a restart', async () => {
  // Remove the intro slides: they would cover the dashboard.
  device.server.data.people.find(({ id }) => id === 102)!.slider = [];
  await signIn(device.page, 'mikkel@example.com');
  await button(device.page, 'Vantorel Denmark').click();
  await waitForDashboard();
  await device.restart();
  await waitForDashboard();
  // The menu only has the entry "Tenants" after a tenant was chosen.
  await button(device.page, 'Menu').click();
  await button(device.page, 'Tenants').click();
  await button(device.page, 'Vantorel Denmark').waitFor();
});

test('explains why signing in failed, and keeps the user name', async () => {
  const { page, server } = device;
  const confirmError = async (text: RegExp) => {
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
  await confirmError(/Invalid credentials/);

  server.fail('POST /auth', 500, undefined, 1);
  await signIn(page, 'samira@example.com');
  await confirmError(/Something went wrong/i);

  await page.context().setOffline(true);
  await signIn(page, 'samira@example.com');
  await confirmError(/problem with your connection/);
  await page.context().setOffline(false);

  await signIn(page, 'samira@example.com');
  await waitForDashboard();
});

test('resets a forgotten password by a mailed link', async () => {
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
  await waitForDashboard();
});

test('returns a signed-in user to the app from "Forgot password" and from a reset link', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard();
  await signOut();
  await button(page, 'Username / Email').click();
  await button(page, 'Add account').click();
  await signIn(page, 'karin@example.com');
  await waitForDashboard();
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

test('signs in by a link from the admin app', async () => {
  const { server } = device;
  server.data.tokens.set('from-the-admin-app', 101);
  await device.restart('/login-as/from-the-admin-app');
  await button(device.page, 'Yes').click();
  await waitForDashboard();
  await tab(/Emergency booking/);
  assert.ok(!device.page.url().includes('from-the-admin-app'));
});

test('opens a push notification', async () => {
  const { page, server } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard();
  const booking = server.data.bookings.find(({ status_id }) => status_id === 8)!;
  await until(() => server.push(201, { type: 'potential-booking', payload: { id: booking.id } }));
  await page
    .getByText(/expired/i)
    .first()
    .waitFor();
});
