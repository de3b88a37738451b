import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { meetingPage } from '../src/platform/meetingPage.ts';
import { bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, openTab, signIn, waitUntil } from './steps.ts';

const device = await setUpDevice();

const findMeeting = () =>
  device.server.data.bookings.find(
    ({ type, translator_id, status_id }) =>
      type === 'video' && translator_id === SAMIRA && status_id === Status.assigned,
  )!;

test('opens a video meeting, and returns to the unchanged list when the call ends', async () => {
  const { page } = device;
  const { id } = findMeeting();
  const joinMeeting = async () => {
    await bookingCard(page, id).click();
    await page.getByText('Open video room').click();
  };
  await page.context().grantPermissions(['camera', 'microphone']);
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await joinMeeting();
  // The app's own button "Cancel" disappears when the meeting has loaded.
  await button(page, 'Cancel').waitFor({ state: 'detached' });
  const meeting = page.frameLocator('iframe');
  await meeting.getByLabel('Your camera').waitFor();
  await meeting.getByRole('button', { name: 'Hang up' }).click();
  await bookingCard(page, id).waitFor();
  assert.equal(await page.locator('iframe').count(), 0);

  // If the meeting's page fails to load, the user can still cancel. These steps also fail if the end
  // of the call has restarted the app: it would then show the dashboard instead of the list.
  await page.route('**/meeting/**', (route) => route.abort());
  await joinMeeting();
  await button(page, 'Cancel').click();
  await bookingCard(page, id).waitFor();
});

test('tells native apps when the user joins and leaves a video meeting', async () => {
  const { page } = device;
  const room = new URL(findMeeting().video_booking!.url);
  const messages: string[] = [];
  await page.exposeFunction('postToApp', (message: string) => messages.push(message));
  await page.addInitScript('window.ReactNativeWebView = { postMessage: postToApp }');
  const body = meetingPage(room, { displayName: 'Samira', email: 'samira@example.com' });
  await page.route(room.origin, (route) => route.fulfill({ contentType: 'text/html', body }));
  await page.goto(room.origin);
  await waitUntil(() => messages.includes('joined'));
  await page.frameLocator('iframe').getByRole('button', { name: 'Hang up' }).click();
  await waitUntil(() => messages.includes('ended'));
});
