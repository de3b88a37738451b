import { AccountStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import * as updates from '@/platform/updates';
import { followAccount } from './followAccount';

test.each([
  [201, 101, 'dashboard', true],
  [201, undefined, 'thread', true],
  [undefined, 101, 'login', true],
  [201, 201, 'thread', false],
  // What an applicant has typed is theirs, whoever signs in beside it.
  [undefined, 101, 'customerRegistration', false],
])('a tab of %s, beneath which %s signs in, in %s, starts anew: %s', async (own, id, key, anew) => {
  jest.useFakeTimers();
  const restart = jest.spyOn(updates, 'restartApp').mockResolvedValue();
  const watch = jest.spyOn(AccountStore, 'onChangedElsewhere').mockReturnValue(() => {});
  app.reset();
  app.scenes.push({ key });
  // After a sign-out the profile of the person before is still there.
  app.state.user = { isSignedIn: !!own, userDetails: { id: own ?? 101 } };
  await AccountStore.clearUser();
  if (id) await AccountStore.setUserDetails({ id });

  followAccount();
  watch.mock.lastCall![0]();
  await jest.runAllTimersAsync();
  expect(restart).toHaveBeenCalledTimes(anew ? 1 : 0);
  jest.restoreAllMocks();
  jest.useRealTimers();
});
