import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { KARIN, SAMIRA } from '../dev-server/seed/people.ts';
import { placeOrder } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import {
  button,
  chooseFile,
  confirmMessage,
  dropNextResponse,
  openFromMenu,
  signIn,
  waitForHeading,
} from './steps.ts';

const device = await setUpDevice();

test('sends feedback only once if blocking the interpreter fails at first', async () => {
  const { server, page } = device;
  const { bookings, feedback, people, pushes } = server.data;
  const [karin, samira] = [KARIN, SAMIRA].map((id) => people.find((each) => each.id === id)!);
  // Let Samira get notifications at night: the test may run then.
  samira.translator_notification_setting!.notify_nighttime = true;
  const latestWithoutFeedback = bookings.findLast(
    ({ id, customer_id, translator_id, status_id }) =>
      status_id === Status.completed &&
      customer_id === KARIN &&
      translator_id === SAMIRA &&
      !feedback.some(({ booking_id }) => booking_id === id),
  )!;
  const getsNextOffer = async () => {
    const id = await placeOrder(server, KARIN);
    return pushes.some(
      ({ user_id, additionalData }) => user_id === SAMIRA && additionalData.payload?.id === id,
    );
  };
  assert.equal(await getsNextOffer(), true);

  await signIn(page, 'karin@example.com');
  await button(page, /^Give your feedback/).click();
  await button(page, /^Feedback/).click();
  await waitForHeading(page, samira.name);
  await page.getByRole('radio', { name: '2/5' }).click();
  await page.getByRole('checkbox', { name: 'Interpreter arrived late' }).click();
  const blockInterpreter = page.getByRole('checkbox', { name: 'Yes, block' });
  await blockInterpreter.click();

  server.fail('POST /api/v3/core/blacklisted-users', 500, { message: 'Not now' }, 1);
  await button(page, 'Send').click();
  await confirmMessage(page, 'Not now');
  await page.getByText('Feedback Successfully sent').waitFor();
  assert.equal(await blockInterpreter.isChecked(), true);
  await button(page, 'Send').click();
  await page.getByRole('heading', { name: samira.name }).waitFor({ state: 'detached' });

  assert.deepEqual(
    feedback
      .filter(({ booking_id }) => booking_id === latestWithoutFeedback.id)
      .map(({ rating, comment }) => [rating, comment]),
    [[2, 'Interpreter arrived late']],
  );
  assert.equal(karin.blacklisted_users.length, 1);
  assert.equal(await getsNextOffer(), false);
});

test('lets the interpreter explain a low rating, and discuss it with staff', async () => {
  const { server, page } = device;
  const booking = server.data.bookings.findLast(
    ({ translator_id, status_id }) => translator_id === SAMIRA && status_id === Status.completed,
  )!;
  const issue = server.askAboutBooking(SAMIRA, 'Interpreter arrived late', { booking: booking.id });

  await signIn(page, 'samira@example.com');
  await button(page, /^Your Action Required/).click();
  await button(page, /Deviant feedback/).click();
  await button(page, new RegExp(`^Booking ID ${[...String(booking.id)].join(' ')},`)).click();
  await page.getByText('Interpreter arrived late').waitFor();
  const explanation = 'The bus never came. I took a photo of the board.';
  await page.getByRole('textbox', { name: /Explanation/ }).fill(explanation);
  await button(page, /^Press to upload document/).click();
  await chooseFile(page, 'Gallery', 'docs/app.png');
  await page.getByRole('img', { name: 'Attachment' }).waitFor();
  await dropNextResponse(page, '**/inbox/api/tickets');
  await button(page, 'Submit').click();
  await button(page, 'OK').click();
  const messages = server.data.tickets.filter(({ booking_issue }) => booking_issue?.id === issue);
  assert.deepEqual(
    messages.map(({ body }) => body),
    [explanation],
  );

  await button(page, 'Back').click();
  await openFromMenu(page, 'Inbox');
  const conversation = page.getByRole('button', { name: /Viktigt/ });
  await conversation.click();
  await page.getByText(explanation).waitFor();
  const [{ id: ticket }] = messages;
  server.sendInboxMessage(SAMIRA, 'Thank you. Did you call the customer?', { ticket });
  await page.getByText('Did you call the customer?').waitFor();
  await page.getByRole('textbox', { name: 'Type a message' }).fill('Yes, from the stop.');
  await button(page, 'Send').click();
  await page.getByText('Yes, from the stop.', { exact: true }).last().waitFor();
  server.closeIssue(issue);
  await button(page, 'Back').click();
  await conversation.click();
  await page.getByText('This issue has been resolved').waitFor();
});
