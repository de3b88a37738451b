import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { Config } from '@/core/config';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { mockDevice } from '@/platform/testing/mockDevice';
import { profiles } from '../session/profiles';
import { until } from '../testing/session';
import { message, run, session, user } from './testing/userSession';
import { hasPreferences, shownPreferences } from './profile';
import { user as userModule } from '.';

const { actions } = userModule;

const PROFILE = '/core/users/profile';
const samira = () => session.server.data.people.find(({ id }) => id === 201)!;

const reload = async (meanwhile?: () => Promise<unknown>) => {
  const onLoadFinished = jest.fn();
  const release = session.server.hold(PROFILE);
  session.store.dispatch(actions.getUserDetails({ onLoadFinished }));
  await until(() => session.requests().length);
  await meanwhile?.();
  release();
  await until(() => onLoadFinished.mock.calls.length);
  expect(user().isFetching).toBe(false);
};

const picked = (name: string, type: string) => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), name);
  return { uri, type, name };
};

test('reloads the profile into the state and the storage', async () => {
  samira().name = 'Samira Lind';
  await reload();
  expect(user().userDetails).toMatchObject({ name: 'Samira Lind' });
  expect(await AccountStore.getUserDetails()).toMatchObject({ name: 'Samira Lind' });
});

test('accepts lists that the server sends as objects', async () => {
  const [spoken] = samira().languages;
  Object.assign(samira(), { languages: { 2: spoken }, training_records: {} });
  await reload();
  expect(user().userDetails).toMatchObject({ languages: [spoken], training_records: [] });
});

test('drops a reloaded profile after a sign-out or a change of account', async () => {
  const before = user().userDetails;
  await reload(() => AccountStore.logout(201));
  expect(await AccountStore.getUserDetails()).toBeNull();
  await AccountStore.login(201);
  await reload(async () => {
    await AccountStore.deactivate(201);
    await AccountStore.setUserDetails({ id: 202 });
  });
  expect(await AccountStore.getUserDetails()).toMatchObject({ id: 202 });
  expect(user().userDetails).toBe(before);
});

test('keeps the profile and runs the callback when a reload fails', async () => {
  session.server.fail(PROFILE, 500);
  await reload();
  expect(user().userDetails).toMatchObject({ id: 201 });
});

test('runs the callback of a reload even if a newer one cancels it', async () => {
  const onLoadFinished = jest.fn();
  session.store.dispatch(actions.getUserDetails({ onLoadFinished }));
  session.store.dispatch(actions.getUserDetails());
  await until(() => !user().isFetching);
  expect(onLoadFinished).toHaveBeenCalledTimes(1);
});

test('saves and reloads the profile, and shows a message', async () => {
  await run(actions.updateProfileSetting({ mobile: '070-1' }));
  await session.store.waitForAction('USER_GET_USER_DETAILS');
  expect(message()).toBe('success: Success');
  expect(session.requests()[0]).toMatchObject({ method: 'PUT', body: { mobile: '070-1' } });
  await until(() => user().userDetails!.mobile === '070-1');
});

test('keeps the form open when a new password is rejected', async () => {
  const toasts: string[] = [];
  plugInToast((text) => toasts.push(text));
  const cb = jest.fn();
  const request = { current_password: 'wrong', password: 'new', password_confirmation: 'new' };
  app.scenes.push({ key: 'changePassword' });

  await run(actions.changePassword(request, cb));
  expect(message()).toBe('warning: Your current password is wrong.');
  app.scenes.pop();
  // The user has swapped the fields: the "new" password is the current one.
  const swapped = { password: 'interpret', password_confirmation: 'interpret' };
  await run(actions.changePassword({ current_password: 'new', ...swapped }, cb));
  expect(message()).toBe('warning: Your current password is wrong.');
  expect([cb.mock.calls, toasts]).toEqual([[], []]);

  app.scenes.pop();
  await run(actions.changePassword({ ...request, current_password: 'interpret' }, cb));
  expect(cb).toHaveBeenCalledTimes(1);
  expect(toasts).toEqual(['Successfully changed password']);
  expect(app.scenes).toEqual([]);
});

test.each([
  ['last', 1],
  ['previous', 2],
])(
  'reports success when the response to the %s attempt to change the password was lost',
  async (_, times) => {
    const cb = jest.fn();
    session.server.dropResponses(`PUT /api/v3${PROFILE}`, times);
    const request = {
      current_password: 'interpret',
      password: 'new',
      password_confirmation: 'new',
    };
    for (let press = 0; press < times; press++) await run(actions.changePassword(request, cb));
    expect([samira().password, cb.mock.calls.length]).toEqual(['new', 1]);
  },
);

test('reports a failure when the response to a new password is empty', async () => {
  const cb = jest.fn();
  session.server.respond(`PUT /api/v3${PROFILE}`, '', 1);
  const request = { current_password: 'interpret', password: 'new', password_confirmation: 'new' };
  await run(actions.changePassword(request, cb));
  expect([samira().password, cb.mock.calls.length]).toEqual(['interpret', 0]);
  expect(message()).toMatch(/^warning/);
});

test('ignores an older profile that arrives after a newer one', async () => {
  const load = profiles.user;
  let isLate = false;
  jest.spyOn(profiles, 'user').mockImplementationOnce(async () => {
    const answer = await load();
    await until(() => isLate);
    return answer;
  });
  session.store.dispatch(actions.getUserDetails());
  await until(() => session.requests().length === 1);
  await run(actions.setAvailability({ availability: { available: true } }));
  isLate = true;
  await until(() => !user().isFetching);
  expect(user().userDetails!.translator_data).toMatchObject({ available: true });
});

