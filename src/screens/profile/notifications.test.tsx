/*
 * Drives the screens for notification settings and sounds against the session's server and store.
 * The usual path is to open a screen, wait until the store is idle, flip switches or choose a
 * sound, submit, and compare the server's data or the requests it got. Messages are read from
 * `app.scenes`, which has to be emptied where an earlier message could end a later wait.
 * Unmounting and opening a screen again shows what was really kept.
 */
import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { setUpSession } from '@/store/testing/session';
import type { User } from '@/store/user/records';
import { ProfileSettings } from './NotificationSettings';
import { NotificationSoundsSetting, sounds } from './NotificationSounds';

const session = setUpSession();
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const flip = (name: string | RegExp) => fireEvent.press(screen.getByRole('switch', { name }));
/**
 * Looks for a switch that is checked, so a missing switch gives false as well as one that is off.
 */
const isOn = (name: string | RegExp) =>
  screen.queryByRole('switch', { name, checked: true }) !== null;
/**
 * Looks the record up anew at each call, so that it is the current one even if a request has
 * replaced it.
 */
const samira = () => session.server.data.people.find(({ id }) => id === 201)!;
const idle = () => {
  const { loading, isFetching } = session.store.getState().user;
  return !loading && !isFetching;
};
const saved = () => session.requests('POST /api/v3/core/user-notification-preference');
/**
 * A scene without a label gives undefined here, but still counts in the length.
 */
const messages = () => app.scenes.map(({ params }) => params?.label);

const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
// The tests find switches and buttons by their English texts.
beforeEach(async () => {
  await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
});
afterEach(() => void Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

const openSettings = async () => {
  await render(<ProfileSettings />, session.store);
  // The store is also idle before the request has begun, so the request must be seen first.
  await waitUntil(() => session.server.requests('GET /api/v3/core/users/profile').length);
  await waitUntil(idle);
};

test('an interpreter says what rings, and finds it so again', async () => {
  await openSettings();
  expect(isOn('Receive notifications at night')).toBe(false);
  // Another phone has changed something meanwhile: it stays.
  samira().translator_data!.accept_longer_booking_on_conflicted_times = true;
  await flip('Receive notifications at night');
  // The on-site switch is hidden until single bookings that conflict are accepted, hence the order
  // of the next two flips.
  expect(screen.queryByRole('switch', { name: /^Send on-site/ })).toBeNull();
  await flip(/^Send me booking requests that conflict/);
  await flip(/^Send on-site/);
  await flip('Send push notification');
  await press('Birthday greeting');
  expect(screen.getAllByRole('switch', { name: 'Send email' })).toHaveLength(1);
  await press('Submit');
  await waitUntil(() => messages().includes('Setting Successfully saved'));

  expect(samira().translator_notification_setting.notify_nighttime).toBe(true);
  // The remote switch became visible together with the on-site one but was not touched, so it is
  // saved as off.
  expect(samira().translator_data).toMatchObject({
    accept_single_booking_on_conflicted_times: true,
    accept_physical_booking_on_conflicted_times: true,
    accept_remote_booking_on_conflicted_times: false,
  });
  // Expects push to be off for the first entry alone: its email and the push of the emergency
  // entry stay on.
  const [offers, emergencies] = samira().user_notification_preference;
  expect([offers.send_push, offers.send_email, emergencies.send_push]).toEqual([false, true, true]);

  await screen.unmount();
  await openSettings();
  expect([isOn('Receive notifications at night'), isOn('Send push notification')]).toEqual([
    true,
    false,
  ]);
});

test('what is off as “0” is shown so, and stays off', async () => {
  // The text '0' is truthy in JavaScript, so a plain truth test would show this switch as on.
  samira().translator_notification_setting.notify_emergency = '0';
  await openSettings();
  expect(isOn('Receive emergency bookings')).toBe(false);
  await press('Submit');
  await waitUntil(() => messages().includes('Setting Successfully saved'));
  // `Number` turns '0', 0 and false alike into 0, so the test leaves open in which form the value
  // is sent back.
  expect(Number(samira().translator_notification_setting.notify_emergency)).toBe(0);
});

test('a refusal leaves what was switched for another try', async () => {
  await openSettings();
  await flip('Receive emergency bookings');
  await flip('Send push notification');
  // Only one request is refused, so the second Submit can succeed.
  session.server.fail('POST /api/v3/core/user-notification', 500, { message: 'Not now' }, 1);
  await press('Submit');
  await waitUntil(() => messages().includes('Not now'));
  // The switch still shows the user's change and not the saved value, so nothing has to be entered
  // again.
  expect(isOn('Receive emergency bookings')).toBe(false);
  await press('Submit');
  await waitUntil(() => messages().includes('Setting Successfully saved'));
});

test('what was saved is shown, and sent by the next change, though the profile can not be read again', async () => {
  await session.signIn(201);
  await openSettings();
  // Given no count, unlike the single failures in other tests, so later reads fail too. What the
  // reopened screens show must come from what the app kept when it saved.
  session.server.fail('GET /api/v3/core/users/profile', 500);
  await flip('Receive notifications at night');
  await flip('Send push notification');
  await press('Submit');
  await waitUntil(() => messages().includes('Setting Successfully saved'));
  await screen.unmount();
  await openSettings();
  expect([isOn('Receive notifications at night'), isOn('Send push notification')]).toEqual([
    true,
    false,
  ]);
  await screen.unmount();

  // List 0 belongs to the emergency bookings and list 1 to the other offers, as the result
  // `['drum', 'loop']` shows.
  const choose = async (name: string, list: number) => {
    await render(<NotificationSoundsSetting />, session.store);
    await waitUntil(idle);
    await fireEvent.press(sound(name, list));
    // Without this, the `Success` of the first choice would end the wait for the second at once.
    app.scenes.length = 0;
    await press('Save');
    await waitUntil(() => messages().includes('Success'));
    await screen.unmount();
  };
  await choose('Loop', 0);
  await choose('Drum', 1);
  const [offers, emergencies] = samira().user_notification_preference;
  expect([offers.android_sound_file, emergencies.android_sound_file]).toEqual(['drum', 'loop']);
  // Sounds and channels share an entry. Push must still be off after two sounds were saved, so
  // those requests may not bring back the older channel.
  expect(offers.send_push).toBe(false);
});

test('a profile that came without its settings is no profile that wants silence', async () => {
  const { translator_notification_setting: _, ...userDetails } =
    session.store.getState().user.userDetails!;
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: userDetails as User });
  // Only the first read fails: the screen opens with the incomplete profile from the store, and
  // Refresh gets the whole one.
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 1);
  await openSettings();
  // Expects no switch at all, since one that is off would claim a choice that is not known.
  expect(screen.queryByRole('switch', { name: 'Receive notifications' })).toBeNull();
  await press('Refresh');
  await waitFor(() => screen.getByRole('switch', { name: 'Receive notifications', checked: true }));
});

