import assert from 'node:assert/strict';
import { test } from 'node:test';
import { order } from './bookings.ts';
import { button, dropNextResponse, setUpDevice, signIn } from './device.ts';

const device = await setUpDevice();

test('sends feedback only once if blocking the interpreter fails, and lets the interpreter explain a low rating', async () => {
  const { server, page } = device;
  const { bookings, feedback, people } = server.data;
  const [karin, samira] = [101, 201].map((id) => people.find((each) => each.id === id)!);
  // The test may run at night, when offers send no push notification by default.
  samira.translator_notification_setting!.notify_nighttime = true;
  // The latest booking for which Karin hasn't given feedback.
  const booking = bookings.findLast(
    ({ id, customer_id, translator_id, status_id }) =>
      status_id === 4 &&
      customer_id === karin.id &&
      translator_id === samira.id &&
      !feedback.some(({ booking_id }) => booking_id === id),
  )!;
  const isOffered = async () => {
    const id = await order(server, karin.id);
    return server.data.pushes.some(
      ({ user_id, additionalData }) =>
        user_id === samira.id && (additionalData.payload as { id: number }).id === id,
    );
  };
  assert.equal(await isOffered(), true);

  await signIn(page, 'karin@example.com');
  await page.getByRole('button', { name: /^Give your feedback/ }).click();
  await button(page, /^Feedback/).click();
  await page.getByRole('heading', { name: samira.name }).waitFor();
  await page.getByRole('radio', { name: '2/5' }).click();
  await page.getByRole('checkbox', { name: 'Interpreter arrived late' }).click();
  await page.getByRole('checkbox', { name: 'Yes, block' }).click();

  // The server saves the feedback, but fails to block the interpreter. The second attempt must only
  // block her.
  server.fail('POST /api/v3/core/blacklisted-users', 500, { message: 'Not now' }, 1);
  await button(page, 'Send').click();
  await page.getByText('Not now').waitFor();
  await button(page, 'OK').click();
  await page.getByText('Feedback Successfully sent').waitFor();
  assert.equal(await page.getByRole('checkbox', { name: 'Yes, block' }).isChecked(), true);
  await button(page, 'Send').click();
  await page.getByRole('heading', { name: samira.name }).waitFor({ state: 'detached' });

  assert.deepEqual(
    feedback
      .filter(({ booking_id }) => booking_id === booking.id)
      .map(({ rating, comment }) => [rating, comment]),
    [[2, 'Interpreter arrived late']],
  );
  assert.equal(karin.blacklisted_users.length, 1);
  assert.equal(await isOffered(), false);

  // After a low rating, staff ask the interpreter what happened. She replies with a photo.
  const samiras = await device.openSecondUser();
  const { id: issueId } = server.data.issues.at(-1)!;
  const digits = [...String(booking.id)].join(' ');
  await signIn(samiras, 'samira@example.com');
  await samiras.getByRole('button', { name: /^Your Action Required/ }).click();
  await samiras.getByRole('button', { name: /Deviant feedback/ }).click();
  await samiras
    .getByRole('button', { name: `Booking ID${digits}` })
    .last()
    .click();
  await samiras.getByText('Interpreter arrived late').waitFor();
  const explanation = 'The bus never came. I took a photo of the board.';
  await samiras.getByRole('textbox', { name: /Explanation/ }).fill(explanation);
  await button(samiras, /^Press to upload document/).click();
  const choosing = samiras.waitForEvent('filechooser');
  await button(samiras, 'Gallery').click();
  await (await choosing).setFiles('docs/app.png');
  await samiras.getByRole('img', { name: 'Attachment' }).waitFor();
  await dropNextResponse(samiras, '**/inbox/api/tickets');
  await button(samiras, 'Submit').click();
  await button(samiras, 'OK').click();

  const messages = server.data.tickets.filter(({ booking_issue }) => booking_issue?.id === issueId);
  assert.deepEqual(
    messages.map(({ body }) => body),
    [explanation],
  );

  // The conversation shows a new message from staff while it is open.
  await button(samiras, 'Back').click();
  await button(samiras, 'Menu').click();
  await button(samiras, 'Inbox').click();
  await samiras.getByRole('button', { name: /Viktigt/ }).click();
  await samiras.getByText(explanation).waitFor();
  server.sendInboxMessage(samira.id, 'Thank you. Did you call the customer?', {
    ticket: messages[0].id,
  });
  await samiras.getByText('Did you call the customer?').waitFor();
  await samiras.getByRole('textbox', { name: 'Type a message' }).fill('Yes, from the stop.');
  await button(samiras, 'Send').click();
  await samiras.getByText('Yes, from the stop.', { exact: true }).last().waitFor();
  server.closeIssue(issueId);
  await button(samiras, 'Back').click();
  await samiras.getByRole('button', { name: /Viktigt/ }).click();
  await samiras.getByText('This issue has been resolved').waitFor();
});
