import type { SceneKey } from '@/core/sceneKeys';
import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { restartOnAccountSwitch } from './restartOnAccountSwitch';

test.each<[string, number | undefined, number | undefined, SceneKey[], boolean]>([
  ['restarts the app after a sign-in by another user', 201, 101, ['dashboard'], true],
  ['restarts the app after a sign-out', 201, undefined, ['thread'], true],
  ['restarts the login screen after a sign-in', undefined, 101, ['login'], true],
  [
    'restarts the login screen under a message after a sign-in',
    undefined,
    101,
    ['login', 'notificationModal'],
    true,
  ],
  ['does not restart after a sign-in by the same user', 201, 201, ['thread'], false],
  ['keeps a registration open after a sign-in', undefined, 101, ['customerRegistration'], false],
])('%s in another browser tab', async (_, own, id, scenes, isRestarted) => {
  jest.useFakeTimers();
  const watch = jest.spyOn(AccountStore, 'onChangedInOtherTab').mockReturnValue(() => {});
  app.reset();
  for (const key of scenes) app.scenes.push({ key });
  // For a signed-out user, the store still contains the last profile. It must not count as the
  // current account.
  app.state.user = { isSignedIn: !!own, userDetails: { id: own ?? 101 } };
  await AccountStore.clearUser();
  if (id) await AccountStore.setUserDetails({ id });

  restartOnAccountSwitch();
  watch.mock.lastCall![0]();
  await jest.runAllTimersAsync();
  expect(app.actions).toEqual(isRestarted ? ['ACCOUNT_LEFT', 'USER_LOGOUT'] : []);
  expect(app.scenes.map(({ key }) => key)).toEqual(isRestarted ? ['login'] : scenes);
  jest.restoreAllMocks();
  jest.useRealTimers();
});
