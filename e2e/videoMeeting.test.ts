import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Status } from '../dev-server/seed/booking.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { bookingCard } from './bookingSteps.ts';
import { setUpDevice } from './device.ts';
import { button, openTab, signIn, waitUntil } from './steps.ts';

const device = await setUpDevice();

/** Replaces Jitsi's web page. Uses the camera, and sends the same messages to the app. */
const meetingPage = `<!doctype html><button onclick="postToApp('video-ready-to-close')">Hang up</button><script>
  const postToApp = (name) => parent.postMessage(JSON.stringify({
    scope: 'jitsi_meet_external_api_0', method: 'event', params: { data: { name } },
  }), '*');
  navigator.mediaDevices.getUserMedia({ audio: true, video: true })
    .then(() => postToApp('video-conference-joined'));
</script>`;

test('opens a video meeting, and returns to the unchanged list when the call ends', async () => {
  const { server, page } = device;
  const { id } = server.data.bookings.find(
    ({ type, translator_id, status_id }) =>
      type === 'video' && translator_id === SAMIRA && status_id === Status.assigned,
  )!;
  const joinMeeting = async () => {
    await bookingCard(page, id).click();
    await page.getByText('Open video room').click();
  };
  const meetingUrls = 'https://meet.vantorel.example/**';
  await page.context().grantPermissions(['camera', 'microphone']);
  await page.route(meetingUrls, (route) =>
    route.fulfill({ contentType: 'text/html', body: meetingPage }),
  );
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await joinMeeting();
  // The app's own button "Cancel" disappears when the meeting has loaded.
  await button(page, 'Cancel').waitFor({ state: 'detached' });
  // Wait until the meeting accepts taps. It ignores the first ones, so that a double tap doesn't
  // press a button in it.
  const frame = page.locator('iframe');
  await waitUntil(() =>
    frame.evaluate((element) => getComputedStyle(element).pointerEvents !== 'none'),
  );
  const countProfileRequests = () => server.requests('/users/profile').length;
  const countBefore = countProfileRequests();
  await page.frameLocator('iframe').getByRole('button', { name: 'Hang up' }).click();
  await bookingCard(page, id).waitFor();
  assert.equal(await frame.count(), 0);
  assert.equal(countProfileRequests(), countBefore, 'the app was restarted');

  // Without the fake response, the meeting's page fails to load. The user can still cancel.
  await page.unroute(meetingUrls);
  await joinMeeting();
  await button(page, 'Cancel').click();
  await bookingCard(page, id).waitFor();
});
