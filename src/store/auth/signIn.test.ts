/*
 * Signs in through the form and through links from the admin app, with a simulated server and
 * device, and checks the scenes, the state and what is left in storage. The tests dispatch an
 * action and wait until the data is loaded or a certain scene is open. Failing sign-ins are
 * covered at each stage: the token request, the profile request, storing the token and storing the
 * account. After a failure, the tests check the stored tokens as well as the message, since a
 * token is stored before the sign-in is complete.
 */
import { AccountStore, TokenStore } from '@/core/storage';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alert from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { until } from '../testing/session';
import { user } from '../user';
import { auth } from '.';
import {
  breakPush,
  credentials,
  currentId,
  currentScene,
  session,
  state,
  untilLoaded,
} from './testing/authSession';

const { onInit, onLogin, onLoginFromAdmin } = auth.actions;

test("opens the dashboard and loads the user's lists after a sign-in", async () => {
  session.store.dispatch(
    onLogin({ ...credentials('samira@example.com'), user_agent: 'iOS Device' }),
  );
  // There is no wait before this check: the saga sets the loading state as its first step, while
  // the action is being dispatched.
  expect(state().auth.loading).toBe(true);
  await untilLoaded();

  expect(currentScene()!.key).toBe('todaysDashboard');
  expect(await currentId()).toBe(201);
  expect(state().user).toMatchObject({ isTranslator: true, userDetails: { id: 201 } });
  expect(mockDevice.push).toMatchObject({ userId: '201', enabled: true });
  const types = session.store.types();
  // The role has to be known before the lists load, so `loadAccount` sets the user type ahead of
  // `loadAllLists`.
  expect(types.indexOf('USER_SET_TRANSLATOR')).toBeLessThan(
    types.indexOf('UNAVAILABLETIME_GET_UNAVAILABLE_TIME'),
  );
  const loads = ['GET_NOTIFICATIONS', 'BOOKING_GET_MY_BOOKING', 'BOOKING_GET_POTENTIAL_BOOKING'];
  expect(types).toEqual(expect.arrayContaining([...loads, 'SOCKETIO_INIT']));

  const [request] = session.server.requests('oauth/token');
  // The comparison is exact, so the `user_agent` passed above must not appear in the request.
  expect(Object.keys(request.body as object)).toEqual([
    'client_id',
    'tenant',
    'grant_type',
    'username',
    'password',
  ]);
  expect(await TokenStore.getUserToken()).toMatchObject({ id: 201, token_type: 'Bearer' });
});

test("stores a token under the user's id, not the id in the token response", async () => {
  // The server now takes this token as one of user 101, so the profile request returns that user.
  session.server.data.tokens.set('token', 101);
  // `getAppAuthorize` merges this over the profile and puts the user's id last, which gives 101.
  // In another order `of-the-token` would win, and the token couldn't be found by the user's id.
  const token = { token_type: 'Bearer', access_token: 'token', id: 'of-the-token' };
  session.server.respond('oauth/token', token);
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await untilLoaded();
  expect(await TokenStore.getUserToken()).toMatchObject({ id: 101, access_token: 'token' });
});