test('sounds that have not come are not the usual ones', async () => {
  const { user_notification_preference: _, ...userDetails } =
    session.store.getState().user.userDetails!;
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: userDetails as User });
  session.server.fail('GET /api/v3/core/users/profile', 500, {}, 1);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(() => screen.queryByRole('alert'));
  // A checked `Default` would pass for the user's choice while the entries are still missing.
  expect(screen.queryByRole('radio')).toBeNull();
  await press('Refresh');
  await waitFor(() => expect(sound('Default')).toBeChecked());
});

test('what was switched and not sent is gone once the tab is left, and no sooner', async () => {
  // Keeps the last listener added for each event, so that the test can fire blur and focus itself.
  const heard = { blur: () => {}, focus: () => {} };
  const navigation = {
    isFocused: () => true,
    addListener(event: 'blur' | 'focus', hear: () => void) {
      heard[event] = hear;
      return () => {};
    },
  };
  // Puts the settings on the stack, so that the next scene lies over them.
  app.scenes.push({ key: 'profileSettings' });
  await render(
    <NavigationContext value={navigation as never}>
      <ProfileSettings />
    </NavigationContext>,
    session.store,
  );
  const leaveAndReturn = async () => {
    await act(() => heard.blur());
    await act(() => heard.focus());
    await waitUntil(idle);
  };
  await waitUntil(idle);
  await flip('Receive emergency bookings');
  // The settings lose the focus but are only covered, so the flipped switch must stay off.
  app.scenes.push({ key: 'notificationModal' });
  await leaveAndReturn();
  expect(isOn('Receive emergency bookings')).toBe(false);
  // Both scenes give way to another one. Now the settings have been left, and the switch is back
  // at its saved value.
  app.scenes.splice(0, 2, { key: 'subProfile' });
  await leaveAndReturn();
  expect(isOn('Receive emergency bookings')).toBe(true);
});