test('blocks and unblocks an interpreter', async () => {
  const blocked = () => user().userDetails!.blacklisted_users!;
  await run(actions.blockTranslator({ user_id: 201, translator_id: 202 }));
  await until(() => blocked().length);
  await run(actions.unBlockTranslator(blocked()[0].id));
  await until(() => !blocked().length);
});

test('blocks an interpreter once when the responses are lost', async () => {
  const { blacklisted_users: blocked } = samira();
  session.server.dropResponses('blacklisted-users', 2);
  session.server.fail(`GET /api/v3${PROFILE}`, 500, {}, 2);
  const block = actions.blockTranslator({ user_id: 201, translator_id: 202 });
  await run(block);
  expect(message()).toMatch(/^warning/);
  app.scenes.pop();
  await run(block);
  expect(blocked).toHaveLength(1);
  await run(actions.unBlockTranslator(blocked[0].id));
  expect([blocked, message()]).toEqual([[], undefined]);
});

test('shows the saved notification preferences, but not to another account', async () => {
  const onFinish = jest.fn();
  await run(actions.saveNotificationSound({ user_id: 201, preferences: { sound: 'bell' } }));
  expect(message()).toBe('success: Success');
  session.store.dispatch(actions.getNotificationPreferences({ id: 201, onFinish }));
  await until(() => onFinish.mock.calls.length);
  expect(user().notificationPreferences).toEqual({ sound: 'bell' });

  const question = 'GET /api/v3/core/user-notification-preference';
  const release = session.server.hold(question);
  session.store.dispatch(actions.getNotificationPreferences({ id: 201, onFinish }));
  await until(() => session.server.requests(question).length === 2);
  await AccountStore.logout(201);
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 202 } });
  release();
  const end = performance.now() + 50;
  await until(() => performance.now() > end);
  expect(user().notificationPreferences).toEqual({});
});

test('keeps settings that were changed on another device', async () => {
  await reload();
  const { translator_notification_setting, user_notification_preference } = samira();
  const switches = translator_notification_setting!;
  const [channels] = user_notification_preference;
  const { id: template_id, template_name } = channels.template;
  Object.assign(switches, { notify_emergency: false });
  Object.assign(channels, { send_email: false });
  await run(
    actions.setSettings({
      shown: user().userDetails,
      settings: { translator_notification_setting: { notify: false, notify_emergency: true } },
      notification_preferences: {
        templates: { [template_name]: { template_id, send_email: true, send_push: false } },
      },
    }),
  );
  expect(switches).toMatchObject({ notify: false, notify_emergency: false });
  expect(channels).toMatchObject({ send_email: false, send_push: false });
});

test.each([
  [{ settings: { mobile: '070-3' } }, ['PUT /core/users/profile']],
  [{ notification_preferences: { templates: {}, preferences: { sound: 1 } } }, []],
  [
    {
      settings: { mobile: '070-4' },
      notification_preferences: { templates: { unknown: { send_sms: true } } },
    },
    ['PUT /core/users/profile', 'POST /core/user-notification-preference'],
  ],
])('sends only the given settings: %j', async (settings, sent) => {
  const onFinish = jest.fn();
  await run(actions.setSettings({ ...settings, onFinish }));
  const isRefused = sent.length > 1;
  await until(() => !user().isFetching);
  expect(session.requestLines()).toEqual([...sent, 'GET /core/users/profile']);
  expect(onFinish).toHaveBeenCalledTimes(isRefused ? 0 : 1);
  expect(message()).toMatch(isRefused ? /^warning: Unknown notification/ : /^success: /);
});

test('reports success when the profile can’t be reloaded after saving', async () => {
  session.server.fail(`GET /api/v3${PROFILE}`, 500);
  await run(actions.setSettings({ settings: { mobile: '070-5' } }));
  expect(message()).toMatch(/^success: /);
});

test('shows an uploaded picture before the server returns it', async () => {
  session.store.dispatch(actions.setPreferredLanguage('sv'));
  session.server.fail(/^GET .*(users\/profile|storage\/get)/, 500);
  await run(actions.uploadBadge(picked('me.jpg', 'image/jpeg')));
  expect(session.requests().find(({ path }) => path.endsWith('/photo'))).toMatchObject({
    query: { locale: 'se' },
    body: { name: 'file.jpg', type: 'photo', key: session.server.data.files.at(-1)!.uuid },
  });
  await until(() => user().translatorBadge);
  expect(atob(user().translatorBadge!)).toBe('me.jpg');

  session.server.fail('/photo', 422, { message: 'Too dark' });
  await run(actions.uploadBadge(picked('me.jpg', 'image/jpeg')));
  expect(message()).toBe('warning: Too dark');
});

describe('notification preferences', () => {
  const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
  afterEach(() => Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

  test.each([
    ['true', { templates: { a: 1 } }, true],
    ['true', { templates: {}, preferences: { a: 1 } }, false],
    [undefined, { preferences: { a: 1 } }, true],
    ['false', { templates: { a: 1 } }, false],
    ['true', undefined, false],
  ])(
    'tells whether there are preferences to save (NEW_NOTIFICATION_PREFERENCE=%s, %j): %s',
    (setting, preferences, expected) => {
      Config.NEW_NOTIFICATION_PREFERENCE = setting;
      expect(hasPreferences(preferences)).toBe(expected);
    },
  );

  test('hides preferences about single interpreters in ZEBAPP', () => {
    const answer = { specific_templates: [1], templates: [2] };
    expect(shownPreferences(answer)).toEqual(answer);
    Config.ENV = 'ZEBAPP';
    expect(shownPreferences(answer)).toEqual({ templates: [2] });
    expect(shownPreferences(undefined)).toEqual({});
  });
});
