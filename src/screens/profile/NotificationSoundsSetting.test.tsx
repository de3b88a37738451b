import { fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { User } from '@/store/user/records';
import { NotificationSoundsSetting, sounds } from './NotificationSoundsSetting';
import {
  isOn,
  messageTexts,
  press,
  setUpInterpreter,
  soundOption,
} from './testing/notificationSettings';

const { session, isIdle, samira, savedPreferences, openSettings } = setUpInterpreter();

test("shows no notification sounds until the user's settings are loaded", async () => {
  const { user_notification_preference: _, ...userDetails } =
    session.store.getState().user.userDetails!;
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: userDetails as User });
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 1);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByRole('radio')).toBeNull();
  await press('Refresh');
  await waitFor(() => expect(soundOption('Default')).toBeChecked());
});

test('keeps the channels of a notification when the user saves another sound for it', async () => {
  const entry = samira().user_notification_preference[0];
  const chime = { android_sound_file: 'chime', ios_sound_file: 'chime.mp3' };
  Object.assign(entry, chime, { send_email: false });
  mockDevice.sounds.length = 0;
  await session.signIn(201);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(isIdle);
  expect(soundOption('Chime', 1)).toBeChecked();
  expect(soundOption('Default')).toBeChecked();
  await fireEvent.press(soundOption('Loop'));
  expect(mockDevice.sounds).toEqual([sounds.find(({ title }) => title === 'Loop')!.source]);
  await press('Save');
  await waitUntil(() => messageTexts().includes('Success'));
  const { templates } = savedPreferences()[0].body as { templates: Record<string, object> };
  expect(templates).toMatchObject({
    emergency_potential_booking: { ios_sound_file: 'loop.mp3', android_sound_file: 'loop' },
    potential_booking: { ios_sound_file: 'chime.mp3', send_email: false, send_push: true },
  });
});

test('replaces a sound that the app lacks only if the user chooses another one', async () => {
  const unknown = { android_sound_file: 'bell', ios_sound_file: 'bell.wav' };
  const [offers, emergencies] = samira().user_notification_preference;
  for (const entry of [offers, emergencies]) Object.assign(entry, unknown);
  await session.signIn(201);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(isIdle);
  await fireEvent.press(soundOption('Default', 1));
  await press('Save');
  await waitUntil(() => messageTexts().includes('Success'));
  expect(offers.android_sound_file).toBe('normal_booking');
  expect(emergencies).toMatchObject(unknown);
});

test('keeps earlier notification settings when a sound is saved after a failed profile reload', async () => {
  await session.signIn(201);
  await openSettings();
  session.server.fail('GET /api/v3/core/users/profile', 500);
  await fireEvent.press(screen.getByRole('switch', { name: 'Send push notification' }));
  await press('Submit');
  await waitUntil(() => messageTexts().includes('Setting Successfully saved'));
  await screen.unmount();

  const saveSound = async (name: string, list: number) => {
    await render(<NotificationSoundsSetting />, session.store);
    await waitUntil(isIdle);
    await fireEvent.press(soundOption(name, list));
    app.scenes.length = 0;
    await press('Save');
    await waitUntil(() => messageTexts().includes('Success'));
    await screen.unmount();
  };
  await saveSound('Loop', 0);
  await saveSound('Drum', 1);
  const [offers, emergencies] = samira().user_notification_preference;
  expect([offers.android_sound_file, emergencies.android_sound_file]).toEqual(['drum', 'loop']);
  expect(offers.send_push).toBe(false);
});

test('saves a notification sound even if other notifications have no settings', async () => {
  const { user_notification_preference: entries } = samira();
  const setEntries = (names: string[]) => {
    samira().user_notification_preference = entries.filter(({ template }) =>
      names.includes(template.template_name),
    );
  };
  setEntries(['potential_booking']);
  await session.signIn(201);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(isIdle);
  // The server has no entry for `emergency_potential_booking`, so its sound can be played but not
  // changed.
  await press('Default');
  await fireEvent.press(screen.getByRole('radio', { name: 'Drum' }));
  await press('Save');
  await waitUntil(() => messageTexts().includes('Success'));
  expect(samira().user_notification_preference[0].android_sound_file).toBe('drum');

  await screen.unmount();
  samira().user_notification_preference = [null as never];
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(
    () => !session.store.getState().user.userDetails!.user_notification_preference![0],
  );
  await waitUntil(isIdle);
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  await screen.unmount();
  await openSettings();
  expect(isOn('Receive notifications')).toBe(true);
});
