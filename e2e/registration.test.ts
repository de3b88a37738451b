import assert from 'node:assert/strict';
import { test } from 'node:test';
import { KARIN } from '../dev-server/seed/people.ts';
import { bookingCard, placeOrder } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseLanguage,
  confirmMessage,
  openFromMenu,
  openTab,
  signIn,
  tryOffline,
  waitForHeading,
} from './steps.ts';

const device = await setUpDevice();

const field = (name: string) => device.page.getByRole('textbox', { name, exact: true }).last();

test('registers a customer through the link in an e-mail, and lets them order an interpreter', async () => {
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

  await page.reload();
  await field('Namn').waitFor();
  assert.equal(await field('Namn').inputValue(), 'Nils Berg');
  await choosePassword();
  assert.equal(await field('Kostnadsställe').inputValue(), '4711');
  await tryOffline(page, () => button(page, 'Save').click());
  await button(page, 'Save').click();
  await confirmMessage(page, 'Success');

  await signIn(page, 'nils@example.com', 'hemligt');
  await openTab(page, 'New booking');
  await chooseLanguage(page, 'Arabiska');
  await button(page, 'Create booking').click();
  await waitForHeading(page, 'Booking confirmation');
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
  await confirmMessage(page, 'The password confirmation does not match.');
  await field('Bekräfta lösenordet').fill('hemligt');
  await button(page, 'Submit').click();
  await confirmMessage(page, /^Registration successful/);

  const offer = await placeOrder(server, KARIN);
  await signIn(page, 'leyla@example.com', 'hemligt');
  await openTab(page, 'Potential bookings');
  await bookingCard(page, offer, 'Pending').waitFor();

  const leyla = server.data.people.find(({ name }) => name === 'Leyla Demir')!;
  server.advance(offer, 'assigned', leyla.id);
  server.advance(offer, 'completed');
  await openFromMenu(page, 'Profile');
  await button(page, 'Earnings').click();
  const { month, gross_salary } = server.data.payrolls.find(({ user_id }) => user_id === leyla.id)!;
  const salary = `${gross_salary}.00 kr`;
  await page.getByText(salary).first().waitFor();
  // The booking is in four days. If that is next month, the list shows its month collapsed: expand
  // it.
  const monthRow = page.getByRole('button', { name: `Preliminary, ${salary}` });
  if ((await monthRow.getAttribute('aria-expanded')) === 'false') await monthRow.click();
  const [payslip] = await Promise.all([
    page.waitForEvent('popup'),
    button(page, 'Download').click(),
  ]);
  const file = await page.evaluate(async (url) => (await fetch(url)).text(), payslip.url());
  assert.match(file, new RegExp(`^%PDF[^]*${month}: ${gross_salary} kr`));
});

test("goes back through the pages of a registration with the browser's back button", async () => {
  device.server.data.links.set('of-nils', 'nils@example.com');
  await device.restart('/register?token=of-nils');
  const { page } = device;
  const municipality = page.getByRole('button', { name: /^Din e-postadress matchar/ });
  await municipality.waitFor();
  await button(page, 'Next').click();
  await field('Namn').fill('Nils Berg');
  await field('Lösenord').fill('hemligt');
  await field('Bekräfta lösenordet').fill('hemligt');
  await button(page, 'Next').click();
  await field('Namn på enhet').waitFor();

  await page.goBack();
  await field('Namn').waitFor();
  await page.goBack();
  await municipality.waitFor();
});

test("asks each time before the browser's back button deletes the input of a registration", async () => {
  const { page } = device;
  await button(page, 'Register as interpreter').click();
  await field('Namn').fill('Leyla Demir');
  await page.goBack();
  await button(page, 'No').click();
  await page.goBack();
  await button(page, 'Yes').click();
  await waitForHeading(page, 'Log in');
});
