import assert from 'node:assert/strict';
import { test } from 'node:test';
import { card, chooseLanguage, order } from './bookings.ts';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();

const field = (name: string) => device.page.getByRole('textbox', { name, exact: true }).last();

test('registers a customer by a mailed link, who then orders an interpreter', async () => {
  const { server } = device;
  await device.restart('/register');
  await field('Vänligen skriv in din e-postadress').fill('nils@example.com');
  await button(device.page, 'Next').click();
  await device.page.getByText(/^Vänligen följ länken/).waitFor();
  const [link] = /\/register\S+/.exec(server.data.mails[0].text)!;

  await device.restart(link);
  const { page } = device;
  await page.getByRole('button', { name: /^Din e-postadress matchar/ }).click();
  await page.getByRole('radio', { name: 'Göteborg' }).click();
  await page.getByRole('button', { name: /, Göteborg$/ }).waitFor();
  await button(page, 'Next').click();
  await field('Namn').fill('Nils Berg');
  const choosePassword = async () => {
    await field('Lösenord').fill('hemligt');
    await field('Bekräfta lösenordet').fill('hemligt');
    await button(page, 'Next').click();
  };
  await choosePassword();
  await field('Namn på förvaltning/organisation').pressSequentially('västra');
  await button(page, 'Västra vårdgruppen').click();
  await field('Namn på enhet').fill('Akuten');
  await field('Kostnadsställe').fill('4711');

  // After a reload, the form still has all values except the password.
  await page.reload();
  await field('Namn').waitFor();
  assert.equal(await field('Namn').inputValue(), 'Nils Berg');
  await choosePassword();
  assert.equal(await field('Kostnadsställe').inputValue(), '4711');
  await page.context().setOffline(true);
  await button(page, 'Save').click();
  await page.getByText(/problem with your connection/).waitFor();
  await button(page, 'OK').click();
  await page.context().setOffline(false);
  await button(page, 'Save').click();
  await page.getByText('Success').waitFor();
  await button(page, 'OK').click();

  await signIn(page, 'nils@example.com', 'hemligt');
  await page.getByRole('tab', { name: 'New booking' }).first().click();
  await chooseLanguage(page, 'Arabiska');
  await button(page, 'Create booking').click();
  await page.getByRole('heading', { name: 'Booking confirmation' }).waitFor();
  await button(page, 'Create booking').click();
  await page.getByText(/^Booking id/).waitFor();
  const { customer_id } = server.data.bookings.at(-1)!;
  const nils = server.data.people.find(({ id }) => id === customer_id)!;
  assert.equal(nils.name, 'Nils Berg');
});

test('registers an interpreter, who gets an offer and a payslip', async () => {
  const { server, page } = device;
  await button(page, 'Register as interpreter').click();
  await field('Namn').fill('Leyla Demir');
  await field('E-post').fill('leyla@example.com');
  await field('Lösenord').fill('hemligt');
  await field('Bekräfta lösenordet').fill('hemlig');
  await page.getByRole('button', { name: /^Språk/ }).click();
  await page.getByRole('textbox', { name: 'Search' }).fill('Arab');
  await page.getByRole('checkbox', { name: 'Arabiska', exact: true }).click();
  await button(page, 'Done').click();
  await button(page, 'Submit').click();
  await page.getByText('The password confirmation does not match.').waitFor();
  await button(page, 'OK').click();
  await field('Bekräfta lösenordet').fill('hemligt');
  await button(page, 'Submit').click();
  await page.getByText(/^Registration successful/).waitFor();
  await button(page, 'OK').click();

  const offer = await order(server, 101);
  await signIn(page, 'leyla@example.com', 'hemligt');
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  await card(page, offer, 'Pending').waitFor();

  const leyla = server.data.people.find(({ name }) => name === 'Leyla Demir')!;
  server.advance(offer, 'assigned', leyla.id);
  server.advance(offer, 'completed');
  await button(page, 'Menu').click();
  await button(page, 'Profile').click();
  await button(page, 'Earnings').click();
  const { month, gross_salary } = server.data.payrolls.find(({ user_id }) => user_id === leyla.id)!;
  const paid = `${gross_salary}.00 kr`;
  await page.getByText(paid).first().waitFor();
  // The payslip is listed under the month of the booking, which is in four days. Expand this month
  // if the page shows it collapsed.
  const row = page.getByRole('button', { name: `Preliminary, ${paid}` });
  if ((await row.getAttribute('aria-expanded')) === 'false') await row.click();
  const [payslip] = await Promise.all([
    page.waitForEvent('popup'),
    button(page, 'Download').click(),
  ]);
  const file = await page.evaluate(async (url) => (await fetch(url)).text(), payslip.url());
  assert.match(file, new RegExp(`^%PDF[^]*${month}: ${gross_salary} kr`));

  // The sign-out also deletes files that earlier versions of the app stored in IndexedDB.
  await device.restart();
  await device.page.evaluate(() => void indexedDB.open('files'));
  await button(device.page, 'Menu').click();
  await button(device.page, 'Log out').click();
  await until(() => device.page.evaluate(async () => (await indexedDB.databases()).length === 0));
});
