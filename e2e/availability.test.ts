import assert from 'node:assert/strict';
import { test } from 'node:test';
import { daysFromToday } from '../dev-server/clock.ts';
import { setUpDevice } from './device.ts';
import { button, openFromMenu, openTab, setPickerWheel, signIn } from './steps.ts';

const device = await setUpDevice();

// Ids of bookings for tomorrow. As long as Samira has no schedule, all of them are offered to her.
const [MORNING, AFTERNOON, EVENING] = [5009, 5010, 5011];

/** Reloads the list of offers. Returns which of the three bookings for tomorrow it contains. */
async function loadOffers() {
  const { page } = device;
  await openTab(page, 'Potential bookings');
  const response = page.waitForResponse(/bookings\/potential/);
  await button(page, 'Refresh').click();
  const { data } = await (await response).json();
  const ids = data.bookings.map(({ id }: { id: number }) => id);
  const shown = [MORNING, AFTERNOON, EVENING].filter((id) => ids.includes(id));
  for (const id of shown)
    await page.getByText(String(id), { exact: true }).last().scrollIntoViewIfNeeded();
  return shown;
}

test("offers bookings according to the interpreter's schedule and unavailable time", async () => {
  const { page } = device;
  const tomorrow = daysFromToday(1, '12:00').toLocaleDateString('en-GB', { weekday: 'long' });
  await signIn(page, 'samira@example.com');
  assert.deepEqual(await loadOffers(), [MORNING, AFTERNOON, EVENING]);

  await openFromMenu(page, 'Calendar');
  await button(page, 'Available time').waitFor();
  // A browser can't reach the phone's calendar.
  assert.equal(await page.getByRole('button', { name: /phone's calendar/ }).count(), 0);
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
  assert.deepEqual(await loadOffers(), [AFTERNOON]);

  await openFromMenu(page, 'Calendar');
  await button(page, 'Unavailable time').click();
  await page.getByRole('button', { name: /^To, / }).click();
  await setPickerWheel(page, 'Year', String(new Date().getFullYear() + 1));
  await button(page, 'OK').click();
  await button(page, 'Save').click();
  await page.getByText('Item Successfully created').waitFor();
  assert.deepEqual(await loadOffers(), []);
});
