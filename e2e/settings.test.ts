import assert from 'node:assert/strict';
import { test } from 'node:test';
import { button, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

const openFromMenu = async (menu: string, name: string) => {
  await button(device.page, menu).click();
  await button(device.page, name).click();
};
const textSize = () => device.page.getByRole('slider');
const fontSize = (text: string) =>
  device.page
    .getByText(text, { exact: true })
    .last()
    .evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize));

test('keeps language and text size after a restart', async () => {
  await signIn(device.page, 'samira@example.com');
  await openFromMenu('Menu', 'App settings');
  const defaultSize = await fontSize('Vantorel');
  await button(device.page, 'Select language, English').click();
  await device.page.getByRole('radio', { name: 'Norsk' }).click();
  await button(device.page, 'Done').click();
  await button(device.page, 'Velg språk, Norsk').waitFor();
  await textSize().press('End');

  await device.restart();
  await openFromMenu('Meny', 'Appinnstillinger');
  await button(device.page, 'Velg språk, Norsk').waitFor();
  assert.equal(await textSize().inputValue(), '5');
  assert.ok((await fontSize('Vantorel')) > defaultSize);
});

test('shows dialogs in the chosen text size', async () => {
  await signIn(device.page, 'samira@example.com');
  const dialogFontSize = async () => {
    await device.page.getByRole('tab', { name: 'Potential bookings' }).click();
    await device.page.getByRole('button', { name: 'Accept booking' }).first().click();
    const dialog = device.page.getByRole('alertdialog');
    const size = await dialog.evaluate((element) => getComputedStyle(element).fontSize);
    await device.page.keyboard.press('Escape');
    return Number.parseFloat(size);
  };
  assert.equal(await dialogFontSize(), 16);
  await openFromMenu('Menu', 'App settings');
  await textSize().press('End');
  assert.ok((await dialogFontSize()) > 20);
});

test('stores notification settings and documents on the server', async () => {
  const openFromProfile = async (name: string) => {
    await openFromMenu('Menu', 'Profile');
    await button(device.page, name).click();
  };
  const atNight = () => device.page.getByRole('switch', { name: 'Receive notifications at night' });
  await signIn(device.page, 'samira@example.com');
  await openFromProfile('Notifications');
  await atNight().click();
  await button(device.page, 'Submit').click();
  await button(device.page, 'OK').click();
  await button(device.page, 'Back').click();

  await button(device.page, 'Upload document').click();
  await button(device.page, 'Upload document').click();
  await device.page.getByRole('radio', { name: 'Upload police clearance' }).click();
  await button(device.page, 'Done').click();
  const choosing = device.page.waitForEvent('filechooser');
  await button(device.page, 'Gallery').click();
  await (await choosing).setFiles('docs/app.png');
  await button(device.page, 'Upload').click();
  await button(device.page, 'OK').click();

  device.page = await device.openSecondUser();
  await signIn(device.page, 'samira@example.com');
  await openFromProfile('Notifications');
  assert.equal(await atNight().getAttribute('aria-checked'), 'true');
  await button(device.page, 'Back').click();
  await button(device.page, 'Upload document').click();
  const opening = device.page.waitForEvent('popup');
  await button(device.page, 'app.png').click();
  await (await opening).waitForLoadState();
});
