import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Page } from 'playwright-core';
import { waitForRealtime, cancel, card, chooseInMenu, openTab, order } from './bookings.ts';
import { button, setUpDevice, signIn, until } from './device.ts';

const device = await setUpDevice();

const [KARIN, SAMIRA] = [101, 201];

test('notifies an interpreter when a booking is changed and when it is cancelled', async () => {
  const { server: devServer, page: samira } = device;
  const karin = await device.openSecondUser();
  await signIn(samira, 'samira@example.com');
  await signIn(karin, 'karin@example.com');
  await openTab(samira, 'Notifications');
  await waitForRealtime(devServer, karin);
  const id = await order(devServer, KARIN);

  await openTab(karin, 'My bookings');
  await chooseInMenu(karin, id, 'Edit');
  await karin.getByRole('radio', { name: "Vantorel's videosolution" }).click();
  await button(karin, 'Save').click();
  await button(karin, 'Yes').click();
  await karin.getByText('Success').waitFor();
  await button(karin, 'OK').click();
  await button(karin, 'Back').click();

  assert.equal(devServer.openPush(SAMIRA), 1);
  await samira.getByText('From: Telephone').waitFor();
  await samira.getByText("To: Vantorel's videosolution").waitFor();
  await button(samira, 'Yes').click();
  await samira.getByText('Booking accepted').waitFor();
  await button(samira, 'OK').click();
  await card(karin, id, 'Assigned').waitFor();

  await openTab(samira, 'Notifications');
  await cancel(karin, id);
  const notice = samira.getByRole('button', {
    name: `Booking #${[...String(id)].join(',')} has been cancelled`,
  });
  await notice.click();
  await samira.getByText(/ · Cancel/).waitFor();
  await button(samira, 'Back').click();
  await notice.waitFor();
  const [latest] = devServer.data.notifications.filter(({ user_id }) => user_id === SAMIRA);
  await until(() => latest.read_at);
});

/**
 * Replaces the Jitsi server: a page that uses the camera and sends the same messages to the app.
 */
const room = `<!doctype html><button onclick="postToApp('video-ready-to-close')">Hang up</button><script>
  const postToApp = (name) => parent.postMessage(JSON.stringify({
    scope: 'jitsi_meet_external_api_0', method: 'event', params: { data: { name } },
  }), '*');
  navigator.mediaDevices.getUserMedia({ audio: true, video: true })
    .then(() => postToApp('video-conference-joined'));
</script>`;

async function joinMeeting(page: Page, booking: number) {
  await card(page, booking).click();
  await page.getByText('Open video room').click();
}

test('opens a video meeting, and returns to the unchanged list when the call ends', async () => {
  const { server: devServer, page } = device;
  const booking = devServer.data.bookings.find(
    ({ type, translator_id, status_id }) =>
      type === 'video' && translator_id === SAMIRA && status_id === 2,
  )!;
  const server = 'https://meet.vantorel.example/**';
  await page.context().grantPermissions(['camera', 'microphone']);
  await page.route(server, (route) => route.fulfill({ contentType: 'text/html', body: room }));
  await signIn(page, 'samira@example.com');
  await openTab(page, 'My bookings');
  await joinMeeting(page, booking.id);
  // The app's own button "Cancel" disappears when the video room has loaded.
  await button(page, 'Cancel').waitFor({ state: 'detached' });
  // The video frame ignores taps at first, so that a double tap doesn't press a button in it by
  // accident.
  const call = page.locator('iframe');
  await until(() => call.evaluate((frame) => getComputedStyle(frame).pointerEvents !== 'none'));
  const restored = devServer.requests('/users/profile').length;
  await page.frameLocator('iframe').getByRole('button', { name: 'Hang up' }).click();
  await card(page, booking.id).waitFor();
  assert.equal(await call.count(), 0);
  assert.equal(devServer.requests('/users/profile').length, restored);

  await page.unroute(server);
  await joinMeeting(page, booking.id);
  await button(page, 'Cancel').click();
  await card(page, booking.id).waitFor();
});
