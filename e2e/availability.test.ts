import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';
import { daysFromToday } from '../dev-server/clock.ts';
import { button, openDevice, signIn, setPickerWheel, type Device } from './device.ts';

let device: Device;
before(async () => {
  device = await openDevice();
});
after(() => device?.stop());
beforeEach(() => device.reset());

// All are for tomorrow, and would be offered at any hour.
const [MORNING, AFTERNOON, EVENING] = [5009, 5010, 5011];

/** Which of tomorrow's bookings are offered now. */
async function offers() {
  const { page } = device;
  await page.getByRole('tab', { name: 'Potential bookings' }).click();
  const answer = page.waitForResponse(/bookings\/potential/);
  await button(page, 'Refresh').click();
  const { data } = await (await answer).json();
  const ids = data.bookings.map(({ id }: { id: number }) => id);
  const shown = [MORNING, AFTERNOON, EVENING].filter((id) => ids.includes(id));
  for (const id of shown)
    await page.getByText(String(id), { exact: true }).last().scrollIntoViewIfNeeded();
  return shown;
}

async function openCalendar() {
  const { page } = device;
  await button(page, 'Menu').click();
  await page.getByRole('button', { name: 'Calendar', exact: true }).click();
}

test('what an interpreter says of their week decides what is offered to them', async () => {
  const { page } = device;
  const tomorrow = daysFromToday(1, '12:00').toLocaleDateString('en-GB', { weekday: 'long' });
  await signIn(page, 'samira@example.com');
  assert.deepEqual(await offers(), [MORNING, AFTERNOON, EVENING]);

  // From 13:00 on for an hour, tomorrow; the new week ends on that day.
  await openCalendar();
  await button(page, 'Available time').click();
  await button(page, 'Add').click();
  await page.getByRole('checkbox', { name: tomorrow }).click();
  await button(page, `Add, ${tomorrow}`).click();
  await page.getByRole('button', { name: /^Start time, / }).click();
  await setPickerWheel(page, 'hr', '13');
  await setPickerWheel(page, 'minutes', '00');
  await button(page, 'OK').click();
  await button(page, 'End time, 14:00').waitFor();
  await page.getByRole('checkbox', { name: 'Telephone' }).click();
  await button(page, 'Add').click();
  await button(page, '13:00 - 14:00, Telephone').waitFor();
  await button(page, 'Add').click();
  await page.getByText('Item Successfully created').waitFor();
  assert.deepEqual(await offers(), [AFTERNOON]);

  // Then something comes in between.
  await openCalendar();
  await button(page, 'Unavailable time').click();
  await page.getByRole('button', { name: /^To, / }).click();
  await setPickerWheel(page, 'Year', String(new Date().getFullYear() + 1));
  await button(page, 'OK').click();
  await button(page, 'Save').click();
  await page.getByText('Item Successfully created').waitFor();
  assert.deepEqual(await offers(), []);
});
