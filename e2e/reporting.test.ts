import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { minutesFromNow, formatDateTime } from '../dev-server/clock.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseFile,
  confirmMessage,
  dropNextResponse,
  openTab,
  setPickerWheel,
  signIn,
  tryOffline,
  waitForDashboard,
  waitForHeading,
} from './steps.ts';

const device = await setUpDevice();

/** Samira's session that is running at the start of the test. */
const findStartedBooking = () =>
  device.server.data.bookings.find(
    ({ status_id, translator_id }) => status_id === Status.started && translator_id === SAMIRA,
  )!;

test('reports a session and the journey once each, despite network errors', async () => {
  const { server, page } = device;
  const booking = findStartedBooking();
  Object.assign(booking, { due: formatDateTime(minutesFromNow(-70)), duration: 60 });
  const countRequests = (path: string) => server.requests(path).length;

  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await button(page, new RegExp(`^End interpretation, ${booking.id},`)).click();
  await button(page, 'End interpretation').click();
  const sessionTime = page.getByRole('button', { name: /^Interpretation time, 01:1\d$/ });
  const reportedTime = (await sessionTime.getAttribute('aria-label'))!.slice(-5);
  const send = async () => {
    await button(page, 'Send').click();
    await button(page, 'Yes').click();
  };
  await tryOffline(page, send);
  await send();

  await page.getByRole('radio', { name: 'Car' }).click();
  assert.equal(booking.session_time!.slice(0, 5), reportedTime);
  await button(page, 'Travel time, 00:00').click();
  await setPickerWheel(page, 'hr', '00');
  await setPickerWheel(page, 'minutes', '45');
  await button(page, 'OK').click();
  await page.getByRole('textbox', { name: 'Number of km' }).fill('12,5');
  await dropNextResponse(page, '**/travel-calculation');
  await button(page, 'Send').click();
  await waitForHeading(page, 'How was your booking experience?');
  const { travel_time, travel_distance } = booking.travel_time!;
  assert.deepEqual([travel_time, travel_distance], [45, 12.5]);
  assert.deepEqual([countRequests('/end'), countRequests('POST /api/v3/travel-time')], [1, 1]);
});

test('saves an expense only once when the connection is lost and the user retries', async () => {
  const { server } = device;
  const booking = findStartedBooking();
  server.advance(booking.id, 'completed');
  await signIn(device.page, 'samira@example.com');
  await waitForDashboard(device.page);
  await device.restart(`/public/edit-session/${booking.id}`);
  const { page } = device;
  await button(page, 'Report expenses').click();
  await button(page, 'Purpose of the expense, required').click();
  await page.getByRole('radio', { name: 'Parkering' }).click();
  await button(page, 'Done').click();
  const amount = page.getByRole('textbox', { name: 'Amount (kr)' });
  await amount.fill('35,50');
  await page.getByRole('textbox', { name: 'VAT (kr)' }).fill('7,10');
  await button(page, 'Click on the icon to upload a picture of the receipt, required').click();
  await chooseFile(page, 'Gallery', 'docs/app.png');
  await page.getByRole('img', { name: 'Receipt' }).waitFor();

  await dropNextResponse(page, '**/expenses?locale=*', true);
  await button(page, 'Save').click();
  await confirmMessage(page, /problem with your connection/);
  await page.context().setOffline(false);
  await amount.fill('53,50');
  await button(page, 'Save').click();
  await confirmMessage(page, 'Success');
  await button(page, 'Reported expenses').click();
  await button(page, 'Expense 1, Pending').waitFor();
  await button(page, 'Back').click();
  await button(page, 'Report expenses').waitFor();
  const expenses = server.data.expenses.filter(({ booking_id }) => booking_id === booking.id);
  assert.equal(expenses.length, 1);
  assert.deepEqual([expenses[0].amount, expenses[0].attachments.length], ['53.50', 1]);
});