test('where one record holds the channels, nothing is sent of it before it has come', async () => {
  // With these values the channels come from the separate record and not from the profile.
  Object.assign(Config, { ENV: 'ZEBAPP', NEW_NOTIFICATION_PREFERENCE: 'false' });
  samira().preferences = { sendEmail: '0', language: 'sv', specific_templates: {} };
  session.server.fail('GET /api/v3/core/user-notification-preference', 500, {}, 1);
  await openSettings();
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByRole('switch', { name: 'Email' })).toBeNull();
  // The request carries the whole record, so sending it before it was read could overwrite fields
  // such as `language`.
  await press('Submit');
  await waitUntil(() => messages().length);
  expect(saved()).toEqual([]);

  await waitUntil(() => screen.queryByRole('switch', { name: 'Email' }));
  // `sendPush` is missing from the record, and a missing flag counts as on.
  expect([isOn('Email'), isOn('Push notification')]).toEqual([false, true]);
  await flip('Push notification');
  app.scenes.length = 0;
  await press('Submit');
  await waitUntil(() => messages().length);
  // Compares the record in full: `language` is kept although no switch shows it.
  expect(samira().preferences).toEqual({ sendEmail: '0', sendPush: '0', language: 'sv' });
});

test('a customer chooses the channels alone', async () => {
  await session.signIn(101);
  await openSettings();
  expect(screen.getAllByRole('switch')).toHaveLength(3);
  await press('Confirmation that an interpreter is assigned');
  await flip('Send SMS');
  await press('Submit');
  await waitUntil(() => saved().length && idle());
  // Without a PUT, the channels were saved by the POST alone.
  expect(session.server.requests('PUT')).toEqual([]);
  expect(saved()[0].body).toMatchObject({ templates: { booking_accepted: { send_sms: true } } });
});

/**
 * The same sounds stand in more than one list, and `list` picks among radios of the same name in
 * the order of the screen.
 */
const sound = (name: string, list = 0) => screen.getAllByRole('radio', { name })[list];

test('a sound is heard, marked, and kept with the channels of its push', async () => {
  const entry = samira().user_notification_preference[0];
  const chime = { android_sound_file: 'chime', ios_sound_file: 'chime.mp3' };
  // Set before the sign-in, so that the profile is read with this sound and with email off.
  Object.assign(entry, chime, { send_email: false });
  mockDevice.sounds.length = 0;
  await session.signIn(201);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(idle);
  expect(sound('Chime', 1)).toBeChecked();
  expect(sound('Default')).toBeChecked();
  await fireEvent.press(sound('Loop'));
  expect(mockDevice.sounds).toEqual([sounds.find(({ title }) => title === 'Loop')!.source]);
  await press('Save');
  await waitUntil(() => messages().includes('Success'));
  const { templates } = saved()[0].body as { templates: Record<string, object> };
  // Only the emergency sound was changed. The other entry must still go out with its own sound and
  // channels, not with defaults.
  expect(templates).toMatchObject({
    emergency_potential_booking: { ios_sound_file: 'loop.mp3', android_sound_file: 'loop' },
    potential_booking: { ios_sound_file: 'chime.mp3', send_email: false, send_push: true },
  });
});

test('a profile without a place for one of the sounds still keeps the other', async () => {
  const { user_notification_preference: entries } = samira();
  const keep = (names: string[]) => {
    samira().user_notification_preference = entries.filter(({ template }) =>
      names.includes(template.template_name),
    );
  };
  keep(['potential_booking']);
  await session.signIn(201);
  await render(<NotificationSoundsSetting />, session.store);
  await waitUntil(idle);
  // The other can be heard, and nothing else be chosen.
  await press('Default');
  // `getByRole` fails on more than one match, so this also proves that a single list offers the
  // sound.
  await fireEvent.press(screen.getByRole('radio', { name: 'Drum' }));
  await press('Save');
  await waitUntil(() => messages().includes('Success'));
  expect(samira().user_notification_preference[0].android_sound_file).toBe('drum');

  await screen.unmount();
  // An entry that is null has no template, so neither sound has a place to be saved.
  samira().user_notification_preference = [null as never];
  await render(<NotificationSoundsSetting />, session.store);
  // Until the store has the null entry, Save would be judged by the profile read before.
  await waitUntil(
    () => !session.store.getState().user.userDetails!.user_notification_preference![0],
  );
  await waitUntil(idle);
  expect(screen.getByRole('button', { name: 'Save' })).toBeDisabled();
  await screen.unmount();
  await openSettings();
  // The settings must open with such an entry too, as their switches come from another part of the
  // profile.
  expect(isOn('Receive notifications')).toBe(true);
});
