import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { button, openDevice, signIn, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.renew());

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

test('what somebody has set is as they left it after a restart', async () => {
  await signIn(device.page, 'samira@example.com');
  await openFromMenu('Menu', 'App settings');
  const usual = await fontSize('Vantorel');
  await button(device.page, 'Select language, English').click();
  await device.page.getByRole('radio', { name: 'Norsk' }).click();
  await button(device.page, 'Done').click();
  await button(device.page, 'Velg språk, Norsk').waitFor();
  await textSize().press('End');

  await device.restart();
  await openFromMenu('Meny', 'Appinnstillinger');
  await button(device.page, 'Velg språk, Norsk').waitFor();
  assert.equal(await textSize().inputValue(), '5');
  assert.ok((await fontSize('Vantorel')) > usual);
});
