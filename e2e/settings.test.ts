import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { setUpDevice } from './device.ts';
import { button, chooseFile, openFromMenu, openTab, signIn } from './steps.ts';

const device = await setUpDevice();

const textSizeSlider = () => device.page.getByRole('slider');
const readFontSize = (text: string) =>
  device.page
    .getByText(text, { exact: true })
    .last()
    .evaluate((element) => Number.parseFloat(getComputedStyle(element).fontSize));

test('keeps language and text size after a restart', async () => {
  await signIn(device.page, 'samira@example.com');
  await openFromMenu(device.page, 'App settings');
  const initialSize = await readFontSize('Vantorel');
  await button(device.page, 'Select language, English').click();
  await device.page.getByRole('radio', { name: 'Norsk' }).click();
  await button(device.page, 'Done').click();
  await button(device.page, 'Velg språk, Norsk').waitFor();
  await textSizeSlider().press('End');

  await device.restart();
  await button(device.page, 'Meny').click();
  await button(device.page, 'Appinnstillinger').click();
  await button(device.page, 'Velg språk, Norsk').waitFor();
  assert.equal(await textSizeSlider().inputValue(), '5');
  assert.ok((await readFontSize('Vantorel')) > initialSize);
});

test('reads out the text of a dialog, and shows it in the chosen size', async () => {
  await signIn(device.page, 'samira@example.com');
  const readDialogFontSize = async () => {
    await openTab(device.page, 'Potential bookings');
    await device.page.getByRole('button', { name: 'Accept booking' }).first().click();
    const dialog = device.page.getByRole('alertdialog', { description: /You are about to accept/ });
    const size = await dialog.evaluate((element) => getComputedStyle(element).fontSize);
    await device.page.keyboard.press('Escape');
    return Number.parseFloat(size);
  };
  assert.equal(await readDialogFontSize(), 16);
  await openFromMenu(device.page, 'App settings');
  await textSizeSlider().press('End');
  assert.ok((await readDialogFontSize()) > 20);
});

test('stores notification settings and documents on the server', async () => {
  const nightSwitch = (page: Page) =>
    page.getByRole('switch', { name: 'Receive notifications at night' });
  await signIn(device.page, 'samira@example.com');
  await openFromMenu(device.page, 'Profile');
  await button(device.page, 'Notifications').click();
  await nightSwitch(device.page).click();
  await button(device.page, 'Submit').click();
  await button(device.page, 'OK').click();
  await button(device.page, 'Back').click();

  await button(device.page, 'Upload document').click();
  await button(device.page, 'Upload document').click();
  await device.page.getByRole('radio', { name: 'Upload police clearance' }).click();
  await button(device.page, 'Done').click();
  await chooseFile(device.page, 'Gallery', 'docs/app.png');
  await button(device.page, 'Upload').click();
  await button(device.page, 'OK').click();

  const other = await device.openSecondDevice();
  await signIn(other, 'samira@example.com');
  await openFromMenu(other, 'Profile');
  await button(other, 'Notifications').click();
  assert.equal(await nightSwitch(other).getAttribute('aria-checked'), 'true');
  await button(other, 'Back').click();
  await button(other, 'Upload document').click();
  const popup = other.waitForEvent('popup');
  await button(other, 'app.png').click();
  await (await popup).waitForLoadState();
});
