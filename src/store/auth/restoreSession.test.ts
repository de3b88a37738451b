/*
 * Starts the app against a simulated device and server, and checks which scene, actions and stored
 * account result. The tests store an account, change the device, storage or server around it, and
 * dispatch `onInit`. They then wait for an action or scene that marks the end of the expected
 * path. For a restored session that is `BOOKING_GET_LAST_SESSION`, which the saga dispatches after
 * it has loaded the lists and reset the scenes to the dashboard.
 */
import { PushService } from '@/core/pushService';
import { AccountStore, BookingCache, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { auth } from '.';
import { currentId, currentScene, session, state } from './testing/authSession';

const { onInit } = auth.actions;

test('restores the session when the app starts, and keeps the cached lists', async () => {
  await session.storeAccount(201);
  new BookingCache().setMyBooking({ id: 201, data: '[]' });
  // While the phone is locked, the app can't read the token. It must not treat the token as lost.
  jest.spyOn(TokenStore, 'getUserToken').mockResolvedValueOnce(new Error('Locked'));
  session.store.dispatch(onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  expect(currentScene()!.key).toBe('todaysDashboard');
  expect(state().user).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
  expect(await new BookingCache().getMyBooking()).toEqual({ id: 201, data: '[]' });

  // The login screen dispatches `onInit` again when the user returns from a video meeting. The
  // session must not be restored a second time.
  session.store.dispatched.length = 0;
  app.scenes.length = 0;
  session.store.dispatch(onInit());
  // There is no action to wait for when nothing should happen, so give the saga 50 ms in which it
  // could wrongly restore the session.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(session.store.types()).not.toContain('BOOKING_GET_MY_BOOKING');
  expect(app.scenes).toEqual([]);
});

test('restores the session and keeps push enabled if storage is unavailable at first', async () => {
  await session.storeAccount(201);
  mockDevice.push.enabled = true;
  const push = jest.spyOn(PushService, 'disabledPush');
  const read = jest.spyOn(AccountStore, 'getUserDetails');
  // Each failed read makes the saga wait 300 ms, so six in a row add 1.8 s before a read reaches
  // the real storage.
  for (let times = 6; times; times--) read.mockResolvedValueOnce(new Error('Locked'));
  session.store.dispatch(onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  expect(currentScene()!.key).toBe('todaysDashboard');
  // The saga turns push off when there is no account. A failed read must not count as that.
  expect(push).not.toHaveBeenCalled();
});

test("doesn't open the welcome slides if the user opens another scene during the start", async () => {
  await session.storeAccount(102);
  session.store.dispatch(onInit());
  await until(() => currentScene()!.key === 'todaysDashboard');
  // This must happen between the reset to the dashboard and the opening of the slides, which is
  // why the test waits for the dashboard first.
  app.scenes.push({ key: 'loadingScreen' });
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  expect(currentScene()!.key).toBe('loadingScreen');
});

test('signs out when the device has lost its secure storage', async () => {
  await session.storeAccount(201);
  // The account record stays readable, and only its token is gone. The saga then finds a token
  // without `access_token` instead of an error, and signs out.
  mockDevice.secureStorage.clear();
  session.store.dispatch(onInit());
  await session.store.waitForAction('USER_LOGOUT');
  expect(await currentId()).toBeUndefined();
  expect(app.scenes).toEqual([{ key: 'login' }]);
  expect(session.store.types()).not.toContain('BOOKING_GET_MY_BOOKING');
});

test('signs out with a message when the token has expired', async () => {
  await session.storeAccount(201);
  // The device still has its token, so the saga's own check passes and the sign-out has to come
  // from a rejected request.
  session.server.data.tokens.clear();
  session.store.dispatch(onInit());
  await until(() => currentScene()!.key === 'notificationModal');
  expect(currentScene()!.params).toMatchObject({ label: 'Please signin again' });
  expect(app.scenes.at(-2)!.key).toBe('login');
  expect(await currentId()).toBeUndefined();
  // The start loads several things with the rejected token, but they must lead to a single
  // sign-out.
  expect(session.store.types().filter((type) => type === 'AUTH_ON_LOGOUT')).toHaveLength(1);
});

test('opens the login screen when the app starts if the user has signed out', async () => {
  await session.storeAccount(201);
  await AccountStore.logout(201);
  mockDevice.push.enabled = true;
  session.store.dispatch(onInit());
  // Turning push off is the last step of the saga when no account is signed in.
  await until(() => !mockDevice.push.enabled);
  expect(session.store.types()).toEqual(['AUTH_ON_INIT', 'LANGUAGES_ON_INIT']);
  expect(currentScene()!.key).toBe('login');
});
