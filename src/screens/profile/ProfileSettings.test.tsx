import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import type { User } from '@/store/user/records';
import { isOn, messageTexts, press, setUpInterpreter } from './testing/notificationSettings';

const { session, isIdle, samira, savedPreferences, openSettings } = setUpInterpreter();
const toggle = (name: string | RegExp) => fireEvent.press(screen.getByRole('switch', { name }));

const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
afterEach(() => void Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

test('saves the notification settings, and shows them when the screen is opened again', async () => {
  await openSettings();
  expect(isOn('Receive notifications at night')).toBe(false);
  // Change another setting on the server, as from another device.
  samira().translator_data!.accept_longer_booking_on_conflicted_times = true;
  await toggle('Receive notifications at night');
  expect(screen.queryByRole('switch', { name: /^Send on-site/ })).toBeNull();
  await toggle(/^Send me booking requests that conflict/);
  await toggle(/^Send on-site/);
  await toggle('Send push notification');
  await press('Birthday greeting');
  expect(screen.getAllByRole('switch', { name: 'Send email' })).toHaveLength(1);
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Setting Successfully saved'));

  expect(samira().translator_notification_setting.notify_nighttime).toBe(true);
  expect(samira().translator_data).toMatchObject({
    accept_single_booking_on_conflicted_times: true,
    accept_physical_booking_on_conflicted_times: true,
    accept_remote_booking_on_conflicted_times: false,
  });
  const [offers, emergencies] = samira().user_notification_preference;
  expect([offers.send_push, offers.send_email, emergencies.send_push]).toEqual([false, true, true]);

  await screen.unmount();
  await openSettings();
  expect([isOn('Receive notifications at night'), isOn('Send push notification')]).toEqual([
    true,
    false,
  ]);
});

test('shows a setting that the server sends as "0" as off, and saves it as off', async () => {
  samira().translator_notification_setting.notify_emergency = '0';
  await openSettings();
  expect(isOn('Receive emergency bookings')).toBe(false);
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Setting Successfully saved'));
  expect(Number(samira().translator_notification_setting.notify_emergency)).toBe(0);
});

test("keeps the changed settings if they can't be saved", async () => {
  await openSettings();
  await toggle('Receive emergency bookings');
  await toggle('Send push notification');
  session.server.fail('POST /api/v3/core/user-notification', 500, { message: 'Not now' }, 1);
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Not now'));
  expect(isOn('Receive emergency bookings')).toBe(false);
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Setting Successfully saved'));
});

test("shows saved settings even if the profile can't be reloaded", async () => {
  await session.signIn(201);
  await openSettings();
  session.server.fail('GET /api/v3/core/users/profile', 500);
  await toggle('Receive notifications at night');
  await toggle('Send push notification');
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Setting Successfully saved'));
  await screen.unmount();
  await openSettings();
  expect([isOn('Receive notifications at night'), isOn('Send push notification')]).toEqual([
    true,
    false,
  ]);
});

test('shows no switches until the settings are loaded', async () => {
  const { translator_notification_setting: _, ...userDetails } =
    session.store.getState().user.userDetails!;
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: userDetails as User });
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 1);
  await openSettings();
  expect(screen.queryByRole('switch', { name: 'Receive notifications' })).toBeNull();
  await press('Refresh');
  await waitFor(() => screen.getByRole('switch', { name: 'Receive notifications', checked: true }));
});

test("doesn't save notification channels before they are loaded (ZEBAPP)", async () => {
  Object.assign(Config, { ENV: 'ZEBAPP', NEW_NOTIFICATION_PREFERENCE: 'false' });
  samira().preferences = { sendEmail: '0', language: 'sv', specific_templates: {} };
  session.server.fail('GET /api/v3/core/user-notification-preference', 500, {}, 1);
  await openSettings();
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByRole('switch', { name: 'Email' })).toBeNull();
  await press('Submit');
  await waitUntil(() => messageTexts().length);
  expect(savedPreferences()).toEqual([]);

  await waitUntil(() => screen.queryByRole('switch', { name: 'Email' }));
  expect([isOn('Email'), isOn('Push notification')]).toEqual([false, true]);
  await toggle('Push notification');
  app.scenes.length = 0;
  await press('Submit');
  await waitUntil(() => messageTexts().length);
  expect(samira().preferences).toEqual({ sendEmail: '0', sendPush: '0', language: 'sv' });
});

test('shows customers only the notification channels, and saves only these', async () => {
  await session.signIn(101);
  await openSettings();
  expect(screen.getAllByRole('switch')).toHaveLength(3);
  await press('Confirmation that an interpreter is assigned');
  await toggle('Send SMS');
  await press('Submit');
  await waitUntil(() => savedPreferences().length && isIdle());
  expect(session.server.requests('PUT')).toEqual([]);
  expect(savedPreferences()[0].body).toMatchObject({
    templates: { booking_accepted: { send_sms: true } },
  });
});

test("can't save notification settings if there are none", async () => {
  session.server.data.people.find(({ id }) => id === 101)!.user_notification_preference.length = 0;
  await session.signIn(101);
  await openSettings();
  expect(screen.getByRole('button', { name: 'Submit' })).toBeDisabled();
});