test('shows the welcome slides after the choice of a tenant, and again after the next start', async () => {
  session.store.dispatch(onLogin(credentials('mikkel@example.com')));
  await untilLoaded();
  // This user has two tenants, so `setTenant` opens the selection instead of the dashboard.
  expect(app.scenes.map(({ key }) => key)).toEqual(['tenants']);
  expect(state().user.tenants).toHaveLength(2);
  // Without an earlier choice, the tenant whose `pivot.user_id` is the user's own id, 102, is
  // preselected.
  expect(state().user.tenant.pivot!.user_id).toBe(102);
  // The choice leads to `USER_SET_TENANT`, which `showSlides` is waiting for.
  session.store.dispatch(
    user.actions.selectTenant({ ...state().user.tenants[0], userSelected: true }),
  );
  await until(() => currentScene()!.key === 'slider');

  session.restart();
  session.store.dispatch(onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  // A restored session doesn't ask for the tenant again, so the slides open directly on top of the
  // dashboard.
  expect(app.scenes.slice(-2).map(({ key }) => key)).toEqual(['todaysDashboard', 'slider']);
});

test('keeps the tenant that the user chose before the last sign-out', async () => {
  const signIn = async () => {
    session.store.dispatch(onLogin(credentials('mikkel@example.com')));
    await untilLoaded();
  };
  await signIn();
  // Take the tenant that isn't preselected. With the preselected one, the `id` would match even if
  // the choice had been lost.
  const other = state().user.tenants.find(({ id }) => id !== state().user.tenant.id)!;
  session.store.dispatch(user.actions.selectTenant({ ...other, userSelected: true }));
  await session.store.waitForAction('USER_SET_TENANT');
  session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
  await session.store.waitForAction('USER_LOGOUT');
  await signIn();
  // `setTenant` prefers a stored choice with `userSelected` if the user still belongs to that
  // tenant.
  expect(state().user.tenant).toMatchObject({ id: other.id, userSelected: true });
  // The welcome slides wait for the choice.
  expect(app.scenes.map(({ key }) => key)).toEqual(['tenants']);
});

/**
 * The table below is evaluated while the tests are being registered. `fail` therefore returns a
 * function, and the failure is set up only once the test runs. Status 0 stands for no response.
 */
const fail =
  (path: string, status: number, body?: object) =>
  ({ server }: typeof session) =>
    server.fail(path, status, body);
/**
 * Matches the request in `login`, which adds `include`, but not the earlier one in
 * `getAppAuthorize`. When it fails, the token has already been stored.
 */
const profile = 'profile?include';

// The last column is a text key or the server's own message. A 401 for the profile gives the
// general text, because `hasWrongCredentials` accepts only the URL of the token request.
test.each([
  ['no response', fail('POST /auth', 0), 'NETWORK_ERROR'],
  ['a server error', fail('POST /auth', 503), 'SOMETHING_WENT_WRONG'],
  ['an incomplete response', fail('/config', 200, {}), 'SOMETHING_WENT_WRONG'],
  ['too many tries', fail('POST /auth', 429, { message: 'Too many tries' }), 'Too many tries'],
  ['an account without a profile', fail(profile, 403, { message: 'Not yours' }), 'Not yours'],
  ['a rejected request for the profile', fail(profile, 401, {}), 'SOMETHING_WENT_WRONG'],
  ['a response without a profile', fail(profile, 200, { data: {} }), 'SOMETHING_WENT_WRONG'],
  [
    'the device cannot store the token',
    () =>
      jest.spyOn(mockDevice.secureStorage, 'set').mockImplementation(() => {
        // An error of the device has no `config`, which is how `signInError` tells it from a
        // response.
        throw new Error('The disk is full');
      }),
    'SOMETHING_WENT_WRONG',
  ],
])(
  'shows the reason and stores no token when a sign-in fails: %s',
  async (_case, prepare, text) => {
    prepare(session);
    session.store.dispatch(onLogin(credentials('karin@example.com')));
    await until(() => currentScene()!.key === 'notificationModal');
    // For a message of the server there is no translated text, so the label is compared with the
    // message itself.
    expect(currentScene()!.params).toMatchObject({
      notificationType: 'danger',
      label: get(text) || text,
    });
    expect(state().auth).toMatchObject({ isFail: true, isSuccess: false, loading: false });
    expect(await currentId()).toBeUndefined();
    // In the profile cases, the empty list shows that `deleteUnusedToken` has removed the token
    // that was stored before the failure.
    expect(await TokenStore.getAllUserTokens()).toEqual([]);
  },
);

test('shows that the credentials are invalid when the server rejects the password', async () => {
  session.store.dispatch(onLogin(credentials('karin@example.com', 'mistyped')));
  await until(() => currentScene()!.key === 'notificationModal');
  expect(currentScene()!.params).toMatchObject({ label: get('INVALID_CREDENTIALS') });
});

test('keeps the token of a stored account when a new sign-in to it fails', async () => {
  await session.storeAccount(101);
  // A deactivated account isn't current any more, but it isn't signed out either, so its token
  // must survive the cleanup.
  await AccountStore.deactivate(101);
  session.server.fail(profile, 500);
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await until(() => currentScene()!.key === 'notificationModal');
  expect(await TokenStore.getAllUserTokens()).toMatchObject([{ id: 101 }]);
});

test('signs in although push notifications and the second request for the profile fail', async () => {
  // The pattern is limited to the request that includes `municipality`. The profile request in
  // `login` has to succeed, or there would be no sign-in to continue.
  session.server.fail(/profile\?include=.*municipality/, 500);
  breakPush();
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await untilLoaded();
  // `finishStart` dispatches both after `reloadUser`, so they appear only if neither failure has
  // ended the saga.
  expect(session.store.types()).toEqual(
    expect.arrayContaining(['SOCKETIO_INIT', 'BOOKING_GET_LAST_SESSION']),
  );
});

test('shows a general error when the device cannot store the account', async () => {
  // This fails in `switchTo`, after the server has accepted the sign-in. The form is therefore not
  // marked as failed, and the message comes from the outer `catch` of `signIn`, 500 ms later.
  jest.spyOn(AccountStore, 'setUserDetails').mockRejectedValueOnce(new Error('The disk is full'));
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await until(() => currentScene()!.key === 'notificationModal');
  expect(currentScene()!.params).toMatchObject({ label: get('SOMETHING_WENT_WRONG') });
  expect(state().auth.isFail).toBe(false);
  expect(await TokenStore.getAllUserTokens()).toEqual([]);
  // Only the first attempt to store the account is rejected. The second shows that the failure has
  // left nothing behind that blocks a sign-in.
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await untilLoaded();
  expect(currentScene()!.key).toBe('todaysDashboard');
});

test('deactivates the previous account when another user signs in', async () => {
  await session.storeAccount(201);
  session.store.dispatch(onLogin(credentials('karin@example.com')));
  await untilLoaded();
  expect(await currentId()).toBe(101);
  // `isLogout: false` sets a deactivated account apart from a signed-out one, and keeps
  // `deleteUnusedToken` from removing its token.
  expect(await AccountStore.getUserById(201)).toMatchObject({ isActive: false, isLogout: false });
});

describe('a link from the admin app', () => {
  // Replaces the alert by an immediate press of the button with this text, and returns the spy so
  // that a test can count the questions.
  const answerQuestion = (text: TextKey) =>
    jest
      .spyOn(alert, 'showAlert')
      .mockImplementation((_title, _message, buttons) =>
        buttons!.find((button) => button.text === get(text))!.onPress!(),
      );

  // The columns are the title, the id of the stored account, if there is one, and the expected
  // number of questions. The link always belongs to user 101.
  test.each([
    ['asks before a link signs a user in', undefined, 1],
    ['asks before a link switches to another account', 201, 1],
    ["doesn't ask when the user of the link is already signed in", 101, 0],
  ])('%s', async (_title, id, questions) => {
    session.server.data.tokens.set('from-admin', 101);
    if (id) await session.storeAccount(id);
    const showAlert = answerQuestion('NO');
    session.store.dispatch(onLoginFromAdmin('from-admin'));
    // The loading screen closes after the question has been answered or skipped. Its absence alone
    // would prove nothing, so the test must see it open first.
    await until(() => currentScene()!.key === 'loadingScreen');
    await until(() => currentScene()!.key !== 'loadingScreen');
    expect(showAlert).toHaveBeenCalledTimes(questions);
    // This holds in all three cases: NO keeps the account as it was, and without a question the
    // user of the link is already the current one.
    expect(await currentId()).toBe(id);
    const tokens = await TokenStore.getAllUserTokens();
    // The token is stored only after `confirmSwitch` agrees. With one question, answered NO, it
    // must be missing; with none, it must be there.
    expect(tokens.some(({ access_token }) => access_token === 'from-admin')).toBe(!questions);
  });

  test('switches to the account of a link from the admin app when the user agrees', async () => {
    session.server.data.tokens.set('from-admin', 101);
    await session.storeAccount(201);
    answerQuestion('YES');
    session.store.dispatch(onLoginFromAdmin('from-admin'));
    expect(currentScene()!.key).toBe('loadingScreen');
    await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
    // The reset to the dashboard has to remove the loading screen and the scenes of the previous
    // account.
    expect(app.scenes.map(({ key }) => key)).toEqual(['todaysDashboard']);
    expect(await TokenStore.getUserToken()).toMatchObject({ id: 101, access_token: 'from-admin' });
    expect(await AccountStore.getUserById(201)).toMatchObject({ isActive: false, isLogout: false });
  });

  test('keeps the current account when the token of a link from the admin app is rejected', async () => {
    await session.storeAccount(201);
    // The server doesn't know this token, so the saga fails before it asks or stores anything, and
    // ends without a message.
    session.store.dispatch(onLoginFromAdmin('made-up'));
    // The session was stored but never restored here, so the login screen is what reappears when
    // the loading screen closes.
    await until(() => currentScene()!.key === 'login');
    expect(await currentId()).toBe(201);
  });
});
