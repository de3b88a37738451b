/*
 * Checks how notification settings are loaded, saved and merged with changes from elsewhere. The
 * tests run actions against a simulated server and look at its data, the requests it received and
 * the message shown. The last group calls `hasPreferences` and `shownPreferences` directly, with
 * different app settings.
 */
import { Config } from '@/core/config';
import { AccountStore } from '@/core/storage';
import { until } from '../testing/session';
import { user as userModule } from '.';
import { hasPreferences, shownPreferences } from './notificationSettings';
import { message, run, samira, session, user, waitForLateResponses } from './testing/userSession';

const { actions } = userModule;

test('shows the saved notification preferences, but not to another account', async () => {
  const onFinish = jest.fn();
  await run(actions.saveNotificationSound({ user_id: 201, preferences: { sound: 'bell' } }));
  expect(message()).toBe('success: Success');
  session.store.dispatch(actions.getNotificationPreferences({ id: 201, onFinish }));
  await until(() => onFinish.mock.calls.length);
  expect(user().notificationPreferences).toEqual({ sound: 'bell' });

  const path = 'GET /api/v3/core/user-notification-preference';
  // Holds back the answer to the next request, so that the account can change while the request is
  // under way.
  const release = session.server.hold(path);
  session.store.dispatch(actions.getNotificationPreferences({ id: 201, onFinish }));
  // The second request of this kind, as the first was answered above. Waiting for it makes sure
  // that it left before the logout.
  await until(() => session.server.requests(path).length === 2);
  await AccountStore.logout(201);
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 202 } });
  release();
  await waitForLateResponses();
  // The late answer belonged to the previous account, so the new one must still have empty
  // preferences.
  expect(user().notificationPreferences).toEqual({});
});

test('keeps notification settings from another device when the user saves different ones', async () => {
  await run(actions.getUserDetails(), 'isFetching');
  const { translator_notification_setting, user_notification_preference } = samira();
  // These objects are the server's own data, not copies: changing them below acts like a save from
  // another device.
  const switches = translator_notification_setting!;
  const [channels] = user_notification_preference;
  const { id: template_id, template_name } = channels.template;
  Object.assign(switches, { notify_emergency: false });
  Object.assign(channels, { send_email: false });
  // `shown` is the profile loaded before that change, so the form still sends true for
  // `notify_emergency` and `send_email`. Comparing it with `shown` tells which values the user has
  // really changed.
  await run(
    actions.setSettings({
      shown: user().userDetails,
      settings: { translator_notification_setting: { notify: false, notify_emergency: true } },
      notification_preferences: {
        templates: { [template_name]: { template_id, send_email: true, send_push: false } },
      },
    }),
  );
  // `notify` was changed by the user and is saved. `notify_emergency` was not, so the false from
  // the other device stays although the form sent true.
  expect(switches).toMatchObject({ notify: false, notify_emergency: false });
  expect(channels).toMatchObject({ send_email: false, send_push: false });
});

test.each([
  [
    'saves only the profile if there are no notification preferences',
    { settings: { mobile: '070-3' } },
    ['PUT /core/users/profile'],
  ],
  [
    'sends no empty notification preferences',
    { notification_preferences: { templates: {}, preferences: { sound: 1 } } },
    [],
  ],
  [
    'shows a warning if the notification preferences are rejected after the profile was saved',
    {
      settings: { mobile: '070-4' },
      notification_preferences: { templates: { unknown: { send_sms: true } } },
    },
    ['PUT /core/users/profile', 'POST /core/user-notification-preference'],
  ],
])('%s', async (_title, settings, sent) => {
  const onFinish = jest.fn();
  await run(actions.setSettings({ ...settings, onFinish }));
  // Two requests are expected in just one row, the one where the server rejects the second.
  const isRejected = sent.length > 1;
  // Waits for the reload of the profile, whose request is part of the list checked next.
  await until(() => !user().isFetching);
  // The profile is reloaded in all three cases, even after a rejection, because the first request
  // may have changed it.
  expect(session.requestLines()).toEqual([...sent, 'GET /core/users/profile']);
  // A rejection must not run `onFinish`, although the profile itself was saved.
  expect(onFinish).toHaveBeenCalledTimes(isRejected ? 0 : 1);
  expect(message()).toMatch(isRejected ? /^warning: Unknown notification/ : /^success: /);
});

test('shows that the settings were saved although the profile can’t be reloaded', async () => {
  // Fails the reload but not the save, which is a PUT to the same path.
  session.server.fail('GET /api/v3/core/users/profile', 500);
  await run(actions.setSettings({ settings: { mobile: '070-5' } }));
  expect(message()).toMatch(/^success: /);
});

describe('notification preferences', () => {
  const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
  // The tests change the shared `Config`, so both settings are put back after each one.
  afterEach(() => Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

  test.each([
    ['saves notification templates', 'true', { templates: { a: 1 } }, true],
    [
      'saves no notification preferences without templates',
      'true',
      { templates: {}, preferences: { a: 1 } },
      false,
    ],
    [
      'saves notification preferences without templates by default',
      undefined,
      { preferences: { a: 1 } },
      true,
    ],
    ['saves no notification templates', 'false', { templates: { a: 1 } }, false],
    ['saves nothing if there are no notification preferences', 'true', undefined, false],
  ])('%s (NEW_NOTIFICATION_PREFERENCE=%s)', (_title, setting, preferences, expected) => {
    // With "true", the entries under `templates` count; with any other value, those under
    // `preferences`. So empty templates beside one preference give false for "true".
    Config.NEW_NOTIFICATION_PREFERENCE = setting;
    expect(hasPreferences(preferences)).toBe(expected);
  });

  test('hides preferences about single interpreters in ZEBAPP', () => {
    const preferences = { specific_templates: [1], templates: [2] };
    // Outside ZEBAPP nothing is hidden, so this check has to come before `ENV` is changed.
    expect(shownPreferences(preferences)).toEqual(preferences);
    Config.ENV = 'ZEBAPP';
    expect(shownPreferences(preferences)).toEqual({ templates: [2] });
    expect(shownPreferences(undefined)).toEqual({});
  });
});
