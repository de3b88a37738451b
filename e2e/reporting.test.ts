import assert from 'node:assert/strict';
import { test } from 'node:test';
import { minutesFromNow, formatDateTime } from '../dev-server/clock.ts';
import { button, dropNextResponse, setUpDevice, signIn, setPickerWheel } from './device.ts';

const device = await setUpDevice();

const confirmMessage = async (text: string | RegExp) => {
  const { page } = device;
  const message = page.getByText(text).last();
  await message.waitFor();
  await button(page, 'OK').click();
  await message.waitFor({ state: 'detached' });
};

test('reports a session, the journey and an expense once each, despite network errors', async () => {
  const { server, page } = device;
  // Samira's session began 70 minutes ago and was booked for an hour.
  const booking = server.data.bookings.find(
    ({ status_id, translator_id }) => status_id === 3 && translator_id === 201,
  )!;
  Object.assign(booking, { due: formatDateTime(minutesFromNow(-70)), duration: 60 });
  const countRequests = (path: string) => server.requests(path).length;

  await signIn(page, 'samira@example.com');
  await page.getByRole('tab', { name: 'My bookings' }).click();
  await page.getByRole('button', { name: `End interpretation, ${booking.id}` }).click();
  await button(page, 'End interpretation').click();

  // The session took longer than booked. Without a connection, the form stays open with the entered
  // time.
  const time = page.getByRole('button', { name: /^Interpretation time, 01:1\d$/ });
  const reported = (await time.getAttribute('aria-label'))!.slice(-5);
  await page.context().setOffline(true);
  await button(page, 'Send').click();
  await button(page, 'Yes').click();
  await confirmMessage(/check your internet connection/);
  await page.context().setOffline(false);
  await button(page, 'Send').click();
  await button(page, 'Yes').click();

  // The server saves the journey, but its response is lost: the app must not send the journey
  // again.
  await page.getByRole('radio', { name: 'Car' }).click();
  assert.equal(booking.session_time!.slice(0, 5), reported);
  await button(page, 'Travel time, 00:00').click();
  await setPickerWheel(page, 'hr', '00');
  await setPickerWheel(page, 'minutes', '45');
  await button(page, 'OK').click();
  await page.getByRole('textbox', { name: 'Number of km' }).fill('12,5');
  await dropNextResponse(device.page, '**/travel-calculation');
  await button(page, 'Send').click();
  await page.getByRole('heading', { name: 'How was your booking experience?' }).waitFor();
  assert.deepEqual(
    [booking.travel_time?.travel_time, booking.travel_time?.travel_distance],
    [45, 12.5],
  );
  assert.deepEqual([countRequests('/end'), countRequests('POST /api/v3/travel-time')], [1, 1]);

  // Report the parking fee from the booking's details. This response is lost, and so is the
  // response to the check afterwards. Move the booking to the current time: its old start may be in
  // the previous month, for which expenses can't be reported any more.
  booking.due = formatDateTime(minutesFromNow(0));
  await device.restart(`/public/edit-session/${booking.id}`);
  const { page: details } = device;
  await button(details, 'Report expenses').click();
  await button(details, 'Purpose of the expense, required').click();
  await details.getByRole('radio', { name: 'Parkering' }).click();
  await button(details, 'Done').click();
  await details.getByRole('textbox', { name: 'Amount (kr)' }).fill('35,50');
  await details.getByRole('textbox', { name: 'VAT (kr)' }).fill('7,10');
  await button(details, 'Click on the icon to upload a picture of the receipt, required').click();
  const choosing = details.waitForEvent('filechooser');
  await button(details, 'Gallery').click();
  await (await choosing).setFiles('docs/app.png');
  await details.getByRole('img', { name: 'Receipt' }).waitFor();

  await dropNextResponse(device.page, '**/expenses?locale=*', true);
  await button(details, 'Save').click();
  await confirmMessage(/problem with your connection/);
  await details.context().setOffline(false);
  await details.getByRole('textbox', { name: 'Amount (kr)' }).fill('53,50');
  await button(details, 'Save').click();
  await confirmMessage('Success');
  await button(details, 'Reported expenses').click();
  await button(details, 'Expense 1, Pending').waitFor();
  await button(details, 'Back').click();
  await button(details, 'Report expenses').waitFor();
  const expenses = server.data.expenses.filter(({ booking_id }) => booking_id === booking.id);
  assert.equal(expenses.length, 1);
  assert.deepEqual([expenses[0].amount, expenses[0].attachments.length], ['53.50', 1]);
});
