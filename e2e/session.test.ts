import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { KARIN, MIKKEL, SAMIRA } from '../dev-server/seed/people.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  confirmMessage,
  openFromMenu,
  signIn,
  waitForDashboard,
  waitForHeading,
  waitUntil,
} from './steps.ts';

const device = await setUpDevice();

const waitForInterpreterDashboard = async () => {
  await waitForDashboard(device.page);
  await device.page.getByRole('tab', { name: 'Potential bookings' }).waitFor();
};
const waitForCustomerDashboard = async () => {
  await waitForDashboard(device.page);
  await device.page.getByRole('tab', { name: 'Emergency booking' }).waitFor();
};
const hasCachedLists = (userId: number) =>
  device.page.evaluate(
    (start) => Object.values(localStorage).some((text) => text.startsWith(start)),
    `{"id":${userId},"data":`,
  );

async function signOut() {
  await openFromMenu(device.page, 'Log out');
  await waitForHeading(device.page, 'Log in');
}

async function signInToNewAccount(email: string) {
  await button(device.page, 'Switch user').click();
  await button(device.page, 'Add account').click();
  await signIn(device.page, email);
}

async function chooseAccount(name: string) {
  await openFromMenu(device.page, 'Profile');
  await button(device.page, 'Switch user').click();
  await device.page.getByRole('button', { name }).click();
}

test('shows each of two users on the same device only their own data', async () => {
  await signIn(device.page, 'samira@example.com');
  await waitForInterpreterDashboard();

  await device.restart();
  await waitForInterpreterDashboard();
  await waitUntil(() => hasCachedLists(SAMIRA));

  await signOut();
  await signInToNewAccount('karin@example.com');
  await waitForCustomerDashboard();
  assert.equal(await hasCachedLists(SAMIRA), false);

  // Samira has signed out and needs her password. Karin is still signed in and doesn't need hers.
  await chooseAccount('Samira Haddad');
  await device.page.getByRole('textbox', { name: 'Password' }).last().fill('interpret');
  await button(device.page, 'Log in').click();
  await waitForInterpreterDashboard();
  await chooseAccount('Karin Ekström');
  await waitForCustomerDashboard();
});

test('deletes files that earlier versions of the app stored in IndexedDB, when the user signs out', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard(page);
  await page.evaluate(() => void indexedDB.open('files'));
  await openFromMenu(page, 'Log out');
  await waitUntil(() => page.evaluate(async () => (await indexedDB.databases()).length === 0));
});

test('switches the user in all tabs of the browser, and keeps unsent input for its writer', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard(page);
  const second = await page.context().newPage();
  await second.goto(page.url());
  const message = second.getByRole('textbox', { name: 'Message' });
  await openFromMenu(second, 'Contact');
  await message.fill('My train is late');

  await signOut();
  await waitForHeading(second, 'Log in');
  await signIn(page, 'karin@example.com');
  await second.getByRole('tab', { name: /Emergency booking/ }).waitFor();
  await openFromMenu(second, 'Contact');
  assert.equal(await message.inputValue(), '');

  await signOut();
  await waitForHeading(second, 'Log in');
  await signIn(page, 'samira@example.com');
  await second.getByRole('tab', { name: /Potential bookings/ }).waitFor();
  await openFromMenu(second, 'Contact');
  assert.equal(await message.inputValue(), 'My train is late');
});

test('remembers the chosen tenant after a restart', async () => {
  // Remove the intro slides: they would cover the dashboard.
  device.server.data.people.find(({ id }) => id === MIKKEL)!.slider = [];
  await signIn(device.page, 'mikkel@example.com');
  await button(device.page, 'Vantorel Denmark').click();
  await waitForDashboard(device.page);
  await device.restart();
  await waitForDashboard(device.page);
  await openFromMenu(device.page, 'Tenants');
  // The screen only has a title bar once the user has chosen a tenant.
  await device.page.getByRole('heading', { name: 'Select', exact: true }).waitFor();
});

test('explains why signing in failed, and keeps the user name', async () => {
  const { page, server } = device;
  const confirmError = async (text: RegExp) => {
    await confirmMessage(page, text);
    const userName = page.getByRole('textbox', { name: 'Username / Email' });
    assert.equal(await userName.inputValue(), 'samira@example.com');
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
  await waitForDashboard(device.page);
});

test('resets a forgotten password by a mailed link', async () => {
  const field = (name: string) => device.page.getByRole('textbox', { name, exact: true }).last();
  await button(device.page, 'Forgot password?').click();
  await field('Email').fill('karin@example.com');
  await button(device.page, 'Send password reset email').click();
  await waitForHeading(device.page, 'Log in');
  const [link] = /\/password\/reset\/\S+/.exec(device.server.data.mails[0].text)!;

  await device.restart(link);
  await field('Email').fill('karin@example.com');
  await field('Password').fill('new-secret');
  await field('Confirm password').fill('new-secret');
  await button(device.page, 'Reset password').click();
  await signIn(device.page, 'karin@example.com', 'new-secret');
  await waitForDashboard(device.page);
});

test('returns a signed-in user to the app from "Forgot password" and from a reset link', async () => {
  const { page } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard(device.page);
  await signOut();
  await signInToNewAccount('karin@example.com');
  await waitForDashboard(device.page);
  await chooseAccount('Samira Haddad');
  await button(page, 'Forgot password?').click();
  await button(page, 'Log in').click();
  await button(page, 'Cancel').click();
  await button(page, 'Switch user').waitFor();

  await page.evaluate(() => void (location.hash = '/password/reset/abc'));
  await waitForHeading(page, 'Reset password');
  await page.goBack();
  await button(page, 'Switch user').waitFor();
});

test('signs in by a link from the admin app', async () => {
  const { server } = device;
  server.data.tokens.set('from-the-admin-app', KARIN);
  await device.restart('/login-as/from-the-admin-app');
  await button(device.page, 'Yes').click();
  await waitForCustomerDashboard();
  assert.ok(!device.page.url().includes('from-the-admin-app'));
});

test('shows that an offer has expired when the user opens its push notification', async () => {
  const { page, server } = device;
  await signIn(page, 'samira@example.com');
  await waitForDashboard(device.page);
  const { id } = server.data.bookings.find(({ status_id }) => status_id === Status.expired)!;
  await waitUntil(() => server.push(SAMIRA, { type: 'potential-booking', payload: { id } }));
  await page
    .getByText(/expired/i)
    .first()
    .waitFor();
});
