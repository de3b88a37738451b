import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as updates from '@/platform/updates';
import { restartOnAccountSwitch } from './restartOnAccountSwitch';

test.each([
  ['restarts the app after a sign-in by another user', 201, 101, 'dashboard', true],
  ['restarts the app after a sign-out', 201, undefined, 'thread', true],
  ['restarts the login screen after a sign-in', undefined, 101, 'login', true],
  ['does not restart after a sign-in by the same user', 201, 201, 'thread', false],
  ['keeps a registration open after a sign-in', undefined, 101, 'customerRegistration', false],
])('%s in another browser tab', async (_, own, id, key, isRestarted) => {
  jest.useFakeTimers();
  const restart = jest.spyOn(updates, 'restartApp').mockResolvedValue();
  const watch = jest.spyOn(AccountStore, 'onChangedInOtherTab').mockReturnValue(() => {});
  app.reset();
  app.scenes.push({ key });
  // For a signed-out user, the store still contains the last profile. It must not count as the
  // current account.
  app.state.user = { isSignedIn: !!own, userDetails: { id: own ?? 101 } };
  await AccountStore.clearUser();
  if (id) await AccountStore.setUserDetails({ id });

  restartOnAccountSwitch();
  watch.mock.lastCall![0]();
  await jest.runAllTimersAsync();
  expect(restart).toHaveBeenCalledTimes(isRestarted ? 1 : 0);
  jest.restoreAllMocks();
  jest.useRealTimers();
});
